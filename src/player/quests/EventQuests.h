#pragma once

// The event campaigns that the player takes part in. Part of the QuestManager.

#include "engine/base/Signal.h"
#include "net/game/RankingInfos.h"
#include "player/quests/EventQuestData.h"

namespace archery {

class EventQuests {
public:
    using EventQuestList = std::vector<std::shared_ptr<EventQuestData>>;

    // --- notices ---
    void UpdateEventQuestCampaigns(const std::vector<std::shared_ptr<CEventQuestCampaignInfo>>& campaigns);
    void UpdateEventQuestInfos(int32_t campaignID, const std::vector<std::shared_ptr<CEventQuestInfo>>& quests);
    void UpdateEventMilestone(int32_t campaignID, const std::vector<std::shared_ptr<CEventMilestoneTierInfo>>& tiers);
    void CheckEventQuestTimeValues(const CRankingSeasonInfo& season);  // a campaign may last as long as its ranking

    Signal<> RefreshEventQuestCampaigns;  // campaigns or their quests have changed

    // The newest first; with check_valid only those that run.
    EventQuestList GetEventQuests(bool check_valid) const;
    std::shared_ptr<EventQuestData> GetEventQuest(int32_t campaignID) const;
    bool IsActiveEventQuest() const { return !GetEventQuests(true).empty(); }
    static TimeSpan GetEventQuestRemainTime(EventQuestData& data);
    bool IsEventQuestTarget(int32_t animalID) const;

    struct PointReward {
        int32_t CampaignID;
        uint8_t TierID;
    };
    // Milestones reached whose reward the player has yet to take; with check_valid only while they can.
    std::vector<PointReward> CheckEventQuestPointRewards(bool check_valid) const;
    // One that the server has refused waits until the player comes back from a hunt: offered at each return to the
    // home page, it would never leave them alone.
    void RefuseMilestone(int32_t campaignID, uint8_t tier);
    void OfferRefusedMilestones();
    // Asks the server for the next round of those that are over. True when there are any.
    bool CheckNeedResetWeeklyEventQuest();

    // What the player has seen of the quests, kept between starts.
    void LoadEventQuestProcessStatus();  // once a login
    void SaveEventQuestProcessStatus() const;

    void ClearEvents();

private:
    EventQuestData& entry(int32_t campaignID);

    EventQuestList m_listEventQuests;                 // by first notice
    std::map<int32_t, DateTime> m_resetRequestedFor;  // by campaign, the end of the round
    bool m_isProgressStatusLoaded = false;
};

}  // namespace archery
