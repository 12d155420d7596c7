#pragma once

// The player's options on this device: effect sounds, music and red blood. Kept in the settings store; each is on until
// the player switches it off.

#include "core/CommonDefine.h"
#include "core/MonoSingleton.h"

namespace archery {

// By their names in the store, which stay as players have them. A new one needs nothing else here; its switch on the
// settings page names it.
ENUM(PlayerOption, uint8_t, PlayerPrefsEffectSountOption, PlayerPrefsBGMOption, PlayerPrefsBloodEffect)

class SettingManager : public MonoSingleton<SettingManager> {
public:
    using SoundOptionType = CommonDefine::SoundOptionType;

    void Initialize() { Clear(); }
    void Clear();  // sounds and music are as it is stored
    void OnAwake() override;

    bool isOn(PlayerOption option) const;

    // Each answers the new state.
    bool set(PlayerOption option, bool isOn);
    bool SetAudioOnOff(SoundOptionType type, bool isOn);
    bool SetBloodEffect(bool isVisible) { return set(PlayerOption::PlayerPrefsBloodEffect, isVisible); }

    bool IsAudioPlayable(SoundOptionType type) const;
    bool IsBloodEffect() const { return isOn(PlayerOption::PlayerPrefsBloodEffect); }
};

}  // namespace archery
