/*
 * Fills the player's own profile card from AccountManager and RankingManager and handles the tap
 * on the name button. SetUIData copies the account's values into the base class's player info and
 * then shows the division. The name button leads either to the change popup or to a tooltip with
 * the time left to wait.
 */
#include "pages/profile/UIProfileDetail.h"

#include "assets/ResourceManager.h"
#include "core/GameObjectUtility.h"
#include "data/tables/CReferenceManager.h"
#include "data/tables/RankingTables.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/profile/PanelPopupProfileChange.h"
#include "player/account/AccountManager.h"
#include "player/ranking/RankingManager.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIProfileDetail);

using namespace GameObjectUtility;

void UIProfileDetail::awake() {
    SafeSetClickEvent(m_btnNickNameChange, [this] { changeNickName(); });
}

void UIProfileDetail::changeNickName() {
    const AccountManager& account = AccountManager::Instance();
    if (account.IsNickNameChangeAble()) return PanelPopupProfileChange::PlayPopupNickNameChange();
    if (!m_ToolTip) return;
    const std::string wait = UIUtility::GetTimeString(UIUtility::TimeUntil(*account.NickNameChangeableTime()));
    m_ToolTip->Show(LocalizeUtility::LocalizeFormat("Profile_NickName_ChangeRemainTime", wait), "");
}

void UIProfileDetail::SetUIData() {
    const AccountManager& account = AccountManager::Instance();
    // Hides a tooltip that may still be open from an earlier tap.
    SafeSetActive(m_ToolTip, false);
    SetPlayerInfo({.PID = account.PID(),
                   .PlayerName = account.NickName(),
                   .Level = account.Level(),
                   .Trophy = account.Trophy(),
                   .FacebookID = account.FacebookID(),
                   .CountryCode = account.CountryCode()},
                  true);
    SafeText(m_labelPID, std::to_string(account.PID()));
    SafeSetActive(m_objClan, false);  // there are no clans yet
    SafeSetActive(m_objNoneClan, false);
    showDivision();
}

void UIProfileDetail::showDivision() {
    const int32_t own = RankingManager::Instance()->GetMyDivisionID(ERankingType::WinPoint);
    // An ID below 1 is raised to 1, so a player without a division sees the first one: 0 looks up
    // 1, while 3 stays 3.
    const auto* division = CReferenceManager::Instance().FindRefWinPointDivision(std::max(own, 1));
    // Without a table row the whole block is hidden, and the early return leaves its old name and
    // emblem untouched.
    SafeSetActive(m_objDivision, division != nullptr);
    if (!division) return;
    SafeText(m_labelDivison, LocalizeUtility::Localize(division->DivisionName));
    const TexturePointer emblem = ResourceManager::GetRankingWinpointDivisionIcon(division->DivisionEmblemAssetID);
    // An emblem that could not be had does not overwrite the picture already shown.
    if (m_texDivision && emblem) m_texDivision->mainTexture = emblem;
}

}  // namespace archery
