/*
 * Fills the championship's header from the list of counting animals and the player's own record.
 * SetDivisionData() hands each slot an animal and a score, and the slot shows either its filled or
 * its empty side. The slot keeps the ID that it shows, which taps report and GetRankAnimalInfo()
 * searches for.
 */
#include "pages/leaderboards/seasons/UIRankingChampionShipInfo.h"

#include "core/GameObjectUtility.h"
#include "data/tables/AnimalTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIRankAnimalInfo);
REGISTER_COMPONENT(UIRankingChampionShipInfo);

using namespace GameObjectUtility;

void UIRankAnimalInfo::awake() {
    SafeSetClickEvent(m_objSlotOn, [this] {
        // Looked up at the time of the tap, so the handler may be set after awake().
        if (OnTap) OnTap(m_AnimalID);
    });
}

void UIRankAnimalInfo::SetSlotData(int32_t animalID, int32_t point) {
    const CRefAnimal* animal = animalID > 0 ? DataManager::Instance().GetAnimalRef(animalID) : nullptr;
    // An unknown ID is stored as 0, just like an empty slot, so a later search for it finds
    // nothing.
    m_AnimalID = animal ? animalID : 0;
    SafeSetActive(m_objSlotOn, animal != nullptr);
    SafeSetActive(m_objSlotOff, !animal);
    if (!animal) return;
    m_icon.Show(m_texAnimal, animal->IconID, ResourceManager::GetAnimalIcon);
    SafeText(m_labelName, LocalizeUtility::Localize(animal->Name));
    SafeText(m_labelPoint, UIUtility::GetNumberChange(point));
    if (m_spPoint)
        m_spPoint->SetActiveStarts(DataManager::Instance().GetScroeStarCount(animal->ScoreStarRatingGroupID, point));
    const auto rarity = static_cast<EAnimalRarity>(animal->Rarity);
    CommonDefine::SetAnimalRarity(m_labelRarity.get(), rarity, false);
    CommonDefine::SetRarityTexture(m_texRarity.get(), enumName(rarity));
}

// Empty slots carry the ID 0, so without the test for a positive ID a search for 0 would return
// one of them.
UIRankAnimalInfo* UIRankingChampionShipInfo::GetRankAnimalInfo(int32_t animalID) const {
    for (const auto& slot : m_listRankAnimalInfo)
        if (slot && animalID > 0 && slot->AnimalID() == animalID) return slot.get();
    return nullptr;
}

void UIRankingChampionShipInfo::SetDivisionData(const std::vector<int32_t>& animals, const CRankingRecordInfo* own) {
    // Runs over the slots, not the animals: with five slots, three animals leave the last two
    // empty, and a sixth animal is not shown.
    for (size_t i = 0; i < m_listRankAnimalInfo.size(); ++i) {
        if (!m_listRankAnimalInfo[i]) continue;
        const int32_t animal = i < animals.size() ? animals[i] : 0;
        // Without a record or a score for this animal, the slot still shows it, with 0 points.
        const int32_t* score = own ? own->DicAnimalScore.find(animal) : nullptr;
        m_listRankAnimalInfo[i]->SetSlotData(animal, score ? *score : 0);
    }
}

}  // namespace archery
