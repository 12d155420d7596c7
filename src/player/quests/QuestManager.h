#pragma once

// The daily quests and gifts, the quest pass and the event campaigns, as the server has reported them. The first notice
// of a kind, day or season is complete; later ones contain only changes.

#include <deque>

#include "core/MonoSingleton.h"
#include "player/quests/EventQuests.h"
#include "player/quests/QuestPass.h"

namespace archery {

enum class EDailyQuestType : uint8_t;
enum class EDailyQuestState : uint8_t;
struct CDailyQuestInfo;

inline namespace GS2CProtocolData {
struct CNotifyDailyQuestInfos;
struct CNotifyDailyGiftInfos;
}  // namespace GS2CProtocolData

// Progress of a daily quest that has yet to be shown to the player.
struct DailyQuestNotiData {
    int32_t PrevCount = 0, CurrCount = 0, TargetCount = 0;
    EDailyQuestType QuestType = {};
    EDailyQuestState QuestState = {};
    int32_t QuestID = 0;
};

class QuestManager : public MonoObjectSingleton<QuestManager>, public QuestPass, public EventQuests {
public:
    void SetDailyQuestInfo(const std::shared_ptr<CNotifyDailyQuestInfos>& packet);
    void SetDailyGiftInfo(const std::shared_ptr<CNotifyDailyGiftInfos>& packet);

    // Quests, gifts, tiers and season have all been reported.
    bool IsQuestInfo() const {
        return m_DailyQuestInfo && m_DailyGiftInfo && QuestPassTierInfo() && QuestPassSeasonInfo();
    }

    // --- daily quests ---
    const CNotifyDailyQuestInfos* DailyQuestInfo() const { return m_DailyQuestInfo.get(); }
    int GetDailyQuestRewrdAbleCount() const;                   // quests whose reward can be taken
    const CDailyQuestInfo* GetDailyQuestProgressInfo() const;  // the begun quest that is nearest to completion
    static std::string GetDailyQuestName(int32_t questID, EDailyQuestType questType);
    bool IsTutorialQuestComplete() const;  // the tutorial can show how to claim a reward

    // --- daily gifts, taken one after the other ---
    const CNotifyDailyGiftInfos* DailyGiftInfo() const { return m_DailyGiftInfo.get(); }
    static constexpr int DailyGiftMaxCount = 4;
    static bool IsLastGiftForPro();                // only the owners of the pro pass get it
    std::optional<DateTime> NextGiftTime() const;  // nullopt when the player has taken all gifts open to them
    int GetDailyGiftRewardAbleCount() const;       // 1 when the next one can be taken

    // --- progress to be shown, the oldest first ---
    int GetQueueProgressQuestCount() const { return static_cast<int>(m_queueProgressQuest.size()); }
    std::optional<DailyQuestNotiData> DeQueueProgressQuest();
    void ClearProgressInfo() { m_queueProgressQuest.clear(); }

    void Clear();

    void OnAwake() override;

private:
    void subscribeToServer();
    void AddProgressInfo(int32_t prevCount, const CDailyQuestInfo& quest);
    void awaitNextDay(DateTime nextTime);
    Routine NextDailyRefreshCoroutine(DateTime nextTime);
    Routine NextGiftCoroutine();

    std::shared_ptr<CNotifyDailyQuestInfos> m_DailyQuestInfo;
    std::shared_ptr<CNotifyDailyGiftInfos> m_DailyGiftInfo;
    std::deque<DailyQuestNotiData> m_queueProgressQuest;
    RoutineSlot m_NextDailyRefreshCoroutine;
    RoutineSlot m_NextGiftCoroutine;
};

}  // namespace archery
