#pragma once

// The player has moved up in a running season: their row passes that of the player whom they have just overtaken.

#include "pages/frame/PanelPopupDisplay.h"
#include "pages/leaderboards/UISlotRankPlayerInfo.h"
#include "pages/leaderboards/seasons/WinpointDivisions.h"
#include "player/ranking/RankingManager.h"

namespace archery {

class RankUpPopup : public PanelPopupDisplay {
public:
    Ref<UILabel> m_labelEndTime;
    Ref<SceneObject> m_btnOk;
    Ref<UISlotRankPlayerInfo> m_SlotMy, m_SlotOther;
    FIELDS_DERIVED(RankUpPopup, PanelPopupDisplay, m_labelEndTime, m_btnOk, m_SlotMy, m_SlotOther)

    bool Take();            // takes the pending rank-up; false: there is none, or its season is over
    void OnMoveComplete();  // called by the intro animation when the rows have changed places

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnBackButton() override;

protected:
    virtual ERankingType Type() const = 0;
    virtual void ShowDivision(int32_t /*divisionID*/, int32_t /*rank*/) {}

private:
    void SetPlayerInfo();
    Routine ActiveOkButton();

    RankingManager::RankRise m_RankupInfo;
    int32_t m_MyRank = 0;
};

class PanelPopupRankingChampionShipRankUp : public RankUpPopup {
public:
    FIELDS_DERIVED(PanelPopupRankingChampionShipRankUp, RankUpPopup)

protected:
    ERankingType Type() const override { return ERankingType::Championship; }
};

class PanelPopupRankingWinpointRankUp : public RankUpPopup {
public:
    Ref<UIWinpointDivisionInfo> m_DivisionInfo;
    Ref<UILabel> m_labelNextDivisionInfo;  // whether the rank leads to promotion or demotion
    FIELDS_DERIVED(PanelPopupRankingWinpointRankUp, RankUpPopup, m_DivisionInfo, m_labelNextDivisionInfo)

protected:
    ERankingType Type() const override { return ERankingType::WinPoint; }
    void ShowDivision(int32_t divisionID, int32_t rank) override;
};

}  // namespace archery
