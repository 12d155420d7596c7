#pragma once

// What the server has reported of the daily quests and gifts, the quest pass and the event campaigns.
// The first notice of a kind, day or season is complete; later ones hold what has changed.

#include "core/MonoSingleton.h"
#include "engine/base/Signal.h"
#include "net/game/GS2CProtocolData.h"

namespace archery {

class QuestManager : public MonoObjectSingleton<QuestManager> {
public:
    void SetDailyQuestInfo(const std::shared_ptr<CNotifyDailyQuestInfos>& packet);
    void SetDailyGiftInfo(const std::shared_ptr<CNotifyDailyGiftInfos>& packet);
    void SetQuestPassTierInfo(const std::shared_ptr<CNotifyQuestPassTierInfos>& packet);
    void SetQuestPassSeasonInfo(const std::shared_ptr<CNotifyQuestPassSeasonInfo>& packet);
    void UpdateEventQuestCampaigns(const std::vector<std::shared_ptr<CEventQuestCampaignInfo>>& campaigns);

    // Quests, gifts, tiers and season have all been reported.
    bool IsQuestInfo() const {
        return m_DailyQuestInfo && m_DailyGiftInfo && m_QuestPassTierInfo && m_QuestPassSeasonInfo;
    }

    const CNotifyDailyQuestInfos* DailyQuestInfo() const { return m_DailyQuestInfo.get(); }
    const CNotifyDailyGiftInfos* DailyGiftInfo() const { return m_DailyGiftInfo.get(); }
    const CNotifyQuestPassTierInfos* QuestPassTierInfo() const { return m_QuestPassTierInfo.get(); }
    const CNotifyQuestPassSeasonInfo* QuestPassSeasonInfo() const { return m_QuestPassSeasonInfo.get(); }

    int GetDailyQuestRewrdAbleCount() const;  // quests whose reward waits
    bool IsTutorialQuestComplete() const;     // the tutorial can show how to claim one
    bool IsHaveQuestProPass() const { return m_QuestPassTierInfo && m_QuestPassTierInfo->IsHaveProPass; }
    bool IsActiveEventQuest() const { return !m_eventQuestCampaigns.empty(); }

    void Clear();

    void OnAwake() override;

private:
    std::shared_ptr<CNotifyDailyQuestInfos> m_DailyQuestInfo;
    std::shared_ptr<CNotifyDailyGiftInfos> m_DailyGiftInfo;
    std::shared_ptr<CNotifyQuestPassTierInfos> m_QuestPassTierInfo;
    std::shared_ptr<CNotifyQuestPassSeasonInfo> m_QuestPassSeasonInfo;
    std::vector<std::shared_ptr<CEventQuestCampaignInfo>> m_eventQuestCampaigns;
};

}  // namespace archery
