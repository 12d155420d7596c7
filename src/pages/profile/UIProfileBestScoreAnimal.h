#pragma once

// The animal of the player's best hunt. Dragging turns it.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"
#include "ui/controls/UIStarPoint.h"

namespace archery {

class UIProfileBestScoreAnimal : public MonoBehaviourObject {
public:
    Ref<UILabel> m_labelRarity, m_labelName;
    Ref<UIStarPoint> m_Point;
    Ref<UILabel> m_labelPoint;
    FIELDS(UIProfileBestScoreAnimal, m_labelRarity, m_labelName, m_Point, m_labelPoint)

    void SetUIData();  // hidden before the first kill

    void awake() override;
};

}  // namespace archery
