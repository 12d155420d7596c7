#pragma once

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UITexture.h"
#include "ui/UIStarPoint.h"

namespace archery {

// The animal of the player's best hunt. A finger turns it.
class UIProfileBestScoreAnimal : public MonoBehaviourObject {
public:
    Ref<UITexture> m_RenderTexture;  // what the lobby's stand shows
    Ref<UILabel> m_labelRarity, m_labelName;
    Ref<UIStarPoint> m_Point;
    Ref<UILabel> m_labelPoint;
    FIELDS(UIProfileBestScoreAnimal, m_RenderTexture, m_labelRarity, m_labelName, m_Point, m_labelPoint)

    void SetUIData();  // hidden before the first kill
    void Clear();

    void awake() override;

private:
    bool m_isPressAnimal = false;
};

}  // namespace archery
