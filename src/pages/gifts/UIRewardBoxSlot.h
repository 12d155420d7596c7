#pragma once

// One reward of a gift. A tap on a chest shows what may be in it.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"
#include "net/game/RewardInfos.h"
#include "ui/controls/AssetPicture.h"

namespace archery {

class UIRewardBoxSlot : public MonoBehaviourObject {
public:
    Ref<UITexture> m_texItem;
    Ref<UILabel> m_labelAmount;
    FIELDS(UIRewardBoxSlot, m_texItem, m_labelAmount)

    void SetSlotData(const CRewardInfo& reward);

private:
    AssetPicture m_icon;
};

}  // namespace archery
