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

// The result is later than `now` in every case: at midnight sharp it is the next midnight, a full
// day ahead. The refresh functions also use it as the name of the current day.
static DateTime nextMidnight(DateTime now) {
    return {(now.ticks / Day.ticks + 1) * Day.ticks};
}

// A time more than a day ahead counts as passed too, because it was set while the clock was wrong;
// waiting for it could take months. A proper nextMidnight is at most one day ahead and is not
// caught by this.
bool hasPassed(DateTime time, DateTime now) {
    return time <= now || time > now + Day;
}

// The quest pass points of today's quests and gifts: none on the day between two seasons.
static uint8_t pointsToday(const Context& context, int32_t points) {
    // The points must fit into 0 to 255, as the cast would cut off more.
    return questPassSeason(context.now).State == EQuestPassSeasonState::Running ? static_cast<uint8_t>(points) : 0;
}

// ---- quests

template <class Row>
static void setQuest(const Context& context, CDailyQuestInfo& quest, EDailyQuestType type, const Row& row,
                     int32_t goal) {
    // Starts from a clean quest and keeps only what belongs to the slot, so no progress or
    // condition of the previous quest is left. Callers must therefore set the condition after this
    // call, not before it.
    quest = {.Slot = quest.Slot, .IsProPassQuest = quest.IsProPassQuest};
    quest.QuestID = row.QuestID;
    quest.QuestType = type;
    quest.CompleteCnt = goal;
    quest.QuestPoint = pointsToday(context, row.QuestPoint);
    quest.State = EDailyQuestState::Progress;
    quest.RewardInfo = asReward(row);
}

// False if the quest asks for an upgrade although all bows or lures are at their highest level.
static bool canBeDone(const Context& context, const CRefGeneralQuest& quest) {
    const Belongings& owned = context.account.Owned;
    switch (static_cast<EGeneralQuestConditionType>(quest.Condition)) {
        case EGeneralQuestConditionType::BowUpgrade:
            return std::ranges::any_of(context.tables.GetRefBows(), [&](const CRefBow& row) {
                const CBowInfo* bow = findRecord(owned.Bows.BowInfos, &CBowInfo::BowID, row.BowID);
                // A bow that the player does not own yet still leaves something to upgrade.
                return !bow || bow->Level < row.MaxLevel;
            });
        case EGeneralQuestConditionType::AnimalUpgrade:
            return std::ranges::any_of(context.tables.GetRefAnimals(), [&](const CRefAnimal& row) {
                const CAnimalInfo* lure = findRecord(owned.Animals.AnimalInfos, &CAnimalInfo::AnimalID, row.AnimalID);
                return row.IsDisplay && (!lure || lure->LureLevel < row.LureMaxLevel);
            });
        default:
            return true;
    }
}

// The quests that can be drawn: those for the player's level, except the ones that they have.
static std::vector<const CRefQuestCampaign*> questChoices(const Context& context) {
    const Progress& state = context.account.State;
    const CRefQuestCampaignAllot* allotted = nullptr;
    // Finds the row with the highest starting level that the player has reached: with rows from 1,
    // 5 and 10, level 7 gets the one from 5. Of two equal rows the later wins. If none fits, there
    // is nothing to draw.
    for (const CRefQuestCampaignAllot& row : context.tables.GetRefQuestCampaignAllots())
        if (row.UserLevelStart <= state.Level.Level && (!allotted || row.UserLevelStart >= allotted->UserLevelStart))
            allotted = &row;
    std::vector<const CRefQuestCampaign*> choices;
    // Copied, because the choices are thinned out below and the table must stay whole.
    if (const auto* rows = allotted ? context.tables.FindRefQuestCampaign(allotted->CampaignID) : nullptr)
        choices = *rows;
    std::erase_if(choices, [&](const CRefQuestCampaign* row) {
        const CRefGeneralQuest* quest = context.tables.FindRefGeneralQuest(row->QuestID);
        return row->QuestType == static_cast<uint8_t>(EDailyQuestType::General) && quest && !canBeDone(context, *quest);
    });
    // Type and ID are compared together, since each type has its own table. The quests drawn
    // earlier today are in this list already, so a day has no quest twice, and a listed quest
    // cannot be replaced by itself.
    for (const auto& quest : state.DailyQuests.DailyQuestInfos)
        std::erase_if(choices, [&](const CRefQuestCampaign* row) {
            return row->QuestType == static_cast<uint8_t>(quest->QuestType) && row->QuestID == quest->QuestID;
        });
    return choices;
}

// Leaves the quest untouched if there is nothing to draw or the drawn row is missing from its
// table. refreshQuests recognises that by a QuestID of 0.
void drawDailyQuest(Context& context, CDailyQuestInfo& quest) {
    const std::vector<const CRefQuestCampaign*> choices = questChoices(context);
    const CRefQuestCampaign* choice = pickWeighted(context.random, &choices);
    if (!choice) return;
    const auto type = static_cast<EDailyQuestType>(choice->QuestType);
    const CReferenceManager& tables = context.tables;
    // The same ID may exist in several tables, so the type decides which row is meant.
    if (const auto* kill = tables.FindRefKillQuest(choice->QuestID); kill && type == EDailyQuestType::Kill) {
        setQuest(context, quest, type, *kill, kill->KillCountGoal);
        quest.KillConditionInfo = withMode(killCondition<CDailyQuestInfo::CKillConditionInfo>(*kill), *kill);
    } else if (const auto* score = tables.FindRefScoreQuest(choice->QuestID); score && type == EDailyQuestType::Score) {
        setQuest(context, quest, type, *score, score->KillCountGoal);
        quest.ScoreConditionInfo = withMode(scoreCondition<CDailyQuestInfo::CScoreConditionInfo>(*score), *score);
    } else if (const auto* general = tables.FindRefGeneralQuest(choice->QuestID);
               general && type == EDailyQuestType::General) {
        setQuest(context, quest, type, *general, general->ConditionValue);
        quest.GeneralConditionType = static_cast<EGeneralQuestConditionType>(general->Condition);
    }
}

// Progress stops at the goal: with 4 of 5 done and 3 more counted, it becomes 5 and the quest is
// complete. Completed and rewarded quests are passed over. The campaigns get the full count even
// if no daily quest matches.
void countForQuests(Context& context, CountedCondition condition, int32_t times) {
    for (const auto& quest : context.account.State.DailyQuests.DailyQuestInfos) {
        if (quest->QuestType != EDailyQuestType::General || quest->GeneralConditionType != condition.type ||
            quest->State != EDailyQuestState::Progress)
            continue;
        quest->ProgressCnt = std::min(quest->ProgressCnt + times, quest->CompleteCnt);
        if (quest->ProgressCnt == quest->CompleteCnt) quest->State = EDailyQuestState::Complete;
    }
    countForCampaign(context, condition, times);
}

// At midnight, sends the rewards of completed quests as a gift if the player has not collected them.
static void sendQuestRewards(Context& context) {
    std::vector<std::shared_ptr<CRewardInfo>> rewards;
    for (const auto& quest : context.account.State.DailyQuests.DailyQuestInfos) {
        if (quest->State != EDailyQuestState::Complete) continue;
        // Without the pass, a completed pass quest stays as it is and pays nothing.
        if (quest->IsProPassQuest && !context.account.State.QuestPass.IsHaveProPass) continue;
        // The points count even if the quest has no reward to send.
        addQuestPoints(context, quest->QuestPoint);
        if (quest->RewardInfo) rewards.push_back(quest->RewardInfo);
        // Keeps the quest from paying twice, should its day become the current one again after a
        // change of the clock.
        quest->State = EDailyQuestState::Rewarded;
    }
    // All rewards go out as one gift; with none, sendGift does nothing.
    sendGift(context.account, EGiftType::System, std::move(rewards));
}

// The next midnight identifies the day. It is compared for equality, so a clock that was set back
// leads to a change of day as well.
static void refreshQuests(Context& context) {
    CNotifyDailyQuestInfos& quests = context.account.State.DailyQuests;
    const DateTime midnight = nextMidnight(context.now);
    if (quests.NextDailyRefreshTime == midnight) return;
    // Must come before switchRecord, which puts another day's quests in place of these.
    sendQuestRewards(context);
    // A day that was seen before gets its old quests back, with their progress, instead of a new
    // draw.
    if (switchRecord(quests, context.account.Others.Quests, &CNotifyDailyQuestInfos::NextDailyRefreshTime, midnight))
        return;
    quests = {.NextDailyRefreshTime = midnight, .DailyQuestChangeableCnt = QuestChangesPerDay};
    for (uint8_t slot = 1; slot <= QuestsPerDay; ++slot) {
        auto quest = std::make_shared<CDailyQuestInfo>();
        quest->Slot = slot;
        // The last slot is the one for holders of the pass.
        quest->IsProPassQuest = slot == QuestsPerDay;
        drawDailyQuest(context, *quest);
        // A slot without a quest is left out, so the list can be shorter than four while the slot
        // numbers stay right.
        if (quest->QuestID != 0) quests.DailyQuestInfos.push_back(std::move(quest));
    }
}

static void refreshGifts(Context& context) {
    CNotifyDailyGiftInfos& gifts = context.account.State.DailyGifts;
    const DateTime midnight = nextMidnight(context.now);
    const bool isKnown =
        switchRecord(gifts, context.account.Others.Gifts, &CNotifyDailyGiftInfos::NextDailyRefreshTime, midnight);
    if (isKnown) {
        // The wait is cut to the usual one at most, in case the time was set while the clock was
        // ahead.
        gifts.RewardTime = std::min(gifts.RewardTime, context.now + BetweenGifts);
        return;
    }
    // The first gift of a new day can be collected at once.
    gifts = {.NextDailyRefreshTime = midnight, .RewardTime = context.now};
    for (uint8_t slot = 1; slot <= GiftsPerDay; ++slot) {
        // Stands in if the table has no row for the slot: 50 coins in slot 1, up to 200 in slot 4.
        auto gift = std::make_shared<CDailyGiftInfo>(CDailyGiftInfo{slot, EItemType::Coin, 0, 50 * slot, 1});
        if (const CRefDailyGift* row = context.tables.FindRefDailyGift(slot))
            *gift = {slot, static_cast<EItemType>(row->RewardType), row->RewardKey, row->RewardAmount,
                     pointsToday(context, row->QuestPoint)};
        gifts.DailyGiftInfos.push_back(std::move(gift));
    }
}

// ---- quest pass

void applyProPass(Progress& state) {
    // Quests and gifts carry their own copy of the flag. It has to be copied again whenever one of
    // the three records was replaced, which is why both refreshDay and refreshSeasons call this.
    state.DailyQuests.IsProPassApplied = state.DailyGifts.IsProPassApplied = state.QuestPass.IsHaveProPass;
}

// The result is 0 if there is no such tier, which tells addQuestPoints to stop. The limit keeps
// the cast from wrapping: tier 256 would otherwise be looked up as 0.
static int16_t pointsForTier(Context& context, int32_t tier) {
    const CRefQuestPass* row = tier <= 255 ? context.tables.FindRefQuestPass(static_cast<uint8_t>(tier)) : nullptr;
    return static_cast<int16_t>(row ? row->QuestPointRequired : 0);
}

// QuestPoint holds only the points within the current tier, and what is left over moves on. With 8
// points, 15 more and targets of 10 and 12, two tiers are unlocked and 1 point remains.
void addQuestPoints(Context& context, int32_t points) {
    CNotifyQuestPassTierInfos& pass = context.account.State.QuestPass;
    // The cap keeps the sum within 16 bits, which matters after the last tier, where points pile
    // up without being used.
    pass.QuestPoint = static_cast<int16_t>(std::min(pass.QuestPoint + points, 30'000));
    // A target of 0 means that no tier is left; without that test the loop would not end there.
    while (pass.TargetQuestPoint > 0 && pass.QuestPoint >= pass.TargetQuestPoint) {
        pass.QuestPoint = static_cast<int16_t>(pass.QuestPoint - pass.TargetQuestPoint);
        ++pass.UnlockTierID;
        // The target belongs to the tier after the one just unlocked.
        pass.TargetQuestPoint = pointsForTier(context, pass.UnlockTierID + 1);
    }
}

// Sends the quest pass rewards that the player has earned but not collected as gifts.
static void sendUnclaimedRewards(Context& context) {
    CNotifyQuestPassTierInfos& pass = context.account.State.QuestPass;
    for (const CRefQuestPass& row : context.tables.GetRefQuestPasss()) {
        if (row.ID > pass.UnlockTierID) continue;
        CQuestPassTierInfo& tier = findOrAddTier(pass, row.ID);
        std::vector<std::shared_ptr<CRewardInfo>> rewards;
        const auto take = [&](std::shared_ptr<CRewardInfo>& taken, uint8_t type, int32_t key, int32_t amount) {
            // A reward that is already set has been collected, and type 0 means that the tier
            // offers none. Setting it here marks it as taken, so a second run sends nothing more.
            if (taken || type == 0) return;
            taken = std::make_shared<CRewardInfo>(CRewardInfo{static_cast<EItemType>(type), key, amount});
            rewards.push_back(taken);
        };
        take(tier.FreePassRewardInfo, row.FreeRewardType, row.FreeRewardKey, row.FreeRewardAmount);
        if (pass.IsHaveProPass) take(tier.ProPassRewardInfo, row.ProRewardType, row.ProRewardKey, row.ProRewardAmount);
        // Each tier makes a gift of its own; a tier with nothing left to send makes none.
        sendGift(context.account, EGiftType::System, std::move(rewards));
    }
}

static void refreshPass(Context& context) {
    CNotifyQuestPassTierInfos& pass = context.account.State.QuestPass;
    const int32_t season = questPassSeason(context.now).SeasonNum;
    if (pass.QuestPassSeasonNum == season) return;
    // The rewards must go out while the old season's pass is still in place, because the switch
    // below replaces its tiers and points.
    sendUnclaimedRewards(context);
    // Saved before the switch, which overwrites the pass.
    const bool hasProPass = pass.IsHaveProPass;
    if (switchRecord(pass, context.account.Others.Passes, &CNotifyQuestPassTierInfos::QuestPassSeasonNum, season))
        pass.IsHaveProPass |= hasProPass;  // it may have been bought while the clock was wrong
    else
        pass = {.QuestPassSeasonNum = season, .TargetQuestPoint = pointsForTier(context, 1)};
}

// refreshPass comes first, since applyProPass copies the flag that it may have changed.
void refreshSeasons(Context& context) {
    refreshPass(context);
    applyProPass(context.account.State);
    enterSeason(context.account, context.tables, context.now);
    refreshCampaigns(context);
}

// ---- the whole account

static void refillDuelChest(Context& context) {
    // The count is set, not added to, so unused chances do not carry over. The points stay, and
    // the chest moves to the highest stage the player has unlocked by now.
    CDuelChestInfo& chest = *context.account.State.DuelChest.DuelChestInfo;
    chest.DailyRemainOpenCnt = DuelChestsPerDay;
    chest.UnlockStageID = context.account.State.Level.MaxUnlockStageID;
    chest.NextRefillTime = nextMidnight(context.now);
}

// Needs a duel chest to exist, which completeAccount sees to. The pass flag is applied after
// quests and gifts, because both may have just been replaced.
void refreshDay(Context& context) {
    refreshQuests(context);
    refreshGifts(context);
    applyProPass(context.account.State);
    if (hasPassed(context.account.State.DuelChest.DuelChestInfo->NextRefillTime, context.now)) refillDuelChest(context);
}

// The result is at most one day after `time`, as the next midnight is among the candidates. Ends
// that have passed are skipped; otherwise they would be returned again and again.
DateTime nextChange(const Context& context, DateTime time) {
    DateTime next = std::min(nextMidnight(time), nextSeasonChange(time));
    for (const Campaign& campaign : context.account.Campaigns)
        for (const DateTime end : {campaign.end(), endOfRewards(context, campaign)})
            if (end > time) next = std::min(next, end);
    return next;
}

// The number of chances, the stage and the refill time are not set here but by refillDuelChest.
static std::shared_ptr<CDuelChestInfo> makeDuelChest(const Context& context) {
    const auto number = [&](std::string_view name) {
        const CRefDuelConfig* row = context.tables.FindRefDuelConfig(name);
        return configNumber(row ? &row->Value : nullptr, 0);
    };
    auto chest = std::make_shared<CDuelChestInfo>();
    chest->ChestID = number("DuelChest_ChestID");
    chest->TargetPoint = static_cast<uint8_t>(number("DuelChest_TargetPoint"));
    return chest;
}

// Adds whatever every player must own: for new players, and for those whose file has lost it.
static void completeAccount(Context& context) {
    // Runs with every refreshAccount, not just once, so each step has to look at what is there
    // before it adds anything.
    Account& account = context.account;
    const CReferenceManager& tables = context.tables;
    CNotifyExpInfo& level = account.State.Level;
    level.Level = std::max<int16_t>(level.Level, 1);

    auto& bows = account.Owned.Bows.BowInfos;
    for (const CRefCountry& country : tables.GetRefCountrys()) {
        addMastery(context, country.CountryID, 0);
        // Each country needs an attached bow of its own. A bow whose row is gone from the tables
        // does not count.
        const bool isArmed = std::any_of(bows.begin(), bows.end(), [&](const auto& bow) {
            const CRefBow* row = tables.FindRefBow(bow->BowID);
            return row && row->CountryID == country.CountryID && bow->IsAttached;
        });
        if (isArmed) continue;
        // A player who owns the default bow keeps it at its level; it is only attached again.
        if (!findRecord(bows, &CBowInfo::BowID, country.DefaultBowID))
            bows.push_back(makeBow(tables, country.DefaultBowID, 1));
        findRecord(bows, &CBowInfo::BowID, country.DefaultBowID)->IsAttached = true;
    }

    auto& animals = account.Owned.Animals.AnimalInfos;
    if (animals.empty()) level.MaxUnlockStageID = 0;  // unlocking a stage again brings its first animals
    unlockStages(context);
    // Comes after unlockStages, which may have brought the first animals. If no lure is attached,
    // the first in the list is.
    if (!animals.empty() && !findRecord(animals, &CAnimalInfo::IsAttached, true)) animals.front()->IsAttached = true;

    auto& characters = account.Owned.Characters.CharacterInfos;
    if (characters.empty() && !tables.GetRefCharacters().empty()) {
        // The grant fills the list whose first entry is attached next.
        grant(context, EItemType::Character, tables.GetRefCharacters().begin()->CharacterID, 1);
        characters.front()->IsAttached = true;
    }

    if (!account.State.DuelChest.DuelChestInfo) account.State.DuelChest.DuelChestInfo = makeDuelChest(context);
    // The new records have no chest in them, which victoryChest treats as an empty slot.
    auto& chests = account.State.VictoryChests.VictoryChestInfos;
    for (uint8_t slot = 1; slot <= VictoryChestSlots; ++slot) {
        if (findRecord(chests, &CVictoryChestInfo::Slot, slot)) continue;
        chests.push_back(std::make_shared<CVictoryChestInfo>());
        chests.back()->Slot = slot;
    }
}

// completeAccount must be first, because later steps rely on the records that it adds. The day is
// refreshed before the seasons, so points from yesterday's quests still go to the pass under which
// they were earned, before refreshPass closes it.
void refreshAccount(Context& context) {
    completeAccount(context);
    for (const auto& bow : context.account.Owned.Bows.BowInfos) refreshBow(context.tables, *bow);
    refreshDay(context);
    countTopRanks(context);
    refreshSeasons(context);
    replaceOwnedRewards(context);
    if (hasPassed(context.account.State.CardOffers.ResetTime, context.now)) drawCardOffers(context);
    auto& nameChange = context.account.State.NickName.ChangeableTime;  // the game does not ask before this time
    if (nameChange && hasPassed(*nameChange, context.now)) nameChange.reset();
    startReservedChest(context);
}

void fillNewAccount(Context& context) {
    Account& account = context.account;
    // Assigned rather than added, so it has to come before anything that grants coins.
    account.State.Money = {.Coin = 500, .Cash = 50};
    account.State.Push.PushConfigLevel = EPushConfigLevel::PushOn;
    for (const CRefGameItem& item : context.tables.GetRefGameItems())
        grant(context, EItemType::ConsumableItem, item.ID, 3);
    sendGift(account, EGiftType::System, {std::make_shared<CRewardInfo>(CRewardInfo{EItemType::Coin, 0, 200})});
    // Bows, animals, quests and chests come from the same path that existing accounts take.
    refreshAccount(context);
}

// ---- players who begin on a later stage get what others usually own there

// The usual level, at the player's own level, of something that can reach the level `highest`.
static int16_t usualLevel(const Context& context, int32_t highest) {
    constexpr int32_t AllComplete = 24;  // the player's level when nothing is left to improve
    const int32_t level = std::min<int32_t>(context.account.State.Level.Level, AllComplete);
    // Rounds up, so anything that can be improved has at least level 1 for a player of level 1.
    // With a highest level of 10, player level 12 gives 5 and level 13 gives 6; from 24 on it is
    // the full 10.
    return static_cast<int16_t>((highest * level + AllComplete - 1) / AllComplete);
}

static void giveUsualBow(Context& context, const CRefBow& row) {
    constexpr int32_t FoundFrom[] = {0, 1, 3, 8, 12, 17};  // the player's level, by the bow's rarity
    // A player of level 2 gets bows of rarity 0 and 1 but not 2, which starts at 3. Rarities
    // beyond the list use its last entry, 17.
    if (context.account.State.Level.Level < FoundFrom[std::min<size_t>(row.Rarity, std::size(FoundFrom) - 1)]) return;
    auto& bows = context.account.Owned.Bows.BowInfos;
    // Added at level 0 and raised right below. The max there keeps the level of a bow that is
    // already better than usual.
    if (!findRecord(bows, &CBowInfo::BowID, row.BowID)) bows.push_back(makeBow(context.tables, row.BowID, 0));
    CBowInfo& bow = *findRecord(bows, &CBowInfo::BowID, row.BowID);
    bow.Level = std::max(bow.Level, usualLevel(context, row.MaxLevel));
    // Climbs while the bow's level lies above what the next rank requires. If the next ranks
    // require 2, 4 and 5, a bow of level 5 gains two ranks and stops before the third, because
    // equal is not enough.
    for (const CRefBowRankGroup* next; bow.Rank < row.MaxRank; ++bow.Rank) {
        next = findBowRank(context.tables, row, bow.Rank + 1);
        if (!next || next->BowLevelRequired >= bow.Level) break;  // still busy with this rank's missions
    }
    // Level and rank must be final before the bow is refreshed and its missions are set.
    refreshBow(context.tables, bow);
    setRankUpMissions(context.tables, bow);
}

static void attachStrongestBows(Context& context) {
    // A copy of the list, so sorting does not change the order of the player's own bows. The
    // entries are shared, so IsAttached below shows what the earlier turns have done.
    auto bows = context.account.Owned.Bows.BowInfos;
    // Weakest first, so the strongest bow is attached last and stays. An attached bow that a
    // weaker one has pushed out gets its place back when its own turn comes.
    std::ranges::sort(bows, {}, [](const auto& bow) { return bow->StatInfo->MaxDamage; });
    for (const auto& bow : bows)  // each takes the place of a weaker one
        if (!bow->IsAttached && bow->Level > 0) answer(context, CAttachBowReq{bow->BowID});
}

void moveToStage(Context& context, int32_t stageID) {
    const CRefStage* stage = context.tables.FindRefStage(stageID);
    if (!stage) return;
    CNotifyExpInfo& level = context.account.State.Level;
    // Raises the level but does not lower it. It must come first, since the usual levels of bows
    // and lures below are worked out from it.
    level.Level = std::max(level.Level, static_cast<int16_t>(stage->UserLevelToUnlockStage));
    unlockStages(context);
    // True for countries that have a stage with a lower number than the target, so bows come only
    // from places the player would have been through.
    const auto isKnown = [&](int32_t country) {
        return std::ranges::any_of(context.tables.GetRefStages(), [&](const CRefStage& other) {
            return other.StageID < stageID && other.CountryID == country;
        });
    };
    for (const CRefBow& bow : context.tables.GetRefBows())
        if (isKnown(bow.CountryID)) giveUsualBow(context, bow);
    // Has to wait until all bows have been given and levelled.
    attachStrongestBows(context);
    for (const CRefAnimal& animal : context.tables.GetRefAnimals())
        if (animal.IsDisplay && animal.LureStage < stageID)
            giveLure(context, animal.AnimalID, usualLevel(context, animal.LureMaxLevel));
    // Clears every lure first, so that only one from the new stage ends up attached. If the player
    // has none from there, no lure is attached until completeAccount picks the first.
    for (const auto& animal : context.account.Owned.Animals.AnimalInfos) animal->IsAttached = false;
    if (auto* lure = findRecord(context.account.Owned.Animals.AnimalInfos, &CAnimalInfo::StageID, stageID))
        lure->IsAttached = true;
}

}  // namespace archery
