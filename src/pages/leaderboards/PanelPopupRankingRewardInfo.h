#pragma once

// Lists the rewards for all ranks in the player's division.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UISprite.h"
#include "net/game/ProtocolEnums.h"
#include "net/game/RankingInfos.h"
#include "ui/controls/AssetPicture.h"
#include "ui/lists/CustomUIWrapContent.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

// The reward that a range of ranks gets at the end of the season.
struct PlaceReward {
    int32_t RankStart = 0, RankEnd = 0;
    EItemType Type = EItemType::None;
    int32_t ID = 0, Amount = 0;
};

class UIRankingRewardInfoSlot : public MonoBehaviourObject {
public:
    Ref<UILabel> m_labelRank;
    Ref<UISprite> m_sprRankBg;
    Ref<UITexture> m_texReward;
    Ref<UILabel> m_labelRewardCount;
    FIELDS(UIRankingRewardInfoSlot, m_labelRank, m_sprRankBg, m_texReward, m_labelRewardCount)

    void UpdateData(const PlaceReward& reward);

private:
    AssetPicture m_icon;
};

class PanelPopupRankingRewardInfo : public UIPopupPanel {
public:
    Ref<SceneObject> m_btnOK;
    Ref<CustomUIWrapContent> m_wrapContent;
    FIELDS_DERIVED(PanelPopupRankingRewardInfo, UIPopupPanel, m_btnOK, m_wrapContent)

    // type: Championship, or WinPoint for the league. Does nothing until the player's division is known.
    static void PlayPopupRankingRewardInfo(ERankingType type);

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnBackButton() override { OutNow(); }

private:
    std::vector<PlaceReward> m_rewards;
};

}  // namespace archery
