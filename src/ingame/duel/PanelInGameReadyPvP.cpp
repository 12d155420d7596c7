/*
 * Leads a duel from the search for an opponent to the choice of a lure. OnIn puts the page back
 * into its state before a match, PlaySearch switches between the search and the match that was
 * found, and SetReadyToStart starts the routine that opens the lure popup and then closes this
 * page. The stage comes from RoundManager and the opponent from PlayerManager, so both must be set
 * before PlaySearch(false). The search sound is stopped there, by the back button and in OnOut.
 */
#include "ingame/duel/PanelInGameReadyPvP.h"

#include "core/AudioManager.h"
#include "core/GameObjectUtility.h"
#include "data/tables/WorldTables.h"
#include "engine/object/ComponentRegistry.h"
#include "hunt/round/RoundManager.h"
#include "hunt/shots/PlayerManager.h"
#include "ingame/duel/PanelPopupInGamePvPLureSelect.h"
#include "player/account/AccountManager.h"
#include "player/server/ServerRequests.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelInGameReadyPvP);

using GameObjectUtility::SafeSetActive;
using UISoundType = CommonDefine::UISoundType;

void PanelInGameReadyPvP::awake() {
    GameObjectUtility::SafeSetClickEvent(m_btnCancel, [this] { OnBackButton(); });
}

void PanelInGameReadyPvP::OnIn(bool) {
    // SetReadyToStart ignores calls while this routine runs, so one left over from an earlier
    // match would keep the new lures from being offered.
    m_ReadyToStartCoroutine.clear();
    SafeSetActive(m_objStage, false);
    // Must be read before SetVisibleCancel below, which keeps the button hidden in a first duel.
    m_isTutorial = AccountManager::Instance().IsFirstDuel();
    SetMyProfile();
    SetVisibleCancel(true);
    SafeSetActive(m_objSearchProfile, false);
    if (m_UIProfileOpponet) m_UIProfileOpponet->InitInfo();
    AudioManager::Instance()->PlaySound(UISoundType::DuelMatchStart, false);
}

void PanelInGameReadyPvP::OnOut() {
    AudioManager::Instance()->StopPlaySound(UISoundType::DuelMatchSearch);
    m_stageIcon.Forget();
}

void PanelInGameReadyPvP::OnBackButton() {
    // CanCancel looks at the button itself, so once SetVisibleCancel has hidden it this sends no
    // request.
    if (CanCancel()) ServerRequests::SendCancelMatchingReq();
    AudioManager::Instance()->StopPlaySound(UISoundType::DuelMatchSearch);
}

void PanelInGameReadyPvP::SetMyProfile() {
    if (!m_UIProfileMy) return;
    const AccountManager& account = AccountManager::Instance();
    m_UIProfileMy->SetPlayerInfo({.PlayerName = account.NickName(),
                                  .Level = account.Level(),
                                  .Trophy = account.Trophy(),
                                  .FacebookID = account.FacebookID(),
                                  .CountryCode = account.CountryCode()});
}

void PanelInGameReadyPvP::SetVisibleCancel(bool isVisible) {
    SafeSetActive(m_btnCancel, isVisible && !m_isTutorial);
}

// --- the search ---

void PanelInGameReadyPvP::PlaySearch(bool isSearch) {
    SafeSetActive(m_objSearchProfile, isSearch);
    if (isSearch) return AudioManager::Instance()->PlaySound(UISoundType::DuelMatchSearch, true);
    AudioManager::Instance()->StopPlaySound(UISoundType::DuelMatchSearch);
    SetVisibleCancel(false);
    SetStageInfo();
    if (m_UIProfileOpponet) m_UIProfileOpponet->SetPlayerInfo(PlayerManager::Instance()->OpponetInfo());
}

void PanelInGameReadyPvP::SetStageInfo() {
    const CRefStage* stage = RoundManager::Instance()->CurrStageRef();
    // Without a stage the block stays hidden, as OnIn left it.
    if (!stage) return;
    SafeSetActive(m_objStage, true);
    m_stageIcon.Show(m_texStage, stage->StageIconID, ResourceManager::GetStageIcon);
    GameObjectUtility::SafeText(
        m_labelStage, Utility::SafeStringFormatCulture("{0}. {1}", stage->StageID,
                                                       LocalizeUtility::Localize(std::string(stage->StageName))));
}

// --- on to the lures ---

void PanelInGameReadyPvP::SetReadyToStart(const OrderedMap<int32_t, bool>& dicLure) {
    // A second call during the wait is dropped and does not restart the two seconds.
    if (!m_ReadyToStartCoroutine.isRunning()) m_ReadyToStartCoroutine.play(this, chooseLure(dicLure));
}

// Takes the map by value because the routine goes on after the caller has returned, when a
// reference could be dangling.
Routine PanelInGameReadyPvP::chooseLure(OrderedMap<int32_t, bool> dicLure) {
    co_await seconds(2);
    if (auto* choice = PrefabManager::panel<PanelPopupInGamePvPLureSelect>()) {
        choice->SetLureData(dicLure);
        UIPopupPanelManager::PlayPopup(choice);
        do co_await nextFrame();
        while (choice->IsInOrOutAnimationPlaying());  // else the ground would flash up between the two pages
    }
    OutNow();
}

}  // namespace archery
