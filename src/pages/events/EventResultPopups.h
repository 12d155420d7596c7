#pragma once

// The popups about event campaigns that the player sees on arrival in the lobby.

#include "pages/leaderboards/seasons/SeasonResultPopups.h"

namespace archery {

// Announces a milestone that the player has reached; closes when the server has answered the claim. If a campaign has
// several unclaimed milestones, the player claims the first one: the popups of the others then claim by themselves, as
// long as no claim fails.
class PanelPopupEventQuestReward : public PanelPopupDisplay {
public:
    Ref<UITexture> texIcon;
    Ref<UILabel> labelEventName, labelMilestoneNumber;
    Ref<SceneObject> btnClaim;
    Ref<CustomUIWrapContent> wrapContent;
    FIELDS_DERIVED(PanelPopupEventQuestReward, PanelPopupDisplay, texIcon, labelEventName, labelMilestoneNumber,
                   btnClaim, wrapContent)

    // False: there is nothing to claim any more.
    bool SetData(int32_t campaignID, uint8_t tier, bool followsAnother);

    void awake() override;
    void OnIn(bool isFirstCall) override;

private:
    bool isClaimable() const;
    void claim() const;
    Routine claimOnceRead();

    int32_t m_campaignID = 0;
    uint8_t m_targetTier = 0;
    bool m_isClaimed = false, m_isAutoClaim = false;
    RoutineSlot m_ClaimCoroutine;
    AssetPicture m_icon;
};

// The final ranking of a campaign.
class PanelPopupEventQuestRankingResult : public SeasonResultPopup {
public:
    Ref<UILabel> labelTitle;
    Ref<UITexture> texBanner;
    FIELDS_DERIVED(PanelPopupEventQuestRankingResult, SeasonResultPopup, labelTitle, texBanner)

    void SetData(RankingManager::PrevSeason result) { m_targetResultData = std::move(result); }

    void OnIn(bool isFirstCall) override;

protected:
    RankingManager::PrevSeason result() const override { return m_targetResultData; }
    bool isRewarded(const CPrevSeasonRankingRecordInfo& record) const override;

private:
    RankingManager::PrevSeason m_targetResultData;
    AssetPicture m_icon;
};

}  // namespace archery
