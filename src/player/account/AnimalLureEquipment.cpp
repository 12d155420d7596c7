/*
 * Fills a lure from the server's record or, for previews, from a table row alone. Both ways set
 * the base fields first, because RefreshRefData looks the row up by ItemID.
 */
#include "player/account/AnimalLureEquipment.h"

#include "data/tables/AnimalTables.h"
#include "data/views/DataManager.h"

namespace archery {

void AnimalLureEquipment::Init(const std::shared_ptr<CAnimalInfo>& info) {
    if (!info) return;
    AnimalLureInfo = info;
    BaseEquipment::Init(info->AnimalID, info->LureLevel > 0, info->CardAmount, info->IsAttached);
    RefreshBestScore();
    RefreshRefData();
}

void AnimalLureEquipment::Init(const CRefAnimal& ref) {
    AnimalLureInfo = nullptr;
    BaseEquipment::Init(ref.AnimalID, false, 0, false);
    RefData = &ref;
}

// The old score must be read before Init replaces the record. With a best of 120 and a new record
// of 150, PrevBestScore is 120 and BestScore() 150.
void AnimalLureEquipment::UpdateData(const std::shared_ptr<CAnimalInfo>& info) {
    const int32_t bestSoFar = BestScore();
    Init(info);
    PrevBestScore = bestSoFar;
}

void AnimalLureEquipment::RefreshRefData() {
    RefData = DataManager::Instance().GetAnimalRef(ItemID);
}

std::string AnimalLureEquipment::AnimalName() const {
    return RefData ? RefData->Name : TableText();
}
EAnimalRarity AnimalLureEquipment::Rarity() const {
    return RefData ? static_cast<EAnimalRarity>(RefData->Rarity) : EAnimalRarity::Common;
}

}  // namespace archery
