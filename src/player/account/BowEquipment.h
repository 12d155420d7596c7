#pragma once

#include "net/game/ItemInfos.h"
#include "player/account/BaseEquipment.h"

namespace archery {

struct CRefBow;
struct CRefBowLevelGroup;
struct CRefBowRankGroup;

// A bow. The server computes its stats from level and rank. Without stats, the bow does no damage, and only draw time,
// accuracy and reload time come from the row of the level.
class BowEquipment : public BaseEquipment {
public:
    using Record = CBowInfo;
    static constexpr auto RecordID = &CBowInfo::BowID;
    static constexpr EquipTypes Type = EquipTypes::Bow;

    BowEquipment() : BaseEquipment(Type) {}
    void Init(const std::shared_ptr<CBowInfo>& info);
    void Init(const CRefBow& ref);  // not owned, for previews
    void UpdateData(const std::shared_ptr<CBowInfo>& info) { Init(info); }

    std::shared_ptr<BaseEquipment> Copy() const override { return std::make_shared<BowEquipment>(*this); }
    void RefreshRefData() override;

    std::shared_ptr<CBowInfo> BowInfo;
    const CRefBow* RefData = nullptr;
    const CRefBowLevelGroup* RefLevelGroup = nullptr;  // of the present level
    const CRefBowRankGroup* RefRankGroup = nullptr;    // of the present rank

    EBowRarity Rarity() const;
    std::string BowName() const;
    std::string AssetID() const;
    int32_t CountryID() const;
    int32_t MagazineCnt() const;
    int32_t Level() const { return BowInfo ? BowInfo->Level : 0; }
    int32_t Rank() const { return BowInfo ? BowInfo->Rank : 0; }
    bool IsMaxRank() const;

    float DrawTime() const;
    float Accuracy() const;
    float ReloadTime() const;
    float Range() const;
    float DamageReducedOutOfRange() const;
    const CBowInfo::CStatInfo* BowStat() const { return BowInfo ? BowInfo->StatInfo.get() : nullptr; }

    float GetMinDamage() const;
    // Returns a random damage for one shot. In a duel this uses up one of the random numbers shared with the opponent,
    // so never call it just to display a value.
    float GetDamage() const;
    // The extra damage of a hit in these zones, as a share of the damage.
    float GetBonusDamageRate(int hitResult) const;

    const std::vector<std::shared_ptr<CBowRankUpMissionInfo>>* ListMission() const {
        return BowInfo ? &BowInfo->BowRankUpMissionInfos : nullptr;
    }
    CBowRankUpMissionInfo* GetMissionInfo(int32_t missionID) const;

private:
    void SetLevel();
    void SetRank();
};

}  // namespace archery
