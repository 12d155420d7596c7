#pragma once

// Event campaigns: timed sets of quests with milestones and a ranking of their own.

#include "data/tables/TableRow.h"

namespace archery {

struct CRefEventQuestCampaign {
    int32_t CampaignID = 0;
    TableText Name;
    TableText Desc;
    TableText EventIcon;
    int32_t ReceiveUserLevelMin = 0;
    int32_t ReceiveUserLevelMax = 0;
    uint8_t ProgressType = 0;  // EEventQuestCampaignProgressType
    DateTime StartTime;
    DateTime EndTime;
    int32_t StartUserLevel = 0;
    int32_t DurationMinute = 0;             // only for campaigns that start at a player level
    int32_t EventQuestGroup = 0;            // RefEventQuestGroup
    int32_t EventQuestPointReward = 0;      // RefEventQuestPointReward
    int32_t EventQuestRankingReward = 0;    // RefEventQuestRankingReward
    int32_t EventQuestRankingDivision = 0;  // RefEventQuestRankingDivision

    FIELDS(CRefEventQuestCampaign, CampaignID, Name, Desc, EventIcon, ReceiveUserLevelMin, ReceiveUserLevelMax,
           ProgressType, StartTime, EndTime, StartUserLevel, DurationMinute, EventQuestGroup, EventQuestPointReward,
           EventQuestRankingReward, EventQuestRankingDivision)
};

struct CRefEventQuestGroup {
    int32_t GroupID = 0;
    int32_t OrderID = 0;
    int32_t QuestType = 0;  // EEventQuestType, chooses the quest's table
    int32_t QuestID = 0;

    FIELDS(CRefEventQuestGroup, GroupID, OrderID, QuestType, QuestID)
};

// One milestone of a campaign.
struct CRefEventQuestPointReward {
    int32_t GroupID = 0;
    uint8_t TierID = 0;
    int32_t EventQuestPointRequired = 0;  // points from the previous tier to this one
    int32_t RewardGroupID = 0;            // RefEventQuestPointRewardGroup

    FIELDS(CRefEventQuestPointReward, GroupID, TierID, EventQuestPointRequired, RewardGroupID)
};

struct CRefEventQuestPointRewardGroup {
    int32_t GroupID = 0;
    uint8_t RewardType = 0;  // EItemType
    int32_t RewardKey = 0;
    int32_t RewardAmount = 0;

    FIELDS(CRefEventQuestPointRewardGroup, GroupID, RewardType, RewardKey, RewardAmount)
};

struct CRefEventQuestRankingReward {
    int32_t GroupID = 0;
    int32_t RankStart = 0;
    int32_t RankEnd = 0;
    int32_t RewardGroupID = 0;  // RefEventQuestRankingRewardGroup; 0: nothing

    FIELDS(CRefEventQuestRankingReward, GroupID, RankStart, RankEnd, RewardGroupID)
};

struct CRefEventQuestRankingRewardGroup {
    int32_t GroupID = 0;
    uint8_t RewardType = 0;  // EItemType
    int32_t RewardKey = 0;
    int32_t RewardAmount = 0;

    FIELDS(CRefEventQuestRankingRewardGroup, GroupID, RewardType, RewardKey, RewardAmount)
};

struct CRefEventQuestRankingDivision {
    uint8_t ID = 0;
    int32_t StartLevel = 0;
    int32_t MemberCnt = 0;
    int32_t EndLeagueCreationOffsetMinute = 0;  // nobody can join in these last minutes of the season

    FIELDS(CRefEventQuestRankingDivision, ID, StartLevel, MemberCnt, EndLeagueCreationOffsetMinute)
};

}  // namespace archery
