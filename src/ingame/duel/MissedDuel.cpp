/*
 * Takes the stored end of a game, forgets it, and shows a notice with the outcome and the change
 * in trophies if it was a duel that the player did not give up.
 */
#include "ingame/duel/MissedDuel.h"

#include "hunt/round/RoundManager.h"
#include "net/game/GS2CProtocolData.h"
#include "ui/controls/UIUtility.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

using LocalizeUtility::Localize;

static const char* outcome(EFieldResultType type) {
    switch (type) {
        case EFieldResultType::Win:
            return "DuelResult_Win";
        case EFieldResultType::Draw:
            return "DuelResult_Draw";
        default:
            return "DuelResult_Lose";
    }
}

// A player who gave up knows the result already.
void showMissedDuel() {
    const auto end = RoundManager::Instance()->PacketGameEnd();
    const auto own = RoundManager::Instance()->OwnFieldResult();
    // Forgotten before the checks, so that a result that is not shown is not kept for the next
    // call either.
    RoundManager::Instance()->ForgetGameEnd();
    if (!own || own->IsGiveUp || end->GameMode != EGameMode::Duel) return;
    const int32_t change = own->RewardTrophy;
    // A gain of 12 gets a plus sign and 0 gets ±; a loss gets no sign here.
    const std::string trophies = (change > 0 ? "+" : change == 0 ? "±" : "") + UIUtility::GetNumberChange(change);
    UIPopupPanelManager::Instance()->SetNoticePopup(
        LocalizeUtility::LocalizeFormat("Duel_Missed", trophies), Localize(outcome(own->fieldResultType)),
        NoticeType::None, NoticeButtonType::Ok, {}, {}, Localize("Button_OK"), UIPopupLevel::Top);
}

}  // namespace archery
