/*
 * Combines the server's record of a bow with its table rows for level and rank, and answers
 * questions about its shooting values. Both Init methods end in RefreshRefData, which finds the
 * bow's row first and from it the two group rows. Draw time, accuracy and reload time come from
 * BowStat() if there is one, then from the level row, then from a fixed default.
 */
#include "player/account/BowEquipment.h"

#include <algorithm>

#include "core/SharedRandom.h"
#include "data/tables/BowTables.h"
#include "data/views/DataManager.h"

namespace archery {

using HitTypes = CommonDefine::HitTypes;

void BowEquipment::Init(const std::shared_ptr<CBowInfo>& info) {
    if (!info) return;
    BowInfo = info;
    BaseEquipment::Init(info->BowID, info->Level > 0, info->CardAmount, info->IsAttached);
    RefreshRefData();
}

void BowEquipment::Init(const CRefBow& ref) {
    BowInfo = nullptr;
    BaseEquipment::Init(ref.BowID, false, 0, false);
    RefreshRefData();
}

void BowEquipment::RefreshRefData() {
    RefData = DataManager::Instance().GetBowRef(ItemID);
    // Both need the new RefData, which names the groups and the upper limits.
    SetLevel();
    SetRank();
}

void BowEquipment::SetLevel() {
    RefLevelGroup = nullptr;
    if (!RefData || Level() <= 0) return;
    // A level above the table's limit uses the last row: level 12 with a MaxLevel of 10 reads row
    // 10. SetRank does the same for ranks.
    RefLevelGroup =
        DataManager::Instance().GetBowLevelGroupRef(RefData->LevelGroupID, std::min(Level(), RefData->MaxLevel));
}

void BowEquipment::SetRank() {
    RefRankGroup = nullptr;
    if (!RefData || Rank() == 0) return;
    RefRankGroup = DataManager::Instance().GetBowRankGroupRef(RefData->RankGroupID, std::min(Rank(), RefData->MaxRank));
}

EBowRarity BowEquipment::Rarity() const {
    return RefData ? static_cast<EBowRarity>(RefData->Rarity) : EBowRarity::Common;
}
std::string BowEquipment::BowName() const {
    return RefData ? RefData->Name : TableText();
}
std::string BowEquipment::AssetID() const {
    return RefData ? RefData->AssetID : TableText();
}
int32_t BowEquipment::CountryID() const {
    return RefData ? RefData->CountryID : 0;
}
int32_t BowEquipment::MagazineCnt() const {
    return RefData ? RefData->MagazineCnt : 1;
}
bool BowEquipment::IsMaxRank() const {
    return RefData && Rank() >= RefData->MaxRank;
}

float BowEquipment::DrawTime() const {
    if (const auto* stat = BowStat()) return stat->DrawTime;
    // The table holds ten-thousandths, so 7000 means 0.7. Accuracy and reload time are scaled
    // alike.
    return RefLevelGroup ? static_cast<float>(RefLevelGroup->DrawTime) / 10000 : 0.7f;
}

float BowEquipment::Accuracy() const {
    if (const auto* stat = BowStat()) return stat->Accuracy;
    return RefLevelGroup ? static_cast<float>(RefLevelGroup->Accuracy) / 10000 : 0.25f;
}

float BowEquipment::ReloadTime() const {
    if (const auto* stat = BowStat()) return stat->ReloadTime;
    return RefLevelGroup ? static_cast<float>(RefLevelGroup->ReloadTime) / 10000 : 0.5f;
}

float BowEquipment::Range() const {
    return BowStat() ? static_cast<float>(BowStat()->Range) : 0;
}

float BowEquipment::DamageReducedOutOfRange() const {
    return BowStat() ? BowStat()->DamageReducedOutOfRange : 1;
}

float BowEquipment::GetMinDamage() const {
    return RefData && BowStat() ? static_cast<float>(BowStat()->MinDamage) : 0;
}

float BowEquipment::GetDamage() const {
    if (!RefData || !BowStat()) return 0;
    // Each call draws again, so a caller that needs the same damage twice must keep the result.
    return static_cast<float>(Utility::RandomRange(BowStat()->MinDamage, BowStat()->MaxDamage + 1));
}

float BowEquipment::GetBonusDamageRate(int hitResult) const {
    const auto* stat = BowStat();
    if (hitResult <= 0 || !RefData || !stat) return 0;
    const auto isHit = [&](HitTypes zone) { return CommonDefine::CheckHit(hitResult, zone); };
    // The order decides when a hit matches several zones: heart and lung together give the heart
    // multiplier.
    if (isHit(HitTypes::Heart)) return stat->DamageMultiplierHeartShot;
    if (isHit(HitTypes::Lung)) return stat->DamageMultiplierLungShot;
    if (isHit(HitTypes::Head) || isHit(HitTypes::Brain)) return stat->DamageMultiplierHeadShot;
    return 0;
}

// The pointer belongs to the bow's record, so it must not be kept beyond the next update.
CBowRankUpMissionInfo* BowEquipment::GetMissionInfo(int32_t missionID) const {
    if (!BowInfo) return nullptr;
    for (const auto& mission : BowInfo->BowRankUpMissionInfos)
        if (mission && mission->MissionID == missionID) return mission.get();
    return nullptr;
}

}  // namespace archery
