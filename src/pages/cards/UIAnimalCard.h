#pragma once

// Base class of all animal cards: picture, name, rarity, the lure's level, the number of cards towards the next level,
// and whether the animal is a target of the championship or of an event quest.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UIGrid.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UIProgressBar.h"
#include "pages/cards/UpgradeStep.h"
#include "player/account/AnimalLureEquipment.h"
#include "ui/controls/AssetPicture.h"

namespace archery {

class UIAnimalCard : public MonoBehaviourObject {
public:
    Ref<UITexture> m_texAnimal, m_texBackRarity;
    Ref<UILabel> m_labelName, m_labelLevel, m_labelLevelCount;
    Ref<UIProgressBar> m_GaugeLevel;
    Ref<UILabel> m_labelClass;
    Ref<UIGrid> m_gridChallangeInfo;
    Ref<SceneObject> m_objChampionshipIcon, m_objEventQuestIcon;
    FIELDS(UIAnimalCard, m_texAnimal, m_texBackRarity, m_labelName, m_labelLevel, m_labelLevelCount, m_GaugeLevel,
           m_labelClass, m_gridChallangeInfo, m_objChampionshipIcon, m_objEventQuestIcon)

protected:
    LureStep ShowAnimal(const CRefAnimal& row, int32_t level, int32_t amount);

    int32_t m_AnimalID = 0;  // 0: none

private:
    void RefreshChallangeInfo();

    AssetPicture m_icon;
};

}  // namespace archery
