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
    void CheckEventQuestTimeValues(const CRankingSeasonInfo& season);  // a ranking season may set a campaign's times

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
    // Reached milestones whose reward the player has yet to take; with check_valid only those that can still be taken.
    std::vector<PointReward> CheckEventQuestPointRewards(bool check_valid) const;
    // A milestone whose reward the server has refused is offered again only after the next hunt. Otherwise it would
    // bother the player at each return to the home page.
    void RefuseMilestone(int32_t campaignID, uint8_t tier);
    void OfferRefusedMilestones();
    // Asks the server for the next round of weekly campaigns that are over. Returns true if it has sent a request.
    bool CheckNeedResetWeeklyEventQuest();

    // The quest points that the player has already seen, kept between starts of the game.
    void LoadEventQuestProcessStatus();  // only the first call after a login has an effect
    void SaveEventQuestProcessStatus() const;

    void ClearEvents();

private:
    EventQuestData& entry(int32_t campaignID);

    EventQuestList m_listEventQuests;                 // in the order of their first notice
    std::map<int32_t, DateTime> m_resetRequestedFor;  // by campaign: the end of the round
    bool m_isProgressStatusLoaded = false;
};

}  // namespace archery
