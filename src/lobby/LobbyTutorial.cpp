#include "lobby/LobbyTutorial.h"

#include "chests/ChestManager.h"
#include "data/account/AccountManager.h"
#include "data/views/DataManager.h"
#include "quests/QuestManager.h"
#include "ranking/RankingManager.h"

namespace archery {

static bool isChampionshipOpen() {
    return RankingManager::Instance()->IsRunningRankingSeason(ERankingType::Championship);
}

static bool hasLureToChange() {
    const int32_t animal = DataManager::Instance().GetTutorialConfig<int32_t>("1stChampionship_Example2AnimalID");
    const auto lure = AccountManager::Instance().GetAnimalLureEquipItem(animal);
    return lure && lure->IsUnLock;
}

static bool hasFirstChest() {
    const auto chest = ChestManager::Instance()->GetSlotVictoryChestInfo(1);
    using enum CommonDefine::VictoryChestOpenType;
    return chest && (chest->OpenType == Lock || chest->OpenType == Unlocking || chest->OpenType == Unlock);
}

// A step is to come until it has been recorded; then the next one is looked at.
LobbyGuidance NextGuidance() {
    using enum ETutorialStep;
    AccountManager& account = AccountManager::Instance();
    const auto isToCome = [&](ETutorialStep step) { return account.ValidCheckTutorial(step, false); };
    const auto isNext = [&](ETutorialStep step) { return account.ValidCheckTutorial(step, true); };
    const auto leadsTo = [&](ETutorialStep step, bool canBeTaken) {
        if (!isToCome(step)) return false;
        if (canBeTaken) return true;
        account.SetTutorialStep(step, true);
        return false;
    };

    if (leadsTo(Championship, isChampionshipOpen())) return {Championship};
    if (leadsTo(LureChange, hasLureToChange())) return {LureChange};
    if (isToCome(SoloMode2)) return {SoloMode2};
    if (leadsTo(Championship2, isChampionshipOpen())) return {Championship2};
    if (leadsTo(Quest, true)) {
        const bool isReady = QuestManager::Instance()->IsTutorialQuestComplete();
        return {isReady ? Quest : None, !isReady};
    }
    if (leadsTo(LureLevelUp, account.GetAnimalLureUpgradeAble() != 0)) return {LureLevelUp};
    if (isToCome(DuelMode)) return {account.IsUnlockDuel() ? DuelMode : None, !account.IsUnlockDuel()};
    if (isToCome(ChestOpen) && !hasFirstChest()) account.SetTutorialStep(Max, true);
    if (leadsTo(ChestOpen, true)) return {ChestOpen};
    if (isToCome(BoosterItem) && !account.GetConsumeItemAble()) account.SetTutorialStep(Max, true);
    if (isToCome(BoosterItem)) return {BoosterItem};
    if (isNext(DuelModeBoosterItem)) return {None, false, true};
    if (isNext(DuelModeBoosterItemEnd)) account.SetTutorialStep(DuelModeBoosterItemEnd, true);
    if (isNext(EventQuest) && QuestManager::Instance()->IsActiveEventQuest() && leadsTo(EventQuest, true))
        return {EventQuest};
    return {};
}

}  // namespace archery
