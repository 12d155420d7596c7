#pragma once

#include "core/CommonDefine.h"
#include "net/game/RewardInfos.h"

namespace archery {

struct CRefChest;
struct CRefVictoryChest;

// One slot for a chest won in duels: the server's record, and values derived from it.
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
    // True if the slot holds a chest that the design tables know.
    bool IsChestInfo() const { return RefChest && (IsTutorialChest || RefVictoryChest); }

    int32_t OpenTotalSec() const;    // how long it takes to unlock
    int32_t OpenTotalCost() const;   // in cash, to open it at once
    float CalculateSecCash() const;  // price in cash for each second left
};

}  // namespace archery
