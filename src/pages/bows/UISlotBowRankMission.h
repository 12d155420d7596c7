#pragma once

// A mission for a bow's next rank: its progress and the price for completing it at once, or that it is complete.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UIProgressBar.h"
#include "net/game/ItemInfos.h"
#include "ui/controls/UICostButton.h"

namespace archery {

class UISlotBowRankMission : public MonoBehaviourObject {
public:
    Ref<UIProgressBar> m_pbMission;
    Ref<UILabel> m_labelMissionCount, m_labelMissionName, m_labelMission;
    Ref<UICostButton> m_btnMissionClear;
    Ref<SceneObject> m_objMissionComplete;
    FIELDS(UISlotBowRankMission, m_pbMission, m_labelMissionCount, m_labelMissionName, m_labelMission,
           m_btnMissionClear, m_objMissionComplete)

    void SetData(int32_t bowID, const CBowRankUpMissionInfo& mission);
};

}  // namespace archery
