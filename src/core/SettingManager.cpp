/*
 * Reads and writes options under their enum names and passes the sound options on to the
 * AudioManager whenever they are set. The functions that take a SoundOptionType translate it to an
 * option first and then use the same path.
 */
#include "core/SettingManager.h"

#include "core/AudioManager.h"
#include "core/Session.h"
#include "engine/base/SettingsStore.h"

namespace archery {

using enum PlayerOption;
using SoundOptionType = CommonDefine::SoundOptionType;

void SettingManager::OnAwake() {
    Session::OnLogout.add(this, [this] { Clear(); });
}

void SettingManager::Clear() {
    // Writes each value back over itself for the effect that set() has on the AudioManager.
    // Nothing is erased, so the choices outlast a logout; an option that was never stored is
    // written as on.
    for (PlayerOption sound : {PlayerPrefsEffectSountOption, PlayerPrefsBGMOption}) set(sound, isOn(sound));
}

bool SettingManager::isOn(PlayerOption option) const {
    return settings().getInt(enumName(option), 1) == 1;
}

bool SettingManager::set(PlayerOption option, bool isOn) {
    settings().setInt(enumName(option), isOn);
    if (option == PlayerPrefsEffectSountOption) AudioManager::Instance()->EffectOnOff(isOn);
    if (option == PlayerPrefsBGMOption) AudioManager::Instance()->BGMOnOff(isOn);
    return isOn;
}

static std::optional<PlayerOption> optionOf(SoundOptionType type) {
    if (type == SoundOptionType::SoundEffect) return PlayerPrefsEffectSountOption;
    if (type == SoundOptionType::SoundBGM) return PlayerPrefsBGMOption;
    return {};
}

bool SettingManager::SetAudioOnOff(SoundOptionType type, bool isOn) {
    const auto option = optionOf(type);
    // A type without an option stores nothing and gives false, even if isOn is true.
    return option && set(*option, isOn);
}

bool SettingManager::IsAudioPlayable(SoundOptionType type) const {
    const auto option = optionOf(type);
    return option && isOn(*option);
}

}  // namespace archery
