#pragma once

// The card of an animal's lure: picture, name, rarity, level, and its cards for the next level.

#include "assets/ResourceManager.h"
#include "core/MonoBehaviourObject.h"
#include "data/account/AnimalLureEquipment.h"
#include "engine/ui/UIGrid.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UIProgressBar.h"
#include "engine/ui/UITexture.h"

namespace archery {

class UIAnimalInfo : public MonoBehaviourObject {
public:
    Ref<UITexture> m_texAnimal, m_texBackRarity;
    Ref<UILabel> m_labelName, m_labelLevel, m_labelLevelCount;
    Ref<UIProgressBar> m_GaugeLevel;
    Ref<SceneObject> m_objUpgrade;  // enough cards; its animation plays while the price can be paid, too
    Ref<UILabel> m_labelClass;
    Ref<SceneObject> m_objEquipped;
    Ref<UIGrid> m_gridChallangeInfo;
    Ref<SceneObject> m_objChampionshipIcon, m_objEventQuestIcon;
    FIELDS(UIAnimalInfo, m_texAnimal, m_texBackRarity, m_labelName, m_labelLevel, m_labelLevelCount, m_GaugeLevel,
           m_objUpgrade, m_labelClass, m_objEquipped, m_gridChallangeInfo, m_objChampionshipIcon, m_objEventQuestIcon)

    // Without a lure, or a row, the card stays as it is.
    virtual void SetAnimalInfo(const std::shared_ptr<AnimalLureEquipment>& lure);
    virtual void SetAnimalInfo(const CRefAnimal* row, int32_t level, int32_t amount, bool isAttach);
    void SetEquipped(bool isEquipped);
    // Looks again whether it is a target there. The other mark stays.
    void RefreshChallangeInfo(bool isChampionship, bool isEventQuest);
    // The gauge fills up from one level's cards to the next one's.
    void UpgradeDirection(float time, float delayTime, int amount, int amountMax, int nextAmount, int nextAmountMax);

    int32_t AnimalID() const { return m_AnimalID; }  // 0: none

private:
    void setLevel(const CRefAnimal& row, int32_t level, int32_t amount);
    void OnCompleteIcon(bool isDefault, const std::string& name, AssetEnum type, const AssetObject& icon);

    int32_t m_AnimalID = 0;
    std::string m_AssetID;  // of the picture asked for
};

}  // namespace archery
