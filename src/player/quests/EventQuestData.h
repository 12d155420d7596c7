#pragma once

#include <map>
#include <memory>
#include <set>
#include <vector>

#include "net/game/RewardInfos.h"

namespace archery {

struct CRefAnimal;
struct CRefEventQuestCampaign;
struct CEventQuestCampaignInfo;
struct CEventQuestInfo;
struct CEventMilestoneTierInfo;

// One event campaign as the server has reported it. Its notices arrive in any order. Until the campaign's own notice
// has come (campaignInfo), the campaign neither runs nor gives rewards.
class EventQuestData {
public:
    explicit EventQuestData(int32_t campaignID) : CampaignID(campaignID) {}

    const int32_t CampaignID;
    std::shared_ptr<CEventQuestCampaignInfo> campaignInfo;
    std::map<uint8_t, std::shared_ptr<CEventQuestInfo>> dicQuests;             // by slot
    std::map<uint8_t, std::vector<std::shared_ptr<CRewardInfo>>> dicReceived;  // by tier
    std::set<uint8_t> refusedTiers;                 // refused by the server; offered again after the next hunt
    std::map<int32_t, int32_t> dicCompletedQuests;  // by quest: its points when the player last saw them
    DateTime startTime, endTime, expireTime;        // rewards can be taken until expireTime

    const CRefEventQuestCampaign* refQuestCampaign() const;

    void Update(const std::shared_ptr<CEventQuestCampaignInfo>& info);
    void CalcTimeValues();  // does nothing while the present period lasts

    bool IsValid(DateTime time) const { return startTime <= time && time < endTime; }  // the campaign is running
    bool IsAbleGetReward(DateTime time) const { return startTime <= time && time < expireTime; }
    bool HasRankings() const;  // false if each player has the campaign at their own time
    bool HasPoints() const;    // the player has earned points
    std::vector<uint8_t> UnclaimedTiers() const;
    bool IsTargetAnimal(const CRefAnimal& animal) const;  // for a quest that can still bring points

    // --- what the player has seen of it ---
    int GetNewCompletedQuestCount() const;  // quests with more points than the player has seen
    void UpdateClearedCount();              // the player has now seen all points
};

}  // namespace archery
