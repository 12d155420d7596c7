#pragma once

// The player's options on this device: effect sounds, music and red blood. Kept in the settings store; each is on until
// the player switches it off.

#include "core/CommonDefine.h"
#include "core/MonoSingleton.h"

namespace archery {

// The names are the keys in the settings store: renaming one would lose the players' choice. A new option only has to
// be added here and named by its switch on the settings page.
ENUM(PlayerOption, uint8_t, PlayerPrefsEffectSountOption, PlayerPrefsBGMOption, PlayerPrefsBloodEffect)

class SettingManager : public MonoSingleton<SettingManager> {
public:
    using SoundOptionType = CommonDefine::SoundOptionType;

    void Initialize() { Clear(); }
    void Clear();  // applies the stored options for sounds and music
    void OnAwake() override;

    bool isOn(PlayerOption option) const;

    // These return the new state.
    bool set(PlayerOption option, bool isOn);
    bool SetAudioOnOff(SoundOptionType type, bool isOn);
    bool SetBloodEffect(bool isVisible) { return set(PlayerOption::PlayerPrefsBloodEffect, isVisible); }

    bool IsAudioPlayable(SoundOptionType type) const;
    bool IsBloodEffect() const { return isOn(PlayerOption::PlayerPrefsBloodEffect); }
};

}  // namespace archery
