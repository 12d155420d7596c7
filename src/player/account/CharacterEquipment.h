#pragma once

#include "net/game/ItemInfos.h"
#include "player/account/BaseEquipment.h"

namespace archery {

struct CRefCharacter;

// A character that the player can hunt as.
class CharacterEquipment : public BaseEquipment {
public:
    using Record = CCharacterInfo;
    static constexpr auto RecordID = &CCharacterInfo::CharID;
    static constexpr EquipTypes Type = EquipTypes::Character;

    CharacterEquipment() : BaseEquipment(Type) {}
    void Init(const std::shared_ptr<CCharacterInfo>& info);
    void Init(const CRefCharacter& ref);  // not owned, for previews
    void Init(int32_t itemID);            // likewise; does nothing if the tables lack the ID
    void UpdateData(const std::shared_ptr<CCharacterInfo>& info) { IsAttach = info->IsAttached; }

    std::shared_ptr<BaseEquipment> Copy() const override { return std::make_shared<CharacterEquipment>(*this); }
    void RefreshRefData() override;

    std::shared_ptr<CCharacterInfo> CharacterInfo;  // the first record; later ones only change IsAttach
    const CRefCharacter* RefData = nullptr;

    std::string CharacterName() const;
    std::string Desc() const;
    std::string AssetID() const;
    std::string ControllerAssetID() const;
    ECharacterRarity Rarity() const;
    ECharacterEffectType EffectType() const;
    uint8_t EffecValue() const;  // percent
};

}  // namespace archery
