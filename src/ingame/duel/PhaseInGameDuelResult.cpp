/*
 * Closes the books on a duel when its phase begins and then opens the pages that tell the player
 * about it. The result page comes first, then the level-up popup if the account has gained a
 * level. Leaving the phase makes the RoundManager forget the game's end.
 */
#include "ingame/duel/PhaseInGameDuelResult.h"

#include "engine/object/ComponentRegistry.h"
#include "hunt/round/RoundManager.h"
#include "ingame/duel/PanelInGameResultPvP.h"
#include "pages/levelup/PanelPopupAccountLevelUp.h"
#include "pages/questbook/PanelPopupQuestNoti.h"
#include "player/account/AccountManager.h"
#include "player/ranking/RankingManager.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

REGISTER_COMPONENT(PhaseInGameDuelResult);

void PhaseInGameDuelResult::OnEnter() {
    UIPopupPanelManager::Instance()->CloseTouchDefence();
    RoundManager::Instance()->EndGame();
    AccountManager& account = AccountManager::Instance();
    if (account.ValidCheckTutorial(ETutorialStep::DuelMode, true))  // does not skip lessons that are still due
        account.SetTutorialStep(ETutorialStep::DuelMode, true);
    // Without the panel there is no place for the quest news, so both are left out together.
    if (auto* result = PrefabManager::panel<PanelInGameResultPvP>())
        UIPopupPanelManager::Play(result, {PanelPopupQuestNoti::At(result->m_NewsPlace)});
    if (account.ValidInGameLevelIncrease())
        UIPopupPanelManager::PlayPopup(PrefabManager::panel<PanelPopupAccountLevelUp>());
    // PhaseHunt::OnEnter clears the rankings because a hunt changes them, so they are requested
    // anew.
    for (const ERankingType type : {ERankingType::Championship, ERankingType::WinPoint})
        RankingManager::Instance()->SendSearchRankingInfo({type});
}

void PhaseInGameDuelResult::OnLeave() {
    RoundManager::Instance()->ForgetGameEnd();
}

}  // namespace archery
