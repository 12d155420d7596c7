/*
 * Fills a player's card. SetPlayerInfo() first resets it through InitInfo() and then shows each
 * part again with its new content, so nothing of the previous player remains. The overload for an
 * archer prepares a profile and passes it on.
 */
#include "pages/profile/UIProfile.h"

#include "assets/ResourceManager.h"
#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIProfile);

using GameObjectUtility::SafeSetActive;
using GameObjectUtility::SafeText;

static void show(const Ref<UILabel>& label, const std::string& text) {
    SafeSetActive(label, true);
    SafeText(label, text);
}

void UIProfile::InitInfo() {
    // An empty id has no address, so the default picture appears, and a late picture of the
    // previous player is ignored.
    m_picture.Show(m_texPlayer, "");
    SafeSetActive(m_labelName, false);
    SafeSetActive(m_texCountry, false);
    SafeSetActive(m_labelTrophyCount, false);
    SafeSetActive(m_labelLevel, false);
}

void UIProfile::SetPlayerInfo(const ArcherPlayer::Profile& player, bool isTextLevel) {
    InitInfo();
    m_picture.Show(m_texPlayer, player.FacebookID);
    show(m_labelName, player.PlayerName);
    show(m_labelTrophyCount, UIUtility::GetNumberChange(player.Trophy));
    show(m_labelLevel,
         isTextLevel ? LocalizeUtility::LocalizeFormat("Common_LevelNum", player.Level) : std::to_string(player.Level));
    if (!m_texCountry) return;
    m_texCountry->mainTexture = ResourceManager::GetFlag(player.CountryCode);
    SafeSetActive(m_texCountry, true);
}

void UIProfile::SetPlayerInfo(const ArcherPlayer* player, std::optional<int32_t> trophy) {
    if (!player) return;
    // A copy, so the replaced trophy count does not reach the archer. A given 0 is shown as 0;
    // only a missing value keeps the archer's own.
    ArcherPlayer::Profile who = player->Who();
    who.Trophy = trophy.value_or(who.Trophy);
    SetPlayerInfo(who);
}

}  // namespace archery
