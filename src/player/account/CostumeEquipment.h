#pragma once

#include "data/tables/PlayerTables.h"
#include "net/game/ItemInfos.h"
#include "player/account/BaseEquipment.h"

namespace archery {

// Clothes that one certain character can wear.
class CostumeEquipment : public BaseEquipment {
public:
    using Record = CCostumeInfo;
    static constexpr auto RecordID = &CCostumeInfo::CostumeID;
    static constexpr EquipTypes Type = EquipTypes::Costume;

    CostumeEquipment() : BaseEquipment(Type) {}
    void Init(const std::shared_ptr<CCostumeInfo>& info);
    void Init(const CRefCostume& ref);  // not owned, for previews
    void Init(int32_t itemID);          // likewise; nothing happens without a row
    void UpdateData(const std::shared_ptr<CCostumeInfo>& info) { IsAttach = info->IsAttached; }

    std::shared_ptr<BaseEquipment> Copy() const override { return std::make_shared<CostumeEquipment>(*this); }
    void RefreshRefData() override;

    std::shared_ptr<CCostumeInfo> CostumeInfo;  // the first one; later ones only change IsAttach
    const CRefCostume* RefData = nullptr;

    std::string CostumeName() const { return RefData ? RefData->Name : TableText(); }
    std::string Desc() const { return RefData ? RefData->Desc : TableText(); }
    std::string AssetID() const { return RefData ? RefData->AssetID : TableText(); }
    int32_t CompatibleCharacterID() const { return RefData ? RefData->CompatibleCharacterID : 0; }
    ECostumeRarity Rarity() const { return static_cast<ECostumeRarity>(RefData ? RefData->Rarity : 0); }
};

}  // namespace archery
