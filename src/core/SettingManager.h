#pragma once

// The player's options on this device: effect sounds, music and red blood. Kept in the settings store.

#include "core/CommonDefine.h"
#include "core/MonoSingleton.h"

namespace archery {

class SettingManager : public MonoSingleton<SettingManager> {
public:
    using SoundOptionType = CommonDefine::SoundOptionType;

    void Initialize() { Clear(); }
    void Clear();  // back to what is stored
    void OnAwake() override;

    // Each answers the new state.
    bool SetAudioOnOff(SoundOptionType type, bool isOn);
    bool SetBloodEffect(bool isVisible);

    bool IsAudioPlayable(SoundOptionType type) const;
    bool IsBloodEffect() const { return m_isBloodEffect; }

private:
    bool m_isEffectSound = true;
    bool m_isBGM = true;
    bool m_isBloodEffect = true;
};

}  // namespace archery
