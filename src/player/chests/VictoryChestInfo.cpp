/*
 * Derives a slot's state, table rows, unlock duration and prices from the server's record.
 * SetChestInfo must run before the other methods, which the constructor ensures; the duration and
 * prices are worked out on each call, so a newly gained pro pass counts at once.
 */
#include "player/chests/VictoryChestInfo.h"

#include "data/tables/Prices.h"
#include "data/tables/RewardTables.h"
#include "data/views/DataManager.h"
#include "net/game/CNetworkManager.h"
#include "player/quests/QuestManager.h"

namespace archery {

using OpenTypes = CommonDefine::VictoryChestOpenType;

static OpenTypes openTypeOf(const CVictoryChestInfo& info) {
    if (info.ChestID == 0) return OpenTypes::None;
    // An open time takes precedence over a reservation: a chest that is already counting down is
    // never Queue.
    if (info.OpenTime)
        return *info.OpenTime <= CNetworkManager::Instance().ServerTime() ? OpenTypes::Unlock : OpenTypes::Unlocking;
    return info.IsOpenReserved ? OpenTypes::Queue : OpenTypes::Lock;
}

void VictoryChestInfo::SetChestInfo(const std::shared_ptr<CVictoryChestInfo>& info) {
    ChestInfo = info;
    // Worked out once per record, so a chest stays Unlocking after its time has passed until
    // SetChestInfo runs again.
    OpenType = openTypeOf(*info);
    if (info->ChestID != 0 && info->OpenTime) UnlockTime = *info->OpenTime;

    const DataManager& data = DataManager::Instance();
    IsTutorialChest = info->ChestID == CommonDefine::TutorialVictoryChestID;
    RefChest = data.GetChestRef(info->ChestID);
    RefVictoryChest = RefChest ? data.GetVictoryChestRef(RefChest->VictoryChestGrade) : nullptr;
}

std::string VictoryChestInfo::ChestAssetID() const {
    return RefChest ? RefChest->IconID : TableText();
}

int32_t VictoryChestInfo::OpenTotalSec() const {
    // Tested before the grade row, because a tutorial chest is valid without one.
    if (IsTutorialChest) return CommonDefine::TutorialVictoryChestSec;
    if (!RefVictoryChest) return 0;
    const bool hasPass = QuestManager::Instance()->IsHaveQuestProPass();
    return ChestSeconds(*RefVictoryChest, hasPass ? QuestPass::ReduceVictoryChestOpenTimePer() : 0,
                        ChestInfo->IsQuicklyUnlockable ? CommonDefine::VictoryChestReductionRatio : 10'000);
}

int32_t VictoryChestInfo::OpenTotalCost() const {
    return RefVictoryChest && !IsTutorialChest ? RefVictoryChest->OpenCost : 0;
}

float VictoryChestInfo::CalculateSecCash() const {
    return RefVictoryChest && !IsTutorialChest ? ChestSecondPrice(*RefVictoryChest) : 0;
}

}  // namespace archery
