/*
 * Fills an animal's card from its table row, its lure level and the number of cards owned.
 * ShowAnimal() sets the texts and the gauge and asks for the icon, which arrives later through
 * OnCompleteIcon(). The animal's ID is kept so that the challenge marks can be refreshed on their
 * own.
 */
#include "gear/UIAnimalCard.h"

#include <algorithm>

#include "core/GameObjectUtility.h"
#include "data/views/DataManager.h"
#include "quests/QuestManager.h"
#include "ranking/RankingManager.h"
#include "ui/LocalizeUtility.h"

namespace archery {

using GameObjectUtility::SafeSetActive;
using GameObjectUtility::SafeText;

// Returns the row of the next level if there are enough cards for it, otherwise null. At the
// highest level it is null too, and the gauge and its count are hidden.
const CRefAnimalLureLevelGroup* UIAnimalCard::ShowAnimal(const CRefAnimal& row, int32_t level, int32_t amount) {
    m_AnimalID = row.AnimalID;
    SafeText(m_labelName, LocalizeUtility::Localize(row.Name));
    // Stored before the request, because OnCompleteIcon() compares the answer's name with it.
    m_AssetID = row.IconID;
    if (m_texAnimal) ResourceManager::GetAnimalIcon(m_AssetID, {this, &UIAnimalCard::OnCompleteIcon});
    const auto rarity = static_cast<EAnimalRarity>(row.Rarity);
    CommonDefine::SetAnimalRarity(m_labelClass.get(), rarity, false);
    CommonDefine::SetRarityTexture(m_texBackRarity.get(), enumName(rarity));
    RefreshChallangeInfo(true, true);

    const DataManager& data = DataManager::Instance();
    const bool isMax = level >= data.GetAnimalLureMaxLevel(row.LureLevelGroupID);
    const auto* next = isMax ? nullptr : data.GetAnimalLureLevelRef(row.LureLevelGroupID, level + 1);
    const int32_t needed = next ? next->CardAmount : 0;
    SafeText(m_labelLevel, std::to_string(level));
    SafeSetActive(m_labelLevelCount, needed > 0);
    SafeSetActive(m_GaugeLevel, needed > 0);
    GameObjectUtility::SafeTextFormat(m_labelLevelCount, "{0} / {1}", amount, needed);
    if (m_GaugeLevel && needed > 0)
        m_GaugeLevel->setValue(std::min(static_cast<float>(amount) / static_cast<float>(needed), 1.0f));
    // With 12 of 20 cards the gauge shows 0.6 and the result is null; with 30 it stops at 1 and
    // the row is returned.
    return amount >= needed ? next : nullptr;
}

void UIAnimalCard::OnCompleteIcon(bool, const std::string& name, AssetEnum, const AssetObject& icon) {
    // Drops an answer for an animal that the card has since stopped showing.
    if (icon && m_texAnimal && name == m_AssetID) m_texAnimal->mainTexture = icon.as<Texture>();
}

void UIAnimalCard::RefreshChallangeInfo(bool isChampionship, bool isEventQuest) {
    if (m_AnimalID <= 0) return;
    if (isChampionship)
        SafeSetActive(m_objChampionshipIcon, RankingManager::Instance()->IsChampionshipAnimal(m_AnimalID));
    if (isEventQuest) SafeSetActive(m_objEventQuestIcon, QuestManager::Instance()->IsEventQuestTarget(m_AnimalID));
    // Reads the state back from the icons, so that a mark which was not refreshed still keeps the
    // grid visible.
    const auto isShown = [](const Ref<SceneObject>& icon) { return icon && icon->activeSelf(); };
    SafeSetActive(m_gridChallangeInfo, isShown(m_objChampionshipIcon) || isShown(m_objEventQuestIcon));
    if (m_gridChallangeInfo) m_gridChallangeInfo->Reposition();
}

}  // namespace archery
