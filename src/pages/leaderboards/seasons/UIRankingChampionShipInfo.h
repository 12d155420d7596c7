#pragma once

// The header of the championship's page.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"
#include "net/game/RankingInfos.h"
#include "ui/controls/AssetPicture.h"
#include "ui/controls/UIStarPoint.h"

namespace archery {

// An animal that counts in the championship, with the player's best score for it.
class UIRankAnimalInfo : public MonoBehaviourObject {
public:
    Ref<SceneObject> m_objSlotOn, m_objSlotOff;
    Ref<UITexture> m_texAnimal;
    Ref<UILabel> m_labelName, m_labelPoint;
    Ref<UIStarPoint> m_spPoint;
    Ref<UILabel> m_labelRarity;
    Ref<UITexture> m_texRarity;
    FIELDS(UIRankAnimalInfo, m_objSlotOn, m_objSlotOff, m_texAnimal, m_labelName, m_labelPoint, m_spPoint,
           m_labelRarity, m_texRarity)

    std::function<void(int32_t animalID)> OnTap;

    int32_t AnimalID() const { return m_AnimalID; }
    void SetSlotData(int32_t animalID, int32_t point);  // 0: an empty slot

    void awake() override;

private:
    int32_t m_AnimalID = 0;
    AssetPicture m_icon;
};

class UIRankingChampionShipInfo : public MonoBehaviourObject {
public:
    Ref<SceneObject> m_objTime;
    Ref<UILabel> m_labelTime;  // until the season ends
    std::vector<Ref<UIRankAnimalInfo>> m_listRankAnimalInfo;
    FIELDS(UIRankingChampionShipInfo, m_objTime, m_labelTime, m_listRankAnimalInfo)

    UIRankAnimalInfo* GetRankAnimalInfo(int32_t animalID) const;  // null if the animal does not count
    void SetDivisionData(const std::vector<int32_t>& animals, const CRankingRecordInfo* own);
};

}  // namespace archery
