#pragma once

#include "core/CommonDefine.h"
#include "net/game/RewardInfos.h"

namespace archery {

struct CRefChest;
struct CRefVictoryChest;

// One slot for the chests that duels win: the server's record of it and what follows from that.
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
    std::string ChestAssetID() const;
    // It holds a chest that the design tables know.
    bool IsChestInfo() const { return RefChest && (IsTutorialChest || RefVictoryChest); }

    int32_t OpenTotalSec() const;    // how long it takes to unlock
    int32_t OpenTotalCost() const;   // in cash, to open it at once
    float CalculateSecCash() const;  // the same for each second
};

}  // namespace archery
