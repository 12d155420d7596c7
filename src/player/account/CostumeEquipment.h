#pragma once

#include "net/game/ItemInfos.h"
#include "player/account/BaseEquipment.h"

namespace archery {

struct CRefCostume;

// Clothes that one certain character can wear.
class CostumeEquipment : public BaseEquipment {
public:
    using Record = CCostumeInfo;
    static constexpr auto RecordID = &CCostumeInfo::CostumeID;
    static constexpr EquipTypes Type = EquipTypes::Costume;

    CostumeEquipment() : BaseEquipment(Type) {}
    void Init(const std::shared_ptr<CCostumeInfo>& info);
    void Init(const CRefCostume& ref);  // not owned, for previews
    void Init(int32_t itemID);          // likewise; does nothing if the tables lack the ID
    void UpdateData(const std::shared_ptr<CCostumeInfo>& info) { IsAttach = info->IsAttached; }

    std::shared_ptr<BaseEquipment> Copy() const override { return std::make_shared<CostumeEquipment>(*this); }
    void RefreshRefData() override;

    std::shared_ptr<CCostumeInfo> CostumeInfo;  // the first record; later ones only change IsAttach
    const CRefCostume* RefData = nullptr;

    std::string CostumeName() const;
    std::string Desc() const;
    std::string AssetID() const;
    int32_t CompatibleCharacterID() const;
    ECostumeRarity Rarity() const;
};

}  // namespace archery
