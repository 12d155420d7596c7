#include "player/account/CharacterEquipment.h"

#include "data/views/DataManager.h"

namespace archery {

void CharacterEquipment::Init(const std::shared_ptr<CCharacterInfo>& info) {
    if (!info) return;
    CharacterInfo = info;
    BaseEquipment::Init(info->CharID, true, 1, info->IsAttached);
    RefreshRefData();
}

void CharacterEquipment::Init(const CRefCharacter& ref) {
    CharacterInfo = nullptr;
    BaseEquipment::Init(ref.CharacterID, false, 0, false);
    RefData = &ref;
}

void CharacterEquipment::Init(int32_t itemID) {
    if (const CRefCharacter* ref = DataManager::Instance().GetCharacterRef(itemID)) Init(*ref);
}

void CharacterEquipment::RefreshRefData() {
    RefData = DataManager::Instance().GetCharacterRef(ItemID);
}

}  // namespace archery
