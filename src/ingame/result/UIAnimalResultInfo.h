#pragma once

// The hunted animal on the result page: name, rarity and weight are shown at once, score and fur count up.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"
#include "ui/controls/UIStarPoint.h"

namespace archery {

class UIAnimalResultInfo : public MonoBehaviourObject {
public:
    Ref<UILabel> m_labelAnimalName, m_labelRarity;
    Ref<UIStarPoint> m_spPoint;  // stars of the score
    Ref<UILabel> m_labelPoint, m_labelWeight;
    Ref<UIStarPoint> m_spFur;
    FIELDS(UIAnimalResultInfo, m_labelAnimalName, m_labelRarity, m_spPoint, m_labelPoint, m_labelWeight, m_spFur)

    // Also puts the animal on the stand. Nothing changes without an animal of that id.
    void SetResultInfo(int16_t spawnID, int32_t score);

    // PlayPointDirect and PlayFurDirect count up for `endTime` seconds. The End functions show the final values.
    void PlayPointDirect(float endTime);
    void PlayFurDirect(float endTime);
    void EndPointDirect();
    void EndFurDirect();
    void EndDirect();

private:
    Routine countFur(float endTime);

    int32_t m_Score = 0;
    float m_Fur = 0;  // stars
    RoutineSlot m_pointCount, m_furCount;
};

}  // namespace archery
