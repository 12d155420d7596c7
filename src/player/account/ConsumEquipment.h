#pragma once

#include "net/game/ItemInfos.h"
#include "player/account/BaseEquipment.h"

namespace archery {

struct CRefGameItem;

// A booster or another item that is used up in a hunt. IsAttach means that it is switched on for the next hunt.
class ConsumEquipment : public BaseEquipment {
public:
    using Record = CConsumableItemInfo;
    static constexpr auto RecordID = &CConsumableItemInfo::ItemID;
    static constexpr EquipTypes Type = EquipTypes::ConsumItem;

    ConsumEquipment() : BaseEquipment(Type) {}
    void Init(const std::shared_ptr<CConsumableItemInfo>& info);
    void UpdateData(const std::shared_ptr<CConsumableItemInfo>& info) { Init(info); }

    std::shared_ptr<BaseEquipment> Copy() const override { return std::make_shared<ConsumEquipment>(*this); }
    void RefreshRefData() override;

    const CRefGameItem* RefData = nullptr;
    EConsumableItemEffectType EffectType = EConsumableItemEffectType::None;
    int32_t OriEffectValue = 0;  // in ten thousandths, as sent by the server
    std::vector<int32_t> ListUsabelGameMode;

    CommonDefine::ConsumeItemType ItemType() const;
    float EffectValue() const { return static_cast<float>(OriEffectValue) / 10000; }
    bool IsUsableGameMode(EGameMode mode) const;
};

}  // namespace archery
