#pragma once

#include "net/game/ItemInfos.h"
#include "player/account/BaseEquipment.h"

namespace archery {

struct CRefBowMasteryGroup;

// The player's mastery of the bows of one country. It raises the damage of all these bows.
class BowMasteryEquipment : public BaseEquipment {
public:
    using Record = CBowMasteryInfo;
    static constexpr auto RecordID = &CBowMasteryInfo::CountryID;
    static constexpr EquipTypes Type = EquipTypes::BowMastery;

    BowMasteryEquipment() : BaseEquipment(Type) {}
    void Init(const std::shared_ptr<CBowMasteryInfo>& info);
    void UpdateData(const std::shared_ptr<CBowMasteryInfo>& info) { Init(info); }

    std::shared_ptr<BaseEquipment> Copy() const override { return std::make_shared<BowMasteryEquipment>(*this); }
    void RefreshRefData() override;

    std::shared_ptr<CBowMasteryInfo> MasteryInfo;
    const CRefBowMasteryGroup* RefData = nullptr;  // of the present level

    int32_t Level() const { return MasteryInfo ? MasteryInfo->Level : 0; }
    int32_t Exp() const { return MasteryInfo ? MasteryInfo->Exp : 0; }
    int32_t CountryID() const { return MasteryInfo ? MasteryInfo->CountryID : 0; }
    float DamageMultiplierBowMastery() const { return MasteryInfo ? MasteryInfo->DamageMultiplierBowMastery : 0; }
};

}  // namespace archery
