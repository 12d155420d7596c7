#pragma once

// What the player is shown of event campaigns on arrival in the lobby.

#include "pages/leaderboards/seasons/SeasonResultPopups.h"

namespace archery {

// A milestone has been reached. The server's answer to the claim closes it. Of several that were reached at once the
// player claims the first: the others follow by themselves, as long as nothing goes wrong.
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
    bool isWaiting() const;
    void claim() const;
    Routine claimOnceRead();

    int32_t m_campaignID = 0;
    uint8_t m_targetTier = 0;
    bool m_isClaimed = false, m_claimsItself = false;
    RoutineSlot m_ClaimCoroutine;
    AssetPicture m_icon;
};

// The last places of a campaign's ranking.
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
