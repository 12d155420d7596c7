/*
 * Turns the server's record of a slot into an opening state, an unlock time and the matching
 * design rows. The constructor and later reports both go through SetChestInfo.
 */
#include "ranking/VictoryChestInfo.h"

#include "data/views/DataManager.h"
#include "net/game/CNetworkManager.h"

namespace archery {

using OpenTypes = CommonDefine::VictoryChestOpenType;

// An open time takes precedence over a reservation. The result holds for the moment of the report:
// Unlocking does not turn into Unlock until SetChestInfo runs again.
static OpenTypes openTypeOf(const CVictoryChestInfo& info) {
    if (info.ChestID == 0) return OpenTypes::None;
    if (info.OpenTime)
        return *info.OpenTime <= CNetworkManager::Instance().ServerTime() ? OpenTypes::Unlock : OpenTypes::Unlocking;
    return info.IsOpenReserved ? OpenTypes::Queue : OpenTypes::Lock;
}

void VictoryChestInfo::SetChestInfo(const std::shared_ptr<CVictoryChestInfo>& info) {
    ChestInfo = info;
    OpenType = openTypeOf(*info);
    if (info->ChestID != 0 && info->OpenTime) UnlockTime = *info->OpenTime;

    const DataManager& data = DataManager::Instance();
    IsTutorialChest = info->ChestID == CommonDefine::TutorialVictoryChestID;
    RefChest = data.GetChestRef(info->ChestID);
    RefVictoryChest = RefChest ? data.GetVictoryChestRef(RefChest->VictoryChestGrade) : nullptr;
}

}  // namespace archery
