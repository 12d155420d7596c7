#pragma once

// The chests that the player has won, as the server's notices report them: one per slot, and the duel
// chest, which fills with the points of won duels.

#include <functional>

#include "core/MonoSingleton.h"
#include "engine/base/Signal.h"
#include "net/game/GS2CProtocolData.h"
#include "ranking/VictoryChestInfo.h"

namespace archery {

class ChestManager : public MonoObjectSingleton<ChestManager> {
public:
    void SetVictoryChestInfo(const CNotifyVictoryChestInfos& notice);
    void SetDuelChestInfo(const std::shared_ptr<CDuelChestInfo>& info);

    // Raised by later notices, for the displays.
    Signal<> RefreshVictoryChest;
    Signal<> RefreshDuelhest;

    bool IsChestInfo() const { return m_isVictoryChestInfo && m_isDuelChestInfo; }  // both have been reported
    const std::vector<std::shared_ptr<VictoryChestInfo>>& ListVictoryChest() const { return m_listVictoryChest; }
    std::shared_ptr<VictoryChestInfo> GetSlotVictoryChestInfo(int slot) const;
    const CDuelChestInfo* DuelChestInfo() const { return m_DuelChestInfo.get(); }
    bool IsUnlockingChest() const;        // one at a time
    bool ValidQueueVictoryChest() const;  // the pro pass allows to choose the one after that, once
    // What it costs to open a chest now, in cash; the less, the nearer its time has come.
    static int32_t CalculateCash(const VictoryChestInfo* info);
    uint8_t DuelPoint() const { return m_DuelChestInfo ? m_DuelChestInfo->Point : 0; }

    // Show what is in a chest; set by the page that can.
    inline static std::function<void(const std::shared_ptr<VictoryChestInfo>&)> OpenVictoryChestInfoPopup;
    inline static std::function<void()> OpenDuelChestInfoPopup;

    void Clear();

    void OnAwake() override;

private:
    std::vector<std::shared_ptr<VictoryChestInfo>> m_listVictoryChest;  // by first report
    bool m_isVictoryChestInfo = false;
    std::shared_ptr<CDuelChestInfo> m_DuelChestInfo;
    bool m_isDuelChestInfo = false;
};

}  // namespace archery
