#pragma once

// The chests that the player has won, as the server's notices report them: one per slot, and the duel chest, which
// fills with the points of won duels.

#include <deque>

#include "core/MonoSingleton.h"
#include "engine/base/Signal.h"
#include "net/game/ProtocolEnums.h"
#include "net/game/RewardInfos.h"
#include "player/chests/VictoryChestInfo.h"

namespace archery {

inline namespace GS2CProtocolData {
struct CNotifyVictoryChestInfos;
}

class ChestManager : public MonoObjectSingleton<ChestManager> {
public:
    void SetVictoryChestInfo(const CNotifyVictoryChestInfos& notice);
    void SetDuelChestInfo(const std::shared_ptr<CDuelChestInfo>& info);

    // Raised by every notice after the first, so that open displays refresh.
    Signal<> RefreshVictoryChest;
    Signal<> RefreshDuelhest;

    bool IsChestInfo() const { return m_isVictoryChestInfo && m_isDuelChestInfo; }  // both have been reported
    const std::vector<std::shared_ptr<VictoryChestInfo>>& ListVictoryChest() const { return m_listVictoryChest; }
    std::shared_ptr<VictoryChestInfo> GetSlotVictoryChestInfo(int slot) const;
    std::vector<uint8_t> GetVictoryChestSlot() const;  // the slots with a chest in them
    bool IsCheckQueueSlot(uint8_t slot) const;         // the chest in this slot unlocks next
    const CDuelChestInfo* DuelChestInfo() const { return m_DuelChestInfo.get(); }
    bool IsUnlockingChest() const;        // only one chest can unlock at a time
    bool ValidQueueVictoryChest() const;  // another chest can be queued now; needs the pro pass
    // The price in cash for opening a chest now. It falls as the time at which the chest unlocks comes nearer.
    static int32_t CalculateCash(const VictoryChestInfo* info);
    uint8_t DuelPoint() const { return m_DuelChestInfo ? m_DuelChestInfo->Point : 0; }

    // --- chests won in a duel, found by comparing with the chests before it ---
    void SetPrevItem();   // remembers the present chests
    void InitPrevItem();  // forgets them again
    // The duel chest's points before the duel; NoDuelPoint if they have not risen.
    uint8_t ValidDuelPointIncrease() const { return m_PrevDuelPoint < DuelPoint() ? m_PrevDuelPoint : NoDuelPoint; }
    std::vector<uint8_t> ValidPrevVictoryChest() const;  // slots of the chests won
    static constexpr uint8_t NoDuelPoint = 255;

    // --- chests whose contents the player has yet to see, one after the other ---
    struct OpenedChest {
        const CRefChest* row = nullptr;
        std::vector<std::shared_ptr<CRewardInfo>> rewards;  // in the order in which they are shown
    };
    void OpenChestAck(const std::shared_ptr<CChestRewardInfo>& chest);
    OpenedChest CurrOpenChest() const { return m_opened.empty() ? OpenedChest{} : m_opened.front(); }
    int64_t GetRewardCoin() const { return sumOf(EItemType::Coin); }  // the sum in the current chest
    int64_t GetRewardCash() const { return sumOf(EItemType::Cash); }
    void EndChestOpen();
    Signal<> ShowOpenedChest;  // it is time to show the next opened chest

    void Clear();

    void OnAwake() override;

private:
    int64_t sumOf(EItemType type) const;

    std::vector<std::shared_ptr<VictoryChestInfo>> m_listVictoryChest;  // in the order of their first report
    bool m_isVictoryChestInfo = false;
    std::shared_ptr<CDuelChestInfo> m_DuelChestInfo;
    bool m_isDuelChestInfo = false;
    uint8_t m_PrevDuelPoint = NoDuelPoint;
    std::vector<uint8_t> m_listPrevVictorySlots;
    std::deque<OpenedChest> m_opened;
};

}  // namespace archery
