#include "gear/UIAnimalInfo.h"

#include <algorithm>

#include "core/AniUtility.h"
#include "core/GameObjectUtility.h"
#include "data/account/AccountManager.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "quests/QuestManager.h"
#include "ranking/RankingManager.h"
#include "ui/LocalizeUtility.h"
#include "ui/UIUtility.h"

namespace archery {

REGISTER_COMPONENT(UIAnimalInfo);

using GameObjectUtility::SafeSetActive;
using GameObjectUtility::SafeText;

void UIAnimalInfo::SetAnimalInfo(const std::shared_ptr<AnimalLureEquipment>& lure) {
    if (lure) SetAnimalInfo(lure->RefData, lure->Level(), lure->Amount, lure->IsAttach);
}

void UIAnimalInfo::SetAnimalInfo(const CRefAnimal* row, int32_t level, int32_t amount, bool isAttach) {
    if (!row) return;
    m_AnimalID = row->AnimalID;
    SafeText(m_labelName, LocalizeUtility::Localize(row->Name));
    m_AssetID = row->IconID;
    if (m_texAnimal) ResourceManager::GetAnimalIcon(m_AssetID, {this, &UIAnimalInfo::OnCompleteIcon});
    const auto rarity = static_cast<EAnimalRarity>(row->Rarity);
    CommonDefine::SetAnimalRarity(m_labelClass.get(), rarity, false);
    CommonDefine::SetRarityTexture(m_texBackRarity.get(), enumName(rarity));
    setLevel(*row, level, amount);
    SetEquipped(isAttach);
    RefreshChallangeInfo(true, true);
}

void UIAnimalInfo::setLevel(const CRefAnimal& row, int32_t level, int32_t amount) {
    const DataManager& data = DataManager::Instance();
    const auto* next = level == data.GetAnimalLureMaxLevel(row.LureLevelGroupID)
                           ? nullptr
                           : data.GetAnimalLureLevelRef(row.LureLevelGroupID, level + 1);
    const int32_t needed = next ? next->CardAmount : 0;
    const bool isReady = needed > 0 && amount >= needed;
    SafeText(m_labelLevel, std::to_string(level));
    SafeSetActive(m_labelLevelCount, needed > 0);
    SafeSetActive(m_GaugeLevel, needed > 0);
    SafeSetActive(m_objUpgrade, isReady);
    GameObjectUtility::SafeTextFormat(m_labelLevelCount, "{0} / {1}", amount, needed);
    if (m_GaugeLevel && needed > 0)
        m_GaugeLevel->setValue(std::min(static_cast<float>(amount) / static_cast<float>(needed), 1.0f));

    Animation* animation = m_objUpgrade ? m_objUpgrade->getComponent<Animation>() : nullptr;
    if (!animation) return;
    const bool isPayable =
        isReady && AccountManager::Instance().CostCheck(static_cast<ECostType>(next->CostType), next->CostAmount);
    animation->playsAutomatically = isPayable;
    if (isPayable)
        AniUtility::SafePlay(animation);
    else
        UIUtility::InitAnimation(animation, animation->clip ? animation->clip->clipName() : "", 0);
}

void UIAnimalInfo::OnCompleteIcon(bool, const std::string& name, AssetEnum, const AssetObject& icon) {
    if (icon && m_texAnimal && name == m_AssetID) m_texAnimal->mainTexture = icon.as<Texture>();
}

void UIAnimalInfo::SetEquipped(bool isEquipped) {
    SafeSetActive(m_objEquipped, isEquipped);
}

void UIAnimalInfo::RefreshChallangeInfo(bool isChampionship, bool isEventQuest) {
    if (m_AnimalID <= 0) return;
    if (isChampionship)
        SafeSetActive(m_objChampionshipIcon, RankingManager::Instance()->IsChampionshipAnimal(m_AnimalID));
    if (isEventQuest) SafeSetActive(m_objEventQuestIcon, QuestManager::Instance()->IsEventQuestTarget(m_AnimalID));
    const auto isShown = [](const Ref<SceneObject>& icon) { return icon && icon->activeSelf(); };
    SafeSetActive(m_gridChallangeInfo, isShown(m_objChampionshipIcon) || isShown(m_objEventQuestIcon));
    if (m_gridChallangeInfo) m_gridChallangeInfo->Reposition();
}

void UIAnimalInfo::UpgradeDirection(float time, float delayTime, int amount, int amountMax, int nextAmount,
                                    int nextAmountMax) {
    startRoutine(UIUtility::AmountUpgradeDirectCoroutine(m_GaugeLevel, m_labelLevelCount, amount, amountMax, nextAmount,
                                                         nextAmountMax, time, delayTime, nullptr));
}

}  // namespace archery
