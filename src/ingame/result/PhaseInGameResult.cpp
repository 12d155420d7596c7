/*
 * Ends the hunt, opens the trophy page with the player's own result, and moves archer and camera
 * back to the start once the page has finished opening.
 */
#include "ingame/result/PhaseInGameResult.h"

#include "engine/object/ComponentRegistry.h"
#include "hunt/camera/CameraManager.h"
#include "hunt/round/RoundManager.h"
#include "hunt/shots/PlayerManager.h"
#include "ingame/result/PanelInGameResult.h"
#include "pages/questbook/PanelPopupQuestNoti.h"
#include "player/account/AccountManager.h"
#include "player/ranking/RankingManager.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

REGISTER_COMPONENT(PhaseInGameResult);

void PhaseInGameResult::OnEnter() {
    AccountManager& account = AccountManager::Instance();
    // Records at most one tutorial step per result: SoloMode2 is looked at only if the check for
    // SoloMode fails, so a single hunt cannot complete both.
    if (account.ValidCheckTutorial(ETutorialStep::SoloMode, false))
        account.SetTutorialStep(ETutorialStep::SoloMode, true);
    else if (account.ValidCheckTutorial(ETutorialStep::SoloMode2, true))
        account.SetTutorialStep(ETutorialStep::SoloMode2, true);
    UIPopupPanelManager::Instance()->CloseTouchDefence();
    RoundManager::Instance()->EndGame();
    startRoutine(SoloResultCoroutine());
    for (const ERankingType type : {ERankingType::Championship, ERankingType::WinPoint})
        RankingManager::Instance()->SendSearchRankingInfo({type});
}

Routine PhaseInGameResult::SoloResultCoroutine() {
    auto* const result = PrefabManager::panel<PanelInGameResult>();
    if (result) {
        result->SetUIData(RoundManager::Instance()->GetRoundEndPacket(AccountManager::Instance().PID()));
        UIPopupPanelManager::Play(result, {PanelPopupQuestNoti::At(result->m_NewsPlace)});
    }
    // Waits at least one frame, even without a page, and then until the opening animation is over.
    // Moving archer and camera any earlier would let the player see them jump.
    do co_await nextFrame();
    while (result && result->IsInOrOutAnimationPlaying());  // the ground is still visible behind the page
    PlayerManager::Instance()->ResultPlayerPositin();
    CameraManager::Instance()->ResetLobbyView(RoundManager::Instance()->GetStartTransform());
}

}  // namespace archery
