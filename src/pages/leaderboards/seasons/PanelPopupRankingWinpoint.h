#pragma once

// The league's page. Players of the same division are ranked by the duels that they have won this season.

#include "pages/leaderboards/seasons/SeasonRankingPage.h"
#include "pages/leaderboards/seasons/WinpointDivisions.h"

namespace archery {

// The header of the league's page.
class UIRankingWinpointDivisionInfo : public UIWinpointDivisionInfo {
public:
    Ref<UILabel> m_labelTime;  // until the season ends
    Ref<SceneObject> m_btnViewAllDivision;
    FIELDS_DERIVED(UIRankingWinpointDivisionInfo, UIWinpointDivisionInfo, m_labelTime, m_btnViewAllDivision)

    void awake() override;
};

// A row of the league's list: a player, or the line that marks the promotion or demotion zone.
class UISlotRankingWinpoint : public MonoBehaviourObject {
public:
    Ref<UISlotRankPlayerInfo> m_objPlayerInfo;
    Ref<SceneObject> m_objPromotionZone, m_objDemotionZone;
    FIELDS(UISlotRankingWinpoint, m_objPlayerInfo, m_objPromotionZone, m_objDemotionZone)

    struct Row {
        enum class Kind { Player, Promotion, Demotion };
        Kind kind = Kind::Player;
        int64_t PID = 0;
        std::shared_ptr<CRankingRecordInfo> record;
    };
    // Returns the rows of the list. The first `promotionRange` players will be promoted, those from rank
    // `demotionRange` on will be demoted; 0: nobody will.
    static std::vector<std::shared_ptr<Row>> RowsOf(const std::vector<std::shared_ptr<CRankingRecordInfo>>& records,
                                                    int32_t promotionRange, int32_t demotionRange);

    void UpdateData(const Row& row, int32_t divisionID);
};

class PanelPopupRankingWinpoint : public SeasonRankingPage {
public:
    Ref<UIRankingWinpointDivisionInfo> m_DivisionInfo;
    Ref<SceneObject> m_objJoinRankingNoti;
    FIELDS_DERIVED(PanelPopupRankingWinpoint, SeasonRankingPage, m_DivisionInfo, m_objJoinRankingNoti)

    static void PlayPopupRankingWinpoint();

    PopupTopInfoState State() const override { return PopupTopInfoState::RankingWinpoint; }

protected:
    ERankingType Type() const override { return ERankingType::WinPoint; }
    View viewOf(const CRankingSeasonInfo& season, const League* league) const override;
    View viewWithoutSeason() const override { return View::Join; }
    void ShowHead(const CRankingSeasonInfo& season, const League& league) override;
    void ShowSeasonTime(const CRankingSeasonInfo& season) override;
    void ShowPlayers(const League& league) override;
    Ref<SceneObject> JoinNotice() const override { return m_objJoinRankingNoti; }
};

}  // namespace archery
