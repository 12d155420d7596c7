#pragma once

// Celebrates the player's new levels one after the other, each with the rewards that the server has given for it. If a
// stage has been unlocked, PanelPopupStageUnlock announces it afterwards.

#include "engine/ui/UIGrid.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UITexture.h"
#include "ui/controls/AssetPicture.h"
#include "ui/controls/UIUtility.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class UILevelupRewardInfo : public MonoBehaviourObject {
public:
    Ref<UITexture> m_texReward;
    Ref<UILabel> m_labelCount;
    FIELDS(UILevelupRewardInfo, m_texReward, m_labelCount)

    void SetLevelUpInfo(EItemType rewardType, int32_t rewardID, int32_t amount);

private:
    AssetPicture m_icon;
};

class PanelPopupAccountLevelUp : public UIPopupPanel {
public:
    std::shared_ptr<AudioClip> m_clipLevelUp;
    Ref<UILabel> m_labelLevel;
    Ref<UIGrid> m_Grid;
    std::vector<Ref<UILevelupRewardInfo>> m_listRewardInfo;
    Ref<SceneObject> m_btnClaim;
    FIELDS_DERIVED(PanelPopupAccountLevelUp, UIPopupPanel, m_clipLevelUp, m_labelLevel, m_Grid, m_listRewardInfo,
                   m_btnClaim)

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnOut() override;
    void OnBackButton() override;

private:
    void SetLevelUpData(int32_t level);

    int32_t m_Level = 0;
};

}  // namespace archery
