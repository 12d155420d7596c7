#pragma once

// The chests that the player has won, as the server's notices report them: one per slot, and the duel
// chest, which fills with the points of won duels.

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
    uint8_t DuelPoint() const { return m_DuelChestInfo ? m_DuelChestInfo->Point : 0; }

    void Clear();

    void OnAwake() override;

private:
    std::vector<std::shared_ptr<VictoryChestInfo>> m_listVictoryChest;  // by first report
    bool m_isVictoryChestInfo = false;
    std::shared_ptr<CDuelChestInfo> m_DuelChestInfo;
    bool m_isDuelChestInfo = false;
};

}  // namespace archery
