// What comes and goes by itself: daily quests and gifts, the quest pass, card offers. And the first day.

#include <algorithm>
#include <functional>

#include "server/Conditions.h"
#include "server/Rules.h"

namespace archery {

static constexpr TimeSpan Day = TimeSpan::seconds(86'400);
static constexpr uint8_t QuestsPerDay = 4;
static constexpr uint8_t QuestChangesPerDay = 2;
static constexpr uint8_t GiftsPerDay = 4;
static constexpr uint8_t DuelChestsPerDay = 3;
static constexpr uint8_t VictoryChestSlots = 4;

static DateTime nextMidnight(DateTime now) {
    return {(now.ticks / Day.ticks + 1) * Day.ticks};
}

// ---- quests

template <class Condition, class Row>
static std::shared_ptr<Condition> withMode(std::shared_ptr<Condition> condition, const Row& row) {
    condition->GameMode = static_cast<EGameMode>(row.ModeID);
    return condition;
}

template <class Row>
static void setQuest(CDailyQuestInfo& quest, EDailyQuestType type, const Row& row, int32_t goal) {
    quest = {.Slot = quest.Slot, .IsProPassQuest = quest.IsProPassQuest};
    quest.QuestID = row.QuestID;
    quest.QuestType = type;
    quest.CompleteCnt = goal;
    quest.QuestPoint = static_cast<uint8_t>(row.QuestPoint);
    quest.State = EDailyQuestState::Progress;
    quest.RewardInfo = std::make_shared<CRewardInfo>(
        CRewardInfo{static_cast<EItemType>(row.RewardType), row.RewardKey, row.RewardAmount});
}

void drawDailyQuest(Visit& visit, CDailyQuestInfo& quest) {
    const CReferenceManager& tables = visit.tables;
    const auto isTaken = [&](EDailyQuestType type, int32_t id) {
        const auto& quests = visit.account.State.DailyQuests.DailyQuestInfos;
        return std::any_of(quests.begin(), quests.end(),
                           [&](const auto& other) { return other->QuestType == type && other->QuestID == id; });
    };
    std::vector<std::function<void()>> choices;
    for (const CRefKillQuest& row : tables.GetRefKillQuests())
        if (!isTaken(EDailyQuestType::Kill, row.QuestID))
            choices.push_back([&] {
                setQuest(quest, EDailyQuestType::Kill, row, row.KillCountGoal);
                quest.KillConditionInfo = withMode(killCondition<CDailyQuestInfo::CKillConditionInfo>(row), row);
            });
    for (const CRefScoreQuest& row : tables.GetRefScoreQuests())
        if (!isTaken(EDailyQuestType::Score, row.QuestID))
            choices.push_back([&] {
                setQuest(quest, EDailyQuestType::Score, row, row.KillCountGoal);
                quest.ScoreConditionInfo = withMode(scoreCondition<CDailyQuestInfo::CScoreConditionInfo>(row), row);
            });
    for (const CRefGeneralQuest& row : tables.GetRefGeneralQuests())
        if (!isTaken(EDailyQuestType::General, row.QuestID))
            choices.push_back([&] {
                setQuest(quest, EDailyQuestType::General, row, row.ConditionValue);
                quest.GeneralConditionType = static_cast<EGeneralQuestConditionType>(row.Condition);
            });
    if (!choices.empty()) choices[std::uniform_int_distribution<size_t>(0, choices.size() - 1)(visit.random)]();
}

void countForQuests(Visit& visit, EGeneralQuestConditionType condition, int32_t times) {
    for (const auto& quest : visit.account.State.DailyQuests.DailyQuestInfos) {
        if (quest->QuestType != EDailyQuestType::General || quest->GeneralConditionType != condition ||
            quest->State != EDailyQuestState::Progress)
            continue;
        quest->ProgressCnt = std::min(quest->ProgressCnt + times, quest->CompleteCnt);
        if (quest->ProgressCnt == quest->CompleteCnt) quest->State = EDailyQuestState::Complete;
    }
}

static void beginQuests(Visit& visit) {
    CNotifyDailyQuestInfos& quests = visit.account.State.DailyQuests;
    quests.NextDailyRefreshTime = nextMidnight(visit.now);
    quests.DailyQuestChangeableCnt = QuestChangesPerDay;
    quests.DailyQuestInfos.clear();
    for (uint8_t slot = 1; slot <= QuestsPerDay; ++slot) {
        auto quest = std::make_shared<CDailyQuestInfo>();
        quest->Slot = slot;
        quest->IsProPassQuest = slot == QuestsPerDay;
        drawDailyQuest(visit, *quest);
        if (quest->QuestID != 0) quests.DailyQuestInfos.push_back(std::move(quest));
    }
}

static void beginGifts(Visit& visit) {
    CNotifyDailyGiftInfos& gifts = visit.account.State.DailyGifts;
    gifts = {.NextDailyRefreshTime = nextMidnight(visit.now), .RewardTime = visit.now};
    for (uint8_t slot = 1; slot <= GiftsPerDay; ++slot) {
        auto gift = std::make_shared<CDailyGiftInfo>(CDailyGiftInfo{slot, EItemType::Coin, 0, 50 * slot, 1});
        if (const CRefDailyGift* row = visit.tables.FindRefDailyGift(slot))
            *gift = {slot, static_cast<EItemType>(row->RewardType), row->RewardKey, row->RewardAmount,
                     static_cast<uint8_t>(row->QuestPoint)};
        gifts.DailyGiftInfos.push_back(std::move(gift));
    }
}

// ---- quest pass

static int16_t pointsForTier(Visit& visit, int32_t tier) {
    const CRefQuestPass* row = tier <= 255 ? visit.tables.FindRefQuestPass(static_cast<uint8_t>(tier)) : nullptr;
    return static_cast<int16_t>(row ? row->QuestPointRequired : 0);
}

void addQuestPoints(Visit& visit, int32_t points) {
    CNotifyQuestPassTierInfos& pass = visit.account.State.QuestPass;
    pass.QuestPoint = static_cast<int16_t>(std::min(pass.QuestPoint + points, 30'000));
    while (pass.TargetQuestPoint > 0 && pass.QuestPoint >= pass.TargetQuestPoint) {
        pass.QuestPoint = static_cast<int16_t>(pass.QuestPoint - pass.TargetQuestPoint);
        ++pass.UnlockTierID;
        pass.TargetQuestPoint = pointsForTier(visit, pass.UnlockTierID + 1);
    }
}

// ---- all of it

void refreshDay(Visit& visit) {
    if (visit.account.State.DailyQuests.NextDailyRefreshTime <= visit.now + TimeSpan::seconds(1)) beginQuests(visit);
    if (visit.account.State.DailyGifts.NextDailyRefreshTime <= visit.now + TimeSpan::seconds(1)) beginGifts(visit);
}

void refreshAccount(Visit& visit) {
    Progress& state = visit.account.State;
    for (const auto& bow : visit.account.Owned.Bows.BowInfos) refreshBow(visit.tables, *bow);
    unlockStages(visit);
    refreshDay(visit);

    const int32_t season = questPassSeason(visit.now).SeasonNum;
    if (state.QuestPass.QuestPassSeasonNum != season)
        state.QuestPass = {.QuestPassSeasonNum = season, .TargetQuestPoint = pointsForTier(visit, 1)};
    state.DailyQuests.IsProPassApplied = state.DailyGifts.IsProPassApplied = state.QuestPass.IsHaveProPass;

    if (state.DuelChest.DuelChestInfo->NextRefillTime <= visit.now) refillDuelChest(visit);
    if (state.CardOffers.ResetTime <= visit.now) drawCardOffers(visit);
    startReservedChest(visit);
}

void refillDuelChest(Visit& visit) {
    CDuelChestInfo& chest = *visit.account.State.DuelChest.DuelChestInfo;
    chest.DailyRemainOpenCnt = DuelChestsPerDay;
    chest.NextRefillTime = nextMidnight(visit.now);
}

void fillNewAccount(Visit& visit) {
    Account& account = visit.account;
    const CReferenceManager& tables = visit.tables;
    account.State.Level.Level = 1;
    account.State.Money = {.Coin = 500, .Cash = 50};
    account.State.Push.PushConfigLevel = EPushConfigLevel::PushOn;

    for (const CRefCountry& country : tables.GetRefCountrys()) {
        addMastery(visit, country.CountryID, 0);
        auto bow = makeBow(tables, country.DefaultBowID, 1);
        bow->IsAttached = true;
        account.Owned.Bows.BowInfos.push_back(std::move(bow));
    }
    unlockStages(visit);
    if (!account.Owned.Animals.AnimalInfos.empty()) account.Owned.Animals.AnimalInfos.front()->IsAttached = true;
    if (!tables.GetRefCharacters().empty()) {
        grant(visit, EItemType::Character, tables.GetRefCharacters().begin()->CharacterID, 1);
        account.Owned.Characters.CharacterInfos.front()->IsAttached = true;
    }
    for (const CRefGameItem& item : tables.GetRefGameItems()) grant(visit, EItemType::ConsumableItem, item.ID, 3);

    account.State.DuelChest.DuelChestInfo = std::make_shared<CDuelChestInfo>();
    account.State.DuelChest.DuelChestInfo->TargetPoint = 10;
    for (const CRefChest& chest : tables.GetRefChests()) {
        const bool isVictoryChest = chest.VictoryChestGrade > 0;
        if (!isVictoryChest) account.State.DuelChest.DuelChestInfo->ChestID = chest.ChestID;
    }
    for (uint8_t slot = 1; slot <= VictoryChestSlots; ++slot) {
        account.State.VictoryChests.VictoryChestInfos.push_back(std::make_shared<CVictoryChestInfo>());
        account.State.VictoryChests.VictoryChestInfos.back()->Slot = slot;
    }
    refreshAccount(visit);
}

}  // namespace archery
