#include "player/chests/VictoryChestInfo.h"

#include <cmath>

#include "data/views/DataManager.h"
#include "net/game/CNetworkManager.h"
#include "player/quests/QuestManager.h"

namespace archery {

using OpenTypes = CommonDefine::VictoryChestOpenType;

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

// All in single precision, as the server reckons.
int32_t VictoryChestInfo::OpenTotalSec() const {
    if (IsTutorialChest) return CommonDefine::TutorialVictoryChestSec;
    if (!RefVictoryChest) return 0;
    float sec = static_cast<float>(RefVictoryChest->OpenTimeSec);
    if (QuestManager::Instance()->IsHaveQuestProPass())
        sec = std::round(sec * (1 - QuestPass::ReduceVictoryChestOpenTimePer() / 100));
    if (ChestInfo->IsQuicklyUnlockable) sec = std::round(CommonDefine::VictoryChestReductionRatio * sec / 10'000);
    return static_cast<int32_t>(sec);
}

int32_t VictoryChestInfo::OpenTotalCost() const {
    return RefVictoryChest && !IsTutorialChest ? RefVictoryChest->OpenCost : 0;
}

float VictoryChestInfo::CalculateSecCash() const {
    if (!RefVictoryChest || RefVictoryChest->OpenTimeSec <= 0) return 0;
    return static_cast<float>(OpenTotalCost()) / static_cast<float>(RefVictoryChest->OpenTimeSec);
}

}  // namespace archery
