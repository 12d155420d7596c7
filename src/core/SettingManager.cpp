#include "core/SettingManager.h"

#include "core/AudioManager.h"
#include "core/Session.h"
#include "engine/base/SettingsStore.h"

namespace archery {

static const std::string m_PlayerPrefsEffectSountOption = "PlayerPrefsEffectSountOption";  // spelled so in every store
static const std::string m_PlayerPrefsBGMOption = "PlayerPrefsBGMOption";
static const std::string m_PlayerPrefsBloodEffect = "PlayerPrefsBloodEffect";

static bool isOn(const std::string& key) {
    return settings().getInt(key, 1) == 1;
}

void SettingManager::OnAwake() {
    Session::OnLogout.add(this, [this] { Clear(); });
}

void SettingManager::Clear() {
    m_isBloodEffect = isOn(m_PlayerPrefsBloodEffect);
    m_isEffectSound = isOn(m_PlayerPrefsEffectSountOption);
    m_isBGM = isOn(m_PlayerPrefsBGMOption);
    SetAudioOnOff(SoundOptionType::SoundEffect, m_isEffectSound);
    SetAudioOnOff(SoundOptionType::SoundBGM, m_isBGM);
}

bool SettingManager::SetAudioOnOff(SoundOptionType type, bool isOn) {
    if (type == SoundOptionType::SoundBGM) {
        m_isBGM = isOn;
        settings().setInt(m_PlayerPrefsBGMOption, isOn);
        AudioManager::Instance()->BGMOnOff(isOn);
    } else if (type == SoundOptionType::SoundEffect) {
        m_isEffectSound = isOn;
        settings().setInt(m_PlayerPrefsEffectSountOption, isOn);
        AudioManager::Instance()->EffectOnOff(isOn);
    }
    return IsAudioPlayable(type);
}

bool SettingManager::SetBloodEffect(bool isVisible) {
    m_isBloodEffect = isVisible;
    settings().setInt(m_PlayerPrefsBloodEffect, isVisible);
    return isVisible;
}

bool SettingManager::IsAudioPlayable(SoundOptionType type) const {
    switch (type) {
        case SoundOptionType::SoundEffect:
            return m_isEffectSound;
        case SoundOptionType::SoundBGM:
            return m_isBGM;
        default:
            return false;
    }
}

}  // namespace archery
