#pragma once

// The final ranking of a past season, with the reward for each rank. Shown when the player arrives in the lobby.

#include "pages/frame/PanelPopupDisplay.h"
#include "pages/leaderboards/PlayerList.h"
#include "pages/leaderboards/UISlotRankPlayerInfo.h"
#include "pages/leaderboards/seasons/WinpointDivisions.h"

namespace archery {

class SeasonResultPopup : public PanelPopupDisplay {
public:
    Ref<SceneObject> m_btnOk;
    Ref<SceneObject> m_objRewardAcquire;  // shown if the player gets a reward
    Ref<CustomUIWrapContent> m_wrapRank;
    Ref<FixedScrollObject> m_objMy;
    Ref<UISlotRankPlayerInfo> m_SlotMy;
    FIELDS_DERIVED(SeasonResultPopup, PanelPopupDisplay, m_btnOk, m_objRewardAcquire, m_wrapRank, m_objMy, m_SlotMy)

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnOut() override;  // removes the result, which is shown only once
    void OnBackButton() override { OutNow(); }

protected:
    virtual RankingManager::PrevSeason result() const = 0;
    virtual bool isRewarded(const CPrevSeasonRankingRecordInfo& record) const;
};

class PanelPopupRankingChampionShipReward : public SeasonResultPopup {
public:
    FIELDS_DERIVED(PanelPopupRankingChampionShipReward, SeasonResultPopup)

protected:
    RankingManager::PrevSeason result() const override {
        return RankingManager::Instance()->GetPrevSeasonResultInfo(ERankingType::Championship);
    }
};

// The same for the league; afterwards it shows the division in which the player continues.
class PanelPopupRankingWinpointReward : public SeasonResultPopup {
public:
    Ref<SceneObject> m_objPlayerInfos;
    Ref<UIWinpointDivisionInfo> m_CurrDivisionInfo;
    Ref<SceneObject> m_objDivisionInfos;
    Ref<UILabel> m_labelStayInDivision;
    Ref<UIScrollView> m_ScrollViewDivison;
    Ref<CustomUIWrapContent> m_wrapDivision;
    FIELDS_DERIVED(PanelPopupRankingWinpointReward, SeasonResultPopup, m_objPlayerInfos, m_CurrDivisionInfo,
                   m_objDivisionInfos, m_labelStayInDivision, m_ScrollViewDivison, m_wrapDivision)

    void OnIn(bool isFirstCall) override;
    void OnBackButton() override;

protected:
    RankingManager::PrevSeason result() const override {
        return RankingManager::Instance()->GetPrevSeasonResultInfo(ERankingType::WinPoint);
    }

private:
    void SetUIData(bool isDivision);
    void SetDivisionInfo();
    Routine moveToDivision(int32_t from, int32_t to);
    UISlotWinpointDivision* rowOf(int32_t divisionID) const;

    bool m_isDivision = false;
};

}  // namespace archery
