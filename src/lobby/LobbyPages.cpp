/*
 * Answers every request for one of these pages with the same localized notice, and tells the
 * tutorial which of its steps have a page to lead to.
 */
#include "lobby/LobbyPages.h"

#include "ui/LocalizeUtility.h"
#include "ui/UIPopupPanelManager.h"

namespace archery::LobbyPages {

static void tellNotOpen() {
    UIPopupPanelManager::Instance()->SetAlarm(LocalizeUtility::Localize("Lobby_NotOpenYet"), true);
}

bool IsThere(ETutorialStep step) {
    using enum ETutorialStep;
    // A step that is not listed gives false, so a new one stays out until it is added here.
    return step == LureChange || step == LureLevelUp || step == DuelMode || step == ChestOpen || step == BoosterItem;
}

void PlayPopupRankingAnimal() {
    tellNotOpen();
}
void PlayPopupRankingChampionship() {
    tellNotOpen();
}
void PlayPopupRankingWinpoint() {
    tellNotOpen();
}
void PlayPopupQuest(bool) {
    tellNotOpen();
}
void PlayPopupEventQuest() {
    tellNotOpen();
}
void PlayPopupEventQuest(int32_t, bool) {
    tellNotOpen();
}

}  // namespace archery::LobbyPages
