#pragma once

// Lists the rewards for the ranks of a campaign's ranking. The player's picture marks the row with their own rank.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UITexture.h"
#include "pages/profile/PhotoManager.h"
#include "ui/lists/CustomUIWrapContent.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

struct CRefEventQuestRankingReward;

class UIObjectEQRankingRewardItem : public MonoBehaviourObject {
public:
    Ref<UILabel> labelMyRank;
    Ref<SceneObject> objMyBack;
    Ref<UILabel> labelRank;
    Ref<SceneObject> objBack;
    Ref<CustomUIWrapContent> wrapContent;
    FIELDS(UIObjectEQRankingRewardItem, labelMyRank, objMyBack, labelRank, objBack, wrapContent)

    void SetData(const CRefEventQuestRankingReward& range, bool isMine);
};

class PanelPopupEQRankingRewards : public UIPopupPanel {
public:
    Ref<SceneObject> btnClose;
    Ref<UITexture> texPhoto;
    Ref<SceneObject> objPhoto;
    Ref<CustomUIWrapContent> wrapContent;
    FIELDS_DERIVED(PanelPopupEQRankingRewards, UIPopupPanel, btnClose, texPhoto, objPhoto, wrapContent)

    static void Show(int32_t campaignID);  // does nothing if the campaign has no such rewards

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnBackButton() override { Out(); }

private:
    std::vector<const CRefEventQuestRankingReward*> m_listRankingRewards;
    int m_myReward = -1;  // index of the row with the player's rank; -1: none
    ProfilePicture m_photo;
};

}  // namespace archery
