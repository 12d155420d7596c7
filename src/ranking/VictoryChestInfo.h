#pragma once

#include "core/CommonDefine.h"
#include "data/tables/RewardTables.h"
#include "net/game/RewardInfos.h"

namespace archery {

// One slot for the chests that hunts win: the server's record of it and what follows from that.
class VictoryChestInfo {
public:
    explicit VictoryChestInfo(const std::shared_ptr<CVictoryChestInfo>& info) { SetChestInfo(info); }
    void SetChestInfo(const std::shared_ptr<CVictoryChestInfo>& info);

    std::shared_ptr<CVictoryChestInfo> ChestInfo;
    CommonDefine::VictoryChestOpenType OpenType = CommonDefine::VictoryChestOpenType::None;
    DateTime UnlockTime{DateTime::MaxTicks};
    const CRefChest* RefChest = nullptr;
    const CRefVictoryChest* RefVictoryChest = nullptr;
    bool IsTutorialChest = false;

    uint8_t Slot() const { return ChestInfo->Slot; }
    // It holds a chest that the design tables know.
    bool IsChestInfo() const { return RefChest && (IsTutorialChest || RefVictoryChest); }
};

}  // namespace archery
