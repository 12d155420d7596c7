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

// One event campaign as the server has reported it. Its notices come in any order; without the campaign's own
// it neither runs nor pays.
class EventQuestData {
public:
    explicit EventQuestData(int32_t campaignID) : CampaignID(campaignID) {}

    const int32_t CampaignID;
    std::shared_ptr<CEventQuestCampaignInfo> campaignInfo;
    std::map<uint8_t, std::shared_ptr<CEventQuestInfo>> dicQuests;             // by slot
    std::map<uint8_t, std::vector<std::shared_ptr<CRewardInfo>>> dicReceived;  // by tier
    std::set<uint8_t> refusedTiers;                                            // not offered again in this stay
    std::map<int32_t, int32_t> dicCompletedQuests;                             // a quest's points when last seen
    DateTime startTime, endTime, expireTime;                                   // rewards can be taken until it expires

    const CRefEventQuestCampaign* refQuestCampaign() const;

    void Update(const std::shared_ptr<CEventQuestCampaignInfo>& info);
    void CalcTimeValues();  // nothing while the present times are in force

    bool IsValid(DateTime time) const { return startTime <= time && time < endTime; }  // it runs
    bool IsAbleGetReward(DateTime time) const { return startTime <= time && time < expireTime; }
    bool HasRankings() const;  // one that each player has at their own time has none
    bool HasPoints() const;    // the player has earned some
    std::vector<uint8_t> UnclaimedTiers() const;
    bool IsTargetAnimal(const CRefAnimal& animal) const;  // of a quest that still counts

    // --- what the player has seen of it ---
    int GetNewCompletedQuestCount() const;  // quests with more points than then
    void UpdateClearedCount();              // all of it
};

}  // namespace archery
