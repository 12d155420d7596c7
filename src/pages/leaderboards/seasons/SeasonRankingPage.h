#pragma once

// Base class of the pages for rankings with seasons: lists the players with the rewards for their ranks, or says why
// there is no list.

#include "pages/frame/SubPage.h"
#include "pages/leaderboards/PlayerList.h"
#include "pages/leaderboards/UISlotRankPlayerInfo.h"

namespace archery {

class SeasonRankingPage : public SubPage {
public:
    Ref<SceneObject> m_objEntryClosed, m_objNextSeasonStart;
    Ref<UILabel> m_labelNextSeasonStartTime;
    Ref<SceneObject> m_objLoading, m_btnRankRewards;
    Ref<UILabel> m_labelNobody;
    Ref<SceneObject> m_objRankPlayers;
    Ref<CustomUIWrapContent> m_wrapRankPlayers;
    Ref<FixedScrollObject> m_objMy;
    Ref<UISlotRankPlayerInfo> m_SlotMy;
    FIELDS_DERIVED(SeasonRankingPage, SubPage, m_objEntryClosed, m_objNextSeasonStart, m_labelNextSeasonStartTime,
                   m_objLoading, m_btnRankRewards, m_labelNobody, m_objRankPlayers, m_wrapRankPlayers, m_objMy,
                   m_SlotMy)

    Back OnBack(bool isOnlyPage) override { return isOnlyPage ? Back::Home : Back::Close; }
    void awake() override;
    void OnIn(bool isFirstCall) override;

    // True from `offsetMinutes` before the season's end. From then on, players who are in no league cannot join one.
    static bool isEntryClosed(const CRankingSeasonInfo& season, int32_t offsetMinutes);

protected:
    using League = CRankingRecordSearchResultInfo;
    enum class View { None, Loading, Failed, Players, Join, EntryClosed, NextSeason };

    virtual ERankingType Type() const = 0;
    virtual View viewOf(const CRankingSeasonInfo& season, const League* league) const = 0;
    virtual View viewWithoutSeason() const = 0;
    virtual void ShowHead(const CRankingSeasonInfo& season, const League& league) = 0;
    virtual void ShowSeasonTime(const CRankingSeasonInfo& season) = 0;
    virtual void ShowPlayers(const League& league) = 0;
    virtual void OnClickRewards();
    virtual Ref<SceneObject> JoinNotice() const { return nullptr; }

    const CRankingSeasonInfo* season() const;
    const League* league() const;
    void Refresh();

private:
    View view() const;
    Routine updateTimes();

    View m_view = View::None;
};

}  // namespace archery
