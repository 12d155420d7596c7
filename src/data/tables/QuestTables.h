#pragma once

// Quests and the quest pass. StageID, AnimalRarity, AnimalID and KillType hold lists such as "2,5"; an empty list or
// "0" sets no condition.

#include "data/tables/TableRow.h"

namespace archery {

struct CRefKillQuest {
    int32_t QuestID = 0;
    TableText QuestName;
    TableText QuestDesc;
    uint8_t ModeID = 0;  // EGameMode; 0: any
    TableText StageID;
    TableText AnimalRarity;
    TableText AnimalID;
    TableText KillType;
    int32_t KillCountGoal = 0;
    uint8_t RewardType = 0;  // EItemType
    int32_t RewardKey = 0;
    int32_t RewardAmount = 0;
    int32_t QuestPoint = 0;
    int32_t EventQuestPoint = 0;
    int32_t EventClearCountLimit = 0;  // 0: no limit

    FIELDS(CRefKillQuest, QuestID, QuestName, QuestDesc, ModeID, StageID, AnimalRarity, AnimalID, KillType,
           KillCountGoal, RewardType, RewardKey, RewardAmount, QuestPoint, EventQuestPoint, EventClearCountLimit)
};

struct CRefScoreQuest {
    int32_t QuestID = 0;
    TableText QuestName;
    TableText QuestDesc;
    uint8_t ModeID = 0;  // EGameMode; 0: any
    TableText StageID;
    TableText AnimalRarity;
    TableText AnimalID;
    int32_t ScoreGoal = 0;       // of a single kill
    int32_t StarRatingGoal = 0;  // of a single kill
    int32_t KillCountGoal = 0;
    uint8_t RewardType = 0;  // EItemType
    int32_t RewardKey = 0;
    int32_t RewardAmount = 0;
    int32_t QuestPoint = 0;
    int32_t EventQuestPoint = 0;
    int32_t EventClearCountLimit = 0;  // 0: no limit

    FIELDS(CRefScoreQuest, QuestID, QuestName, QuestDesc, ModeID, StageID, AnimalRarity, AnimalID, ScoreGoal,
           StarRatingGoal, KillCountGoal, RewardType, RewardKey, RewardAmount, QuestPoint, EventQuestPoint,
           EventClearCountLimit)
};

struct CRefGeneralQuest {
    int32_t QuestID = 0;
    TableText QuestName;
    TableText QuestDesc;         // {0} is the goal
    int32_t Condition = 0;       // EGeneralQuestConditionType
    int32_t ConditionValue = 0;  // the goal
    TableText StageID;
    uint8_t RewardType = 0;  // EItemType
    int32_t RewardKey = 0;
    int32_t RewardAmount = 0;
    int32_t QuestPoint = 0;
    int32_t EventQuestPoint = 0;
    int32_t EventClearCountLimit = 0;  // 0: no limit

    FIELDS(CRefGeneralQuest, QuestID, QuestName, QuestDesc, Condition, ConditionValue, StageID, RewardType, RewardKey,
           RewardAmount, QuestPoint, EventQuestPoint, EventClearCountLimit)
};

struct CRefHighscoreQuest {
    int32_t QuestID = 0;
    TableText QuestName;
    TableText QuestDesc;
    uint8_t ModeID = 0;  // EGameMode; 0: any
    TableText StageID;
    TableText AnimalRarity;
    TableText AnimalID;
    TableText KillType;

    FIELDS(CRefHighscoreQuest, QuestID, QuestName, QuestDesc, ModeID, StageID, AnimalRarity, AnimalID, KillType)
};

struct CRefStackQuest {
    int32_t QuestID = 0;
    TableText QuestName;
    TableText QuestDesc;
    uint8_t ModeID = 0;  // EGameMode; 0: any
    TableText StageID;
    TableText AnimalRarity;
    TableText AnimalID;
    uint8_t GoalType = 0;  // EStackQuestGoalType
    int32_t GoalNumber = 0;
    int32_t EventQuestPoint = 0;

    FIELDS(CRefStackQuest, QuestID, QuestName, QuestDesc, ModeID, StageID, AnimalRarity, AnimalID, GoalType, GoalNumber,
           EventQuestPoint)
};

// One quest that may be drawn as a daily quest.
struct CRefQuestCampaign {
    uint8_t CampaignID = 0;
    uint8_t QuestType = 0;  // EDailyQuestType, chooses the quest's table
    int32_t QuestID = 0;
    int32_t Probability = 0;

    FIELDS(CRefQuestCampaign, CampaignID, QuestType, QuestID, Probability)
};

struct CRefQuestCampaignAllot {
    uint8_t CampaignID = 0;
    int32_t UserLevelStart = 0;

    FIELDS(CRefQuestCampaignAllot, CampaignID, UserLevelStart)
};

// One tier of the season's quest pass. Reward type 0: no such reward in this tier.
struct CRefQuestPass {
    uint8_t ID = 0;
    uint8_t TierNo = 0;  // the number shown
    bool IsShortcut = false;
    int32_t QuestPointRequired = 0;  // points from the previous tier to this one
    uint8_t FreeRewardType = 0;      // EItemType
    int32_t FreeRewardKey = 0;
    int32_t FreeRewardAmount = 0;
    uint8_t ProRewardType = 0;  // EItemType
    int32_t ProRewardKey = 0;
    int32_t ProRewardAmount = 0;

    FIELDS(CRefQuestPass, ID, TierNo, IsShortcut, QuestPointRequired, FreeRewardType, FreeRewardKey, FreeRewardAmount,
           ProRewardType, ProRewardKey, ProRewardAmount)
};

// Given instead of a character or costume that the player already owns.
struct CRefQuestPassRewardSubstitute {
    uint8_t ID = 0;
    uint8_t OriginalRewardType = 0;  // EItemType
    int32_t OriginalRewardKey = 0;
    uint8_t SubstituteRewardType = 0;  // EItemType
    int32_t SubstituteRewardKey = 0;
    int32_t SubstituteRewardAmount = 0;

    FIELDS(CRefQuestPassRewardSubstitute, ID, OriginalRewardType, OriginalRewardKey, SubstituteRewardType,
           SubstituteRewardKey, SubstituteRewardAmount)
};

struct CRefQuestConfig {
    TableText name;
    TableText value;

    FIELDS(CRefQuestConfig, name, value)
};

}  // namespace archery
