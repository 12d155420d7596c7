#pragma once

// One of several rewards. A tap on a chest shows what may be in it, unless the reward is just being claimed.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"
#include "net/game/ProtocolEnums.h"
#include "ui/controls/AssetPicture.h"
#include "ui/lists/CustomUIWrapContent.h"

namespace archery {

class UIObjectSimpleItem : public MonoBehaviourObject {
public:
    Ref<UITexture> texIcon;
    Ref<UILabel> labelCount;
    FIELDS(UIObjectSimpleItem, texIcon, labelCount)

    void SetData(EItemType type, int32_t itemID, int32_t count, bool isClaimed);

private:
    AssetPicture m_icon;
};

// Fills a list with the rewards of a group in the design tables; null: none.
template <class Row>
void ShowRewards(const Ref<CustomUIWrapContent>& list, const std::vector<const Row*>* rewards, bool isClaimed = false) {
    if (!list) return;
    list->onInitializeItem = [rewards = rewards ? *rewards : std::vector<const Row*>{}, isClaimed](SceneObject* go, int,
                                                                                                   int index) {
        auto* tile = go->getComponent<UIObjectSimpleItem>();
        if (!tile || index >= static_cast<int>(rewards.size())) return;
        const Row& reward = *rewards[static_cast<size_t>(index)];
        tile->SetData(static_cast<EItemType>(reward.RewardType), reward.RewardKey, reward.RewardAmount, isClaimed);
    };
    list->ResetContents(rewards ? static_cast<int>(rewards->size()) : 0);
}

}  // namespace archery
