/*
 * Fills what all animal cards have in common and keeps the target icons up to date. ShowAnimal
 * stores the animal's ID first, because RefreshChallangeInfo reads it, both in the direct call and
 * in later calls from the ranking and quest events. The level step is returned so that a derived
 * card can use it without working it out again.
 */
#include "pages/cards/UIAnimalCard.h"

#include "core/GameObjectUtility.h"
#include "data/tables/AnimalTables.h"
#include "pages/cards/UpgradeStep.h"
#include "player/quests/QuestManager.h"
#include "player/ranking/RankingManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

using GameObjectUtility::SafeSetActive;
using GameObjectUtility::SafeText;

LureStep UIAnimalCard::ShowAnimal(const CRefAnimal& row, int32_t level, int32_t amount) {
    m_AnimalID = row.AnimalID;
    SafeText(m_labelName, LocalizeUtility::Localize(row.Name));
    m_icon.Show(m_texAnimal, row.IconID, ResourceManager::GetAnimalIcon);
    const auto rarity = static_cast<EAnimalRarity>(row.Rarity);
    CommonDefine::SetAnimalRarity(m_labelClass.get(), rarity, false);
    CommonDefine::SetRarityTexture(m_texBackRarity.get(), enumName(rarity));
    // Seasons and events may begin or end while the card is shown.
    const auto refresh = [this](auto...) { RefreshChallangeInfo(); };
    RankingManager::Instance()->RefreshRankSeasonInfo.add(this, "targets", refresh);
    RankingManager::Instance()->RefreshRankInfo.add(this, "targets", refresh);
    QuestManager::Instance()->RefreshEventQuestCampaigns.add(this, "targets", refresh);
    // The first refresh is made directly, so the icons do not wait for an event.
    refresh();

    SafeText(m_labelLevel, std::to_string(level));
    const LureStep step = StepOf(row, level, amount);
    ShowCards(m_labelLevelCount, m_GaugeLevel, amount, step.Needed());
    return step;
}

void UIAnimalCard::RefreshChallangeInfo() {
    if (m_AnimalID <= 0) return;
    SafeSetActive(m_objChampionshipIcon, RankingManager::Instance()->IsChampionshipAnimal(m_AnimalID));
    SafeSetActive(m_objEventQuestIcon, QuestManager::Instance()->IsEventQuestTarget(m_AnimalID));
    // A card without one of the icons counts it as not shown. The grid is hidden when neither icon
    // is active, and is laid out last, once both have their new state.
    const auto isShown = [](const Ref<SceneObject>& icon) { return icon && icon->activeSelf(); };
    SafeSetActive(m_gridChallangeInfo, isShown(m_objChampionshipIcon) || isShown(m_objEventQuestIcon));
    if (m_gridChallangeInfo) m_gridChallangeInfo->Reposition();
}

}  // namespace archery
