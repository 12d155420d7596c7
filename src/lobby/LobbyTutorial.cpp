#include "lobby/LobbyTutorial.h"

#include "data/views/DataManager.h"
#include "phases/PhaseManager.h"
#include "player/account/AccountManager.h"
#include "player/chests/ChestManager.h"
#include "player/quests/QuestManager.h"
#include "player/ranking/RankingManager.h"

namespace archery {

static bool isChampionshipOpen() {
    return RankingManager::Instance()->IsRunningRankingSeason(ERankingType::Championship);
}

// The animal of this tutorial step must live on the player's current stage, because the animal book opens there.
static bool hasLureToChange() {
    const DataManager& data = DataManager::Instance();
    const AccountManager& account = AccountManager::Instance();
    const int32_t animal = data.GetTutorialConfig<int32_t>("1stChampionship_Example2AnimalID");
    const auto lure = account.GetAnimalLureEquipItem(animal);
    return lure && lure->IsUnLock && data.GatAnimalStage(animal) == account.CurrStageID();
}

// Only the tutorial's chest counts: any other takes hours to unlock.
static bool hasFirstChest() {
    const auto chest = ChestManager::Instance()->GetSlotVictoryChestInfo(1);
    using enum CommonDefine::VictoryChestOpenType;
    return chest && chest->IsTutorialChest &&
           (chest->OpenType == Lock || chest->OpenType == Unlocking || chest->OpenType == Unlock);
}

// The player has just returned without having played the duel, for instance because the server refused it. They may do
// something else before they try again.
static bool hasDuelFailed() {
    return PhaseManager::Instance()->IsLastPhaseInGameDuel(true, false);
}

// Checks the steps in their order. If a step cannot be taken now, leadsTo() skips it, and waitsFor() stops there.
LobbyGuidance NextGuidance() {
    using enum ETutorialStep;
    const AccountManager& account = AccountManager::Instance();
    const QuestManager& quests = *QuestManager::Instance();
    LobbyGuidance next{.done = account.TutorialStep()};
    const auto isToCome = [&](ETutorialStep step) { return next.done < step; };
    const auto isNext = [&](ETutorialStep step) { return static_cast<int>(next.done) == static_cast<int>(step) - 1; };
    const auto leadsTo = [&](ETutorialStep step, bool canBeTaken) {
        if (!isToCome(step)) return false;
        (canBeTaken ? next.step : next.done) = step;
        return canBeTaken;
    };
    // Until the step can be taken, the player keeps hunting: the play button glows.
    const auto waitsFor = [&](ETutorialStep step, bool canBeTaken) {
        if (!isToCome(step)) return false;
        next.step = canBeTaken ? step : None;
        next.isPlayGlowing = !canBeTaken;
        return true;
    };

    if (leadsTo(Championship, isChampionshipOpen())) return next;
    if (leadsTo(LureChange, hasLureToChange())) return next;
    if (leadsTo(SoloMode2, true)) return next;
    if (leadsTo(Championship2, isChampionshipOpen())) return next;
    if (waitsFor(Quest, quests.GetDailyQuestRewrdAbleCount() > 0)) return next;
    if (leadsTo(LureLevelUp, account.GetAnimalLureUpgradeAble() != 0)) return next;
    if (account.HasDuelled()) leadsTo(DuelMode, false);
    if (waitsFor(DuelMode, account.IsUnlockDuel() && !hasDuelFailed())) return next;
    if (leadsTo(ChestOpen, hasFirstChest())) return next;
    if (leadsTo(BoosterItem, account.GetConsumeItemAble())) return next;
    next.isDuelGlowing = isNext(DuelModeBoosterItem);
    if (isNext(DuelModeBoosterItemEnd)) next.done = DuelModeBoosterItemEnd;
    if (isNext(EventQuest) && quests.IsActiveEventQuest()) next.step = EventQuest;
    return next;
}

bool ValidCheckDisPlayPopup() {
    const AccountManager& account = AccountManager::Instance();
    const QuestManager& quests = *QuestManager::Instance();
    if (account.ValidCheckTutorial(ETutorialStep::Championship2, false) || quests.IsTutorialQuestComplete())
        return true;
    switch (account.TutorialStep()) {
        case ETutorialStep::Quest:
            return account.GetAnimalLureUpgradeAble() > 0;
        case ETutorialStep::LureLevelUp:
            return account.IsUnlockDuel();
        case ETutorialStep::DuelMode:
        case ETutorialStep::ChestOpen:
            return true;
        case ETutorialStep::DuelModeBoosterItem:
        case ETutorialStep::DuelModeBoosterItemEnd:
            return quests.IsActiveEventQuest();
        default:
            return false;
    }
}

}  // namespace archery
