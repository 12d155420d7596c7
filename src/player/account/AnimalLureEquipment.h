/*
 * Joins the player's record of an animal with the table row that describes it. The getters read
 * through to the record and fall back to fixed values when there is none, so previews need no
 * special handling.
 */
#pragma once

#include "net/game/ItemInfos.h"
#include "player/account/BaseEquipment.h"

namespace archery {

struct CRefAnimal;

// The lure for one animal, and the player's best kill of it.
class AnimalLureEquipment : public BaseEquipment {
public:
    using Record = CAnimalInfo;
    // Tells CreateEquipItem which field of the record holds the ID, so that the template can look
    // for an existing item before it makes a new one.
    static constexpr auto RecordID = &CAnimalInfo::AnimalID;
    static constexpr EquipTypes Type = EquipTypes::AnimalLure;

    AnimalLureEquipment() : BaseEquipment(Type) {}
    void Init(const std::shared_ptr<CAnimalInfo>& info);
    void Init(const CRefAnimal& ref);  // not owned, for previews
    // Like Init, but PrevBestScore becomes the best score before this update.
    void UpdateData(const std::shared_ptr<CAnimalInfo>& info);
    void RefreshBestScore() { PrevBestScore = BestScore(); }

    std::shared_ptr<BaseEquipment> Copy() const override { return std::make_shared<AnimalLureEquipment>(*this); }
    void RefreshRefData() override;

    // Null for a preview. Copies share this record.
    std::shared_ptr<CAnimalInfo> AnimalLureInfo;
    // Belongs to the tables, not to the item. RefreshRefData must replace it when they are
    // reloaded.
    const CRefAnimal* RefData = nullptr;
    // Equal to BestScore() after Init, and lower after an UpdateData that brought a better kill.
    int32_t PrevBestScore = 0;

    std::string AnimalName() const;
    EAnimalRarity Rarity() const;
    int32_t Level() const { return AnimalLureInfo ? AnimalLureInfo->LureLevel : 0; }
    int32_t StageID() const { return AnimalLureInfo ? AnimalLureInfo->StageID : 1; }
    int32_t KillCount() const { return AnimalLureInfo ? AnimalLureInfo->KillCnt : 0; }

    // The best kill.
    int32_t BestScore() const { return AnimalLureInfo ? AnimalLureInfo->BestScore : 0; }
    int32_t BowID() const { return AnimalLureInfo ? AnimalLureInfo->BowID : 0; }
    EShotType HitShotType() const { return AnimalLureInfo ? AnimalLureInfo->KilledShotType : EShotType::None; }
    int32_t KillDamage() const { return AnimalLureInfo ? AnimalLureInfo->KilledDamage : 0; }
    float Distance() const { return AnimalLureInfo ? AnimalLureInfo->Distance : 0; }
    // The record counts hundredths: 1250 becomes 12.5.
    float Weight() const { return AnimalLureInfo ? static_cast<float>(AnimalLureInfo->Weight) / 100 : 0; }  // kilograms
    int32_t FurRank() const { return AnimalLureInfo ? AnimalLureInfo->FurRank : 0; }
};

}  // namespace archery
