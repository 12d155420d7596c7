// What changes with the time: daily quests and gifts, the quest pass, the duel chest. And what new players start with.

#include <algorithm>

#include "data/tables/AnimalTables.h"
#include "data/tables/BowTables.h"
#include "data/tables/DuelTables.h"
#include "data/tables/PlayerTables.h"
#include "data/tables/QuestTables.h"
#include "data/tables/RewardTables.h"
#include "data/tables/WorldTables.h"
#include "net/game/QuestInfos.h"
#include "server/Conditions.h"
#include "server/Rules.h"
#include "server/Seasons.h"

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

bool hasCome(DateTime time, DateTime now) {
    return time <= now || time > now + Day;
}

// The quest pass points of today's quests and gifts: none on the day between two seasons.
static uint8_t pointsToday(const Visit& visit, int32_t points) {
    return questPassSeason(visit.now).State == EQuestPassSeasonState::Running ? static_cast<uint8_t>(points) : 0;
}

// ---- quests

template <class Row>
static void setQuest(const Visit& visit, CDailyQuestInfo& quest, EDailyQuestType type, const Row& row, int32_t goal) {
    quest = {.Slot = quest.Slot, .IsProPassQuest = quest.IsProPassQuest};
    quest.QuestID = row.QuestID;
    quest.QuestType = type;
    quest.CompleteCnt = goal;
    quest.QuestPoint = pointsToday(visit, row.QuestPoint);
    quest.State = EDailyQuestState::Progress;
    quest.RewardInfo = asReward(row);
}

// The quests that can be drawn: those for the player's level, except the ones that they have.
static std::vector<const CRefQuestCampaign*> questChoices(const Visit& visit) {
    const Progress& state = visit.account.State;
    const CRefQuestCampaignAllot* allotted = nullptr;
    for (const CRefQuestCampaignAllot& row : visit.tables.GetRefQuestCampaignAllots())
        if (row.UserLevelStart <= state.Level.Level && (!allotted || row.UserLevelStart >= allotted->UserLevelStart))
            allotted = &row;
    std::vector<const CRefQuestCampaign*> choices;
    if (const auto* rows = allotted ? visit.tables.FindRefQuestCampaign(allotted->CampaignID) : nullptr)
        choices = *rows;
    for (const auto& quest : state.DailyQuests.DailyQuestInfos)
        std::erase_if(choices, [&](const CRefQuestCampaign* row) {
            return row->QuestType == static_cast<uint8_t>(quest->QuestType) && row->QuestID == quest->QuestID;
        });
    return choices;
}

void drawDailyQuest(Visit& visit, CDailyQuestInfo& quest) {
    const std::vector<const CRefQuestCampaign*> choices = questChoices(visit);
    const CRefQuestCampaign* choice = draw(visit.random, &choices);
    if (!choice) return;
    const auto type = static_cast<EDailyQuestType>(choice->QuestType);
    const CReferenceManager& tables = visit.tables;
    if (const auto* kill = tables.FindRefKillQuest(choice->QuestID); kill && type == EDailyQuestType::Kill) {
        setQuest(visit, quest, type, *kill, kill->KillCountGoal);
        quest.KillConditionInfo = withMode(killCondition<CDailyQuestInfo::CKillConditionInfo>(*kill), *kill);
    } else if (const auto* score = tables.FindRefScoreQuest(choice->QuestID); score && type == EDailyQuestType::Score) {
        setQuest(visit, quest, type, *score, score->KillCountGoal);
        quest.ScoreConditionInfo = withMode(scoreCondition<CDailyQuestInfo::CScoreConditionInfo>(*score), *score);
    } else if (const auto* general = tables.FindRefGeneralQuest(choice->QuestID);
               general && type == EDailyQuestType::General) {
        setQuest(visit, quest, type, *general, general->ConditionValue);
        quest.GeneralConditionType = static_cast<EGeneralQuestConditionType>(general->Condition);
    }
}

void countForQuests(Visit& visit, CountedCondition condition, int32_t times) {
    for (const auto& quest : visit.account.State.DailyQuests.DailyQuestInfos) {
        if (quest->QuestType != EDailyQuestType::General || quest->GeneralConditionType != condition.type ||
            quest->State != EDailyQuestState::Progress)
            continue;
        quest->ProgressCnt = std::min(quest->ProgressCnt + times, quest->CompleteCnt);
        if (quest->ProgressCnt == quest->CompleteCnt) quest->State = EDailyQuestState::Complete;
    }
    countForCampaign(visit, condition, times);
}

// At midnight, sends the rewards of completed quests as a gift if the player has not collected them.
static void sendQuestRewards(Visit& visit) {
    std::vector<std::shared_ptr<CRewardInfo>> rewards;
    for (const auto& quest : visit.account.State.DailyQuests.DailyQuestInfos) {
        if (quest->State != EDailyQuestState::Complete) continue;
        if (quest->IsProPassQuest && !visit.account.State.QuestPass.IsHaveProPass) continue;
        addQuestPoints(visit, quest->QuestPoint);
        if (quest->RewardInfo) rewards.push_back(quest->RewardInfo);
        quest->State = EDailyQuestState::Rewarded;
    }
    sendGift(visit.account, EGiftType::System, std::move(rewards));
}

static void refreshQuests(Visit& visit) {
    CNotifyDailyQuestInfos& quests = visit.account.State.DailyQuests;
    const DateTime midnight = nextMidnight(visit.now);
    if (quests.NextDailyRefreshTime == midnight) return;
    sendQuestRewards(visit);
    if (switchRecord(quests, visit.account.Others.Quests, &CNotifyDailyQuestInfos::NextDailyRefreshTime, midnight))
        return;
    quests = {.NextDailyRefreshTime = midnight, .DailyQuestChangeableCnt = QuestChangesPerDay};
    for (uint8_t slot = 1; slot <= QuestsPerDay; ++slot) {
        auto quest = std::make_shared<CDailyQuestInfo>();
        quest->Slot = slot;
        quest->IsProPassQuest = slot == QuestsPerDay;
        drawDailyQuest(visit, *quest);
        if (quest->QuestID != 0) quests.DailyQuestInfos.push_back(std::move(quest));
    }
}

static void refreshGifts(Visit& visit) {
    CNotifyDailyGiftInfos& gifts = visit.account.State.DailyGifts;
    const DateTime midnight = nextMidnight(visit.now);
    const bool isKnown =
        switchRecord(gifts, visit.account.Others.Gifts, &CNotifyDailyGiftInfos::NextDailyRefreshTime, midnight);
    if (isKnown) {
        gifts.RewardTime = std::min(gifts.RewardTime, visit.now + BetweenGifts);
        return;
    }
    gifts = {.NextDailyRefreshTime = midnight, .RewardTime = visit.now};
    for (uint8_t slot = 1; slot <= GiftsPerDay; ++slot) {
        auto gift = std::make_shared<CDailyGiftInfo>(CDailyGiftInfo{slot, EItemType::Coin, 0, 50 * slot, 1});
        if (const CRefDailyGift* row = visit.tables.FindRefDailyGift(slot))
            *gift = {slot, static_cast<EItemType>(row->RewardType), row->RewardKey, row->RewardAmount,
                     pointsToday(visit, row->QuestPoint)};
        gifts.DailyGiftInfos.push_back(std::move(gift));
    }
}

// ---- quest pass

void applyProPass(Progress& state) {
    state.DailyQuests.IsProPassApplied = state.DailyGifts.IsProPassApplied = state.QuestPass.IsHaveProPass;
}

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

// Sends the quest pass rewards that the player has earned but not collected as gifts.
static void sendUnclaimedRewards(Visit& visit) {
    CNotifyQuestPassTierInfos& pass = visit.account.State.QuestPass;
    for (const CRefQuestPass& row : visit.tables.GetRefQuestPasss()) {
        if (row.ID > pass.UnlockTierID) continue;
        CQuestPassTierInfo& tier = tierOf(pass, row.ID);
        std::vector<std::shared_ptr<CRewardInfo>> rewards;
        const auto take = [&](std::shared_ptr<CRewardInfo>& taken, uint8_t type, int32_t key, int32_t amount) {
            if (taken || type == 0) return;
            taken = std::make_shared<CRewardInfo>(CRewardInfo{static_cast<EItemType>(type), key, amount});
            rewards.push_back(taken);
        };
        take(tier.FreePassRewardInfo, row.FreeRewardType, row.FreeRewardKey, row.FreeRewardAmount);
        if (pass.IsHaveProPass) take(tier.ProPassRewardInfo, row.ProRewardType, row.ProRewardKey, row.ProRewardAmount);
        sendGift(visit.account, EGiftType::System, std::move(rewards));
    }
}

static void refreshPass(Visit& visit) {
    CNotifyQuestPassTierInfos& pass = visit.account.State.QuestPass;
    const int32_t season = questPassSeason(visit.now).SeasonNum;
    if (pass.QuestPassSeasonNum == season) return;
    sendUnclaimedRewards(visit);
    const bool hasProPass = pass.IsHaveProPass;
    if (switchRecord(pass, visit.account.Others.Passes, &CNotifyQuestPassTierInfos::QuestPassSeasonNum, season))
        pass.IsHaveProPass |= hasProPass;  // it may have been bought while the clock was wrong
    else
        pass = {.QuestPassSeasonNum = season, .TargetQuestPoint = pointsForTier(visit, 1)};
}

void refreshSeasons(Visit& visit) {
    refreshPass(visit);
    applyProPass(visit.account.State);
    enterSeason(visit.account, visit.tables, visit.now);
    refreshCampaigns(visit);
}

// ---- the whole account

static void refillDuelChest(Visit& visit) {
    CDuelChestInfo& chest = *visit.account.State.DuelChest.DuelChestInfo;
    chest.DailyRemainOpenCnt = DuelChestsPerDay;
    chest.UnlockStageID = visit.account.State.Level.MaxUnlockStageID;
    chest.NextRefillTime = nextMidnight(visit.now);
}

void refreshDay(Visit& visit) {
    refreshQuests(visit);
    refreshGifts(visit);
    applyProPass(visit.account.State);
    if (hasCome(visit.account.State.DuelChest.DuelChestInfo->NextRefillTime, visit.now)) refillDuelChest(visit);
}

DateTime nextChange(const Visit& visit, DateTime time) {
    DateTime next = std::min(nextMidnight(time), nextSeasonChange(time));
    for (const Campaign& campaign : visit.account.Campaigns)
        for (const DateTime end : {campaign.end(), endOfRewards(visit, campaign)})
            if (end > time) next = std::min(next, end);
    return next;
}

static std::shared_ptr<CDuelChestInfo> makeDuelChest(const Visit& visit) {
    const auto number = [&](std::string_view name) {
        const CRefDuelConfig* row = visit.tables.FindRefDuelConfig(name);
        return configNumber(row ? &row->Value : nullptr, 0);
    };
    auto chest = std::make_shared<CDuelChestInfo>();
    chest->ChestID = number("DuelChest_ChestID");
    chest->TargetPoint = static_cast<uint8_t>(number("DuelChest_TargetPoint"));
    return chest;
}

// Adds whatever every player must own: for new players, and for those whose file has lost it.
static void completeAccount(Visit& visit) {
    Account& account = visit.account;
    const CReferenceManager& tables = visit.tables;
    CNotifyExpInfo& level = account.State.Level;
    level.Level = std::max<int16_t>(level.Level, 1);

    auto& bows = account.Owned.Bows.BowInfos;
    for (const CRefCountry& country : tables.GetRefCountrys()) {
        addMastery(visit, country.CountryID, 0);
        const bool isArmed = std::any_of(bows.begin(), bows.end(), [&](const auto& bow) {
            const CRefBow* row = tables.FindRefBow(bow->BowID);
            return row && row->CountryID == country.CountryID && bow->IsAttached;
        });
        if (isArmed) continue;
        if (!findRecord(bows, &CBowInfo::BowID, country.DefaultBowID))
            bows.push_back(makeBow(tables, country.DefaultBowID, 1));
        findRecord(bows, &CBowInfo::BowID, country.DefaultBowID)->IsAttached = true;
    }

    auto& animals = account.Owned.Animals.AnimalInfos;
    if (animals.empty()) level.MaxUnlockStageID = 0;  // unlocking a stage again brings its first animals
    unlockStages(visit);
    if (!animals.empty() && !findRecord(animals, &CAnimalInfo::IsAttached, true)) animals.front()->IsAttached = true;

    auto& characters = account.Owned.Characters.CharacterInfos;
    if (characters.empty() && !tables.GetRefCharacters().empty()) {
        grant(visit, EItemType::Character, tables.GetRefCharacters().begin()->CharacterID, 1);
        characters.front()->IsAttached = true;
    }

    if (!account.State.DuelChest.DuelChestInfo) account.State.DuelChest.DuelChestInfo = makeDuelChest(visit);
    auto& chests = account.State.VictoryChests.VictoryChestInfos;
    for (uint8_t slot = 1; slot <= VictoryChestSlots; ++slot) {
        if (findRecord(chests, &CVictoryChestInfo::Slot, slot)) continue;
        chests.push_back(std::make_shared<CVictoryChestInfo>());
        chests.back()->Slot = slot;
    }
}

void refreshAccount(Visit& visit) {
    completeAccount(visit);
    for (const auto& bow : visit.account.Owned.Bows.BowInfos) refreshBow(visit.tables, *bow);
    refreshDay(visit);
    countTopRanks(visit);
    refreshSeasons(visit);
    replaceOwnedRewards(visit);
    if (hasCome(visit.account.State.CardOffers.ResetTime, visit.now)) drawCardOffers(visit);
    startReservedChest(visit);
}

void fillNewAccount(Visit& visit) {
    Account& account = visit.account;
    account.State.Money = {.Coin = 500, .Cash = 50};
    account.State.Push.PushConfigLevel = EPushConfigLevel::PushOn;
    for (const CRefGameItem& item : visit.tables.GetRefGameItems()) grant(visit, EItemType::ConsumableItem, item.ID, 3);
    sendGift(account, EGiftType::System, {std::make_shared<CRewardInfo>(CRewardInfo{EItemType::Coin, 0, 200})});
    refreshAccount(visit);
}

// ---- players who begin on a later stage get what others usually own there

// The usual level, at the player's own level, of something that can reach the level `highest`.
static int16_t usualLevel(const Visit& visit, int32_t highest) {
    constexpr int32_t AllComplete = 24;  // the player's level when nothing is left to improve
    const int32_t level = std::min<int32_t>(visit.account.State.Level.Level, AllComplete);
    return static_cast<int16_t>((highest * level + AllComplete - 1) / AllComplete);
}

static void giveUsualBow(Visit& visit, const CRefBow& row) {
    constexpr int32_t FoundFrom[] = {0, 1, 3, 8, 12, 17};  // the player's level, by the bow's rarity
    if (visit.account.State.Level.Level < FoundFrom[std::min<size_t>(row.Rarity, std::size(FoundFrom) - 1)]) return;
    auto& bows = visit.account.Owned.Bows.BowInfos;
    if (!findRecord(bows, &CBowInfo::BowID, row.BowID)) bows.push_back(makeBow(visit.tables, row.BowID, 0));
    CBowInfo& bow = *findRecord(bows, &CBowInfo::BowID, row.BowID);
    bow.Level = std::max(bow.Level, usualLevel(visit, row.MaxLevel));
    for (const CRefBowRankGroup* next; bow.Rank < row.MaxRank; ++bow.Rank) {
        next = findBowRank(visit.tables, row, bow.Rank + 1);
        if (!next || next->BowLevelRequired >= bow.Level) break;  // still busy with this rank's missions
    }
    refreshBow(visit.tables, bow);
    setRankUpMissions(visit.tables, bow);
}

static void attachStrongestBows(Visit& visit) {
    auto bows = visit.account.Owned.Bows.BowInfos;
    std::ranges::sort(bows, {}, [](const auto& bow) { return bow->StatInfo->MaxDamage; });
    for (const auto& bow : bows)  // each takes the place of a weaker one
        if (!bow->IsAttached && bow->Level > 0) answer(visit, CAttachBowReq{bow->BowID});
}

void moveToStage(Visit& visit, int32_t stageID) {
    const CRefStage* stage = visit.tables.FindRefStage(stageID);
    if (!stage) return;
    CNotifyExpInfo& level = visit.account.State.Level;
    level.Level = std::max(level.Level, static_cast<int16_t>(stage->UserLevelToUnlockStage));
    unlockStages(visit);
    const auto isKnown = [&](int32_t country) {
        return std::ranges::any_of(visit.tables.GetRefStages(), [&](const CRefStage& other) {
            return other.StageID < stageID && other.CountryID == country;
        });
    };
    for (const CRefBow& bow : visit.tables.GetRefBows())
        if (isKnown(bow.CountryID)) giveUsualBow(visit, bow);
    attachStrongestBows(visit);
    for (const CRefAnimal& animal : visit.tables.GetRefAnimals())
        if (animal.IsDisplay && animal.LureStage < stageID)
            giveLure(visit, animal.AnimalID, usualLevel(visit, animal.LureMaxLevel));
    for (const auto& animal : visit.account.Owned.Animals.AnimalInfos) animal->IsAttached = false;
    if (auto* lure = findRecord(visit.account.Owned.Animals.AnimalInfos, &CAnimalInfo::StageID, stageID))
        lure->IsAttached = true;
}

}  // namespace archery
