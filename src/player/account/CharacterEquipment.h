#pragma once

#include "data/tables/PlayerTables.h"
#include "net/game/ItemInfos.h"
#include "player/account/BaseEquipment.h"

namespace archery {

// Someone to hunt as.
class CharacterEquipment : public BaseEquipment {
public:
    using Record = CCharacterInfo;
    static constexpr auto RecordID = &CCharacterInfo::CharID;
    static constexpr EquipTypes Type = EquipTypes::Character;

    CharacterEquipment() : BaseEquipment(Type) {}
    void Init(const std::shared_ptr<CCharacterInfo>& info);
    void Init(const CRefCharacter& ref);  // not owned, for previews
    void Init(int32_t itemID);            // likewise; nothing happens without a row
    void UpdateData(const std::shared_ptr<CCharacterInfo>& info) { IsAttach = info->IsAttached; }

    std::shared_ptr<BaseEquipment> Copy() const override { return std::make_shared<CharacterEquipment>(*this); }
    void RefreshRefData() override;

    std::shared_ptr<CCharacterInfo> CharacterInfo;  // the first one; later ones only change IsAttach
    const CRefCharacter* RefData = nullptr;

    std::string CharacterName() const { return RefData ? RefData->Name : TableText(); }
    std::string Desc() const { return RefData ? RefData->Desc : TableText(); }
    std::string AssetID() const { return RefData ? RefData->AssetID : TableText(); }
    std::string ControllerAssetID() const { return RefData ? RefData->ControllerAssetID : TableText(); }
    ECharacterRarity Rarity() const { return static_cast<ECharacterRarity>(RefData ? RefData->Rarity : 0); }
    ECharacterEffectType EffectType() const {
        return static_cast<ECharacterEffectType>(RefData ? RefData->EffectType : 0);
    }
    uint8_t EffecValue() const { return RefData ? RefData->EffectValue : 0; }  // percent
};

}  // namespace archery
