#pragma once

// The season of the quest pass: its tiers, the points towards the next one, and what the player has taken. Part of the
// QuestManager.

#include "engine/base/Signal.h"
#include "net/game/ProtocolEnums.h"
#include "net/game/RewardInfos.h"

namespace archery {

struct CRefQuestPass;
struct CRefShopProduct;

inline namespace GS2CProtocolData {
struct CNotifyQuestPassTierInfos;
struct CNotifyQuestPassSeasonInfo;
}  // namespace GS2CProtocolData

class QuestPass {
public:
    void SetQuestPassTierInfo(const std::shared_ptr<CNotifyQuestPassTierInfos>& packet);
    void SetQuestPassSeasonInfo(const std::shared_ptr<CNotifyQuestPassSeasonInfo>& packet);

    Signal<> RefreshQuest;  // quests, gifts or the pass have changed
    Signal<> OnProPass;     // the player has got the pro pass, or it has ended

    const CNotifyQuestPassTierInfos* QuestPassTierInfo() const { return m_QuestPassTierInfo.get(); }
    const CNotifyQuestPassSeasonInfo* QuestPassSeasonInfo() const { return m_QuestPassSeasonInfo.get(); }

    // --- season ---
    bool IsRunningQuestPass() const;
    bool IsDormancyQuestPass() const;                  // the season is over, the next has yet to begin
    bool IsDormancyQuestPassAndNextStartTime() const;  // the next season's start is known and still to come
    bool IsDormancyQuestPassAndRewardAble() const;     // the season is over, but rewards can still be taken
    std::optional<DateTime> NextSeasonStartTime() const;
    bool IsProPassSaleEnd() const;  // also true while no season runs
    // Whether to offer the pro pass without being asked: once a season or once a day, as the design tables say. Each
    // call counts as an offer.
    bool IsProPassPurchasePopupShow() const;
    static std::string QuestPassSeasonName();
    std::string QuestPassSeasonNumText() const;  // "Season 3"

    // --- tiers ---
    bool IsHaveQuestProPass() const;
    uint8_t QuestPassUnlockTierID() const;
    int16_t QuestPassPoint() const;
    int16_t QuestTargetPoint() const;
    bool IsLastTierUnlock() const;
    int GetQuestPassRewardAbleCount() const;
    uint8_t GetQuestPassTierPos() const;  // the first tier with something to take, else the last one reached

    struct TierReward {
        EItemType Type = EItemType::None;
        int32_t ID = 0, Amount = 0;
        bool IsReceived = false;  // true: Type, ID and Amount are what was received
    };
    // Characters and costumes that the player owns already are replaced by something else.
    TierReward GetQuestPassTierRewardInfo(const CRefQuestPass& tier, bool isFree) const;

    // The shop's product for this season's pro pass. If none is for this season, the shop's first pro pass; null if the
    // shop has none.
    const CRefShopProduct* QuestPassShopProduct() const;

    // --- pictures, for ResourceManager::GetQuestIcon ---
    static constexpr const char* DefaultQuestMainButton = "DefaultQuestMainButton";
    static std::string QuestPassMainAssetID();  // the names of the season's other pictures begin with it
    static std::string QuestPassMainAssetIDButton() { return QuestPassMainAssetID() + "Button"; }
    static std::string ProPassAssetID();  // for the page that sells the pro pass

    static float ReduceVictoryChestOpenTimePer();  // in percent, with the pro pass

protected:
    void clearQuestPass();

private:
    const CRewardInfo* received(uint8_t tierID, bool isFree) const;
    int rewardAbleCount(const CRefQuestPass& tier) const;

    std::shared_ptr<CNotifyQuestPassTierInfos> m_QuestPassTierInfo;
    std::shared_ptr<CNotifyQuestPassSeasonInfo> m_QuestPassSeasonInfo;
};

}  // namespace archery
