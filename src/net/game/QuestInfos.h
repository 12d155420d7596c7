/*
 * Plain records for the state of daily quests and gifts, quest pass tiers and event campaigns. In
 * a daily quest, the type decides which condition member applies, and the other ones stay null or
 * None. The event records are separate flat entries joined by their CampaignID: a campaign does
 * not hold its quests or milestone tiers, so a reader has to collect them by that number. Rewards
 * hang on shared pointers to CRewardInfo, which may be null and may be shared between records.
 */
#pragma once

// Daily quests and gifts, the quest pass and event campaigns.

#include <memory>
#include <optional>
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/base/Fields.h"
#include "net/game/ProtocolEnums.h"
#include "net/game/RewardInfos.h"

namespace archery {

using namespace engine;

// The numbers follow from the order and are what is transmitted, so new values go at the end. A
// value inserted after DuelPlay (1) would move DuelWin from 2 to 3, and with it all later
// conditions.
ENUM(EDailyQuestType, uint8_t, None = 0, Kill, Score, General)
ENUM(EDailyQuestState, uint8_t, None = 0, Progress, Complete, Rewarded)
ENUM(EGeneralQuestConditionType, uint8_t, None = 0, DuelPlay, DuelWin, DuelWinningStreak, DuelWinToUpperTrophyOpponent,
     DuelWinBy2TargetAnimalsWithUpperScore, DuelWinBy1TargetAnimalWithUpperScore, ChooseCommonTargetAnimalAndWin,
     ChooseRareTargetAnimalAndWin, ChooseEpicTargetAnimalAndWin, ChooseMythicalTargetAnimalAndWin,
     ChooseLegendaryTargetAnimalAndWin, VictoryChestOpen, BowCardGet, CommonBowCardGet, RareBowCardGet, EpicBowCardGet,
     LegendaryBowCardGet, AnimalCardGet, CommonAnimalCardGet, RareAnimalCardGet, EpicAnimalCardGet,
     MythicalAnimalCardGet, LegendaryAnimalCardGet, BowUpgrade, CommonBowUpgrade, RareBowUpgrade, EpicBowUpgrade,
     LegendaryBowUpgrade, AnimalUpgrade, CommonAnimalUpgrade, RareAnimalUpgrade, EpicAnimalUpgrade,
     MythicalAnimalUpgrade, LegendaryAnimalUpgrade, BoosterItemUse, InGameItemUse, WeightIncBoosterItemUse,
     ChanceIncBoosterItemUse, RadarBoosterItemUse, LuckIncBoosterItemUse, PowerShotBoosterItemUse,
     InfraredInGameItemUse, AdrenalinInGameItemUse, BoosterItemGet, InGameItemGet, WeightIncBoosterItemGet,
     ChanceIncBoosterItemGet, RadarBoosterItemGet, LuckIncBoosterItemGet, PowerShotBoosterItemGet,
     InfraredInGameItemGet, AdrenalinInGameItemGet, ChampionshipRankingSeasonFinalTop1,
     ChampionshipRankingSeasonFinalRankOrHigher)
ENUM(EEventQuestCampaignProgressType, uint8_t, None = 0, Once, WeeklyRepeat, OnceByPlayerLevel)
ENUM(EEventQuestType, uint8_t, None = 0, Kill, Score, General, HighScore, Stack)
ENUM(EStackQuestGoalType, uint8_t, None = 0, StarRating, Score)

// Conditions that the local server counts. The content packer refuses quests with others: nobody could complete them.
constexpr EGeneralQuestConditionType CountedConditions[] = {
    EGeneralQuestConditionType::DuelPlay,         EGeneralQuestConditionType::DuelWin,
    EGeneralQuestConditionType::VictoryChestOpen, EGeneralQuestConditionType::BowCardGet,
    EGeneralQuestConditionType::AnimalCardGet,    EGeneralQuestConditionType::BowUpgrade,
    EGeneralQuestConditionType::AnimalUpgrade,    EGeneralQuestConditionType::BoosterItemUse,
    EGeneralQuestConditionType::InGameItemUse};

// QuestType is the key to the rest: Kill goes with KillConditionInfo, Score with
// ScoreConditionInfo and General with GeneralConditionType. Code that reads a condition should
// branch on the type first, then still test the pointer.
struct CDailyQuestInfo {
    // An empty list is no restriction.
    struct CKillConditionInfo {
        // A single value, not a list, so the rule for empty lists does not cover it; its default
        // is None.
        EGameMode GameMode = {};
        std::vector<int32_t> StageIDs;
        std::vector<EAnimalRarity> AnimalRarities;
        std::vector<int32_t> AnimalIDs;
        std::vector<EShotType> KillTypes;
        FIELDS(CKillConditionInfo, GameMode, StageIDs, AnimalRarities, AnimalIDs, KillTypes)
    };

    // Has the same filters as a kill condition except the shot types, and adds two goals, for the
    // score and the star rating, which both start at 0.
    struct CScoreConditionInfo {
        EGameMode GameMode = {};
        std::vector<int32_t> StageIDs;
        std::vector<EAnimalRarity> AnimalRarities;
        std::vector<int32_t> AnimalIDs;
        int32_t ScoreGoal = 0;
        uint8_t StarRatingGoal = 0;
        FIELDS(CScoreConditionInfo, GameMode, StageIDs, AnimalRarities, AnimalIDs, ScoreGoal, StarRatingGoal)
    };

    uint8_t Slot = 0;
    // Rows of different tables may have the same number, so an ID identifies a quest only together
    // with QuestType.
    int32_t QuestID = 0;  // row of the kill, score or general quest table
    EDailyQuestType QuestType = {};
    std::shared_ptr<CKillConditionInfo> KillConditionInfo;    // kill quests only
    std::shared_ptr<CScoreConditionInfo> ScoreConditionInfo;  // score quests only
    EGeneralQuestConditionType GeneralConditionType = {};     // general quests only
    int32_t CompleteCnt = 0;
    int32_t ProgressCnt = 0;
    // A uint8_t ends at 255: 250 plus 10 stored here would become 4. Add up the points of several
    // quests in a wider type.
    uint8_t QuestPoint = 0;  // points towards the quest pass
    // Complete and Rewarded are separate values, so a test for Complete alone does not match a
    // quest in the state Rewarded.
    EDailyQuestState State = {};
    bool IsProPassQuest = false;
    std::shared_ptr<CRewardInfo> RewardInfo;
    FIELDS(CDailyQuestInfo, Slot, QuestID, QuestType, KillConditionInfo, ScoreConditionInfo, GeneralConditionType,
           CompleteCnt, ProgressCnt, QuestPoint, State, IsProPassQuest, RewardInfo)
};

// Describes its item directly, not through a CRewardInfo, and so has no place for the contents of
// a chest or the items of a package.
struct CDailyGiftInfo {
    uint8_t Slot = 0;
    EItemType ItemType = {};
    int32_t ItemID = 0;
    int32_t ItemAmount = 0;
    uint8_t QuestPoint = 0;  // points towards the quest pass
    FIELDS(CDailyGiftInfo, Slot, ItemType, ItemID, ItemAmount, QuestPoint)
};

// The two pointers double as flags for what was taken, each for its own pass. One may be set while
// the other is null, so test them separately, and do not read null as a tier without a reward.
struct CQuestPassTierInfo {
    uint8_t TierID = 0;
    std::shared_ptr<CRewardInfo> FreePassRewardInfo;  // null until the reward was taken
    std::shared_ptr<CRewardInfo> ProPassRewardInfo;   // null until the reward was taken
    FIELDS(CQuestPassTierInfo, TierID, FreePassRewardInfo, ProPassRewardInfo)
};

struct CEventQuestCampaignInfo {
    int32_t CampaignID = 0;
    uint8_t UnlockTierID = 0;
    int32_t EventQuestPoint = 0;
    DateTime RegistrationTime;
    // Optional, unlike RegistrationTime: check that it is there before comparing it with the
    // current time.
    std::optional<DateTime> EndTime;
    FIELDS(CEventQuestCampaignInfo, CampaignID, UnlockTierID, EventQuestPoint, RegistrationTime, EndTime)
};

// CampaignID leads to the campaign this quest belongs to. Slot numbers can repeat from one
// campaign to another, so look a quest up by both.
struct CEventQuestInfo {
    int32_t CampaignID = 0;
    uint8_t Slot = 0;
    int32_t QuestID = 0;
    // Kill, Score and General have the same numbers as in EDailyQuestType (1, 2 and 3), but
    // HighScore (4) and Stack (5) have no counterpart there; do not convert one type to the other
    // without a check.
    EEventQuestType QuestType = {};
    int32_t ProgressValue = 0;
    int32_t ClearedCnt = 0;
    int32_t EventQuestPoint = 0;
    FIELDS(CEventQuestInfo, CampaignID, Slot, QuestID, QuestType, ProgressValue, ClearedCnt, EventQuestPoint)
};

struct CEventMilestoneTierInfo {
    int32_t CampaignID = 0;
    uint8_t TierID = 0;
    // A list, so one tier can hold several rewards; it is empty by default. The elements are
    // pointers and can be null themselves.
    std::vector<std::shared_ptr<CRewardInfo>> RewardedInfos;
    FIELDS(CEventMilestoneTierInfo, CampaignID, TierID, RewardedInfos)
};

}  // namespace archery
