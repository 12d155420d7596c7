/*
 * Shows the result of a past season and removes it from the manager on closing. The league's popup
 * has two stages: the ranking first, then the divisions, where the player's picture moves to its
 * new row. OnBackButton() leads from one stage to the next, and the OK button calls it too. Each
 * step asks result() again, so the result must stay in the manager until OnOut().
 */
#include "pages/leaderboards/seasons/SeasonResultPopups.h"

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "net/game/GS2CProtocolData.h"
#include "ui/panels/LastTap.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupRankingChampionShipReward);
REGISTER_COMPONENT(PanelPopupRankingWinpointReward);

using namespace GameObjectUtility;

void SeasonResultPopup::awake() {
    SafeSetClickEvent(m_btnOk, [this] { OnBackButton(); });
}

void SeasonResultPopup::OnIn(bool) {
    const RankingManager::PrevSeason season = result();
    if (!season) return;
    const auto& records = season->PrevSeasonRankingRecordInfos;
    ShowPlayers<UISlotRankPlayerInfo>({m_wrapRank, m_objMy, m_SlotMy}, records,
                                      [](auto& row, const auto& record) { row.SetRankInfo(record); });
    // The index is negative if the player is not in the list; the check before the access then
    // leaves the reward object hidden.
    const int own = OwnIndex(records);
    SafeSetActive(m_objRewardAcquire, own >= 0 && isRewarded(*records[static_cast<size_t>(own)]));
}

bool SeasonResultPopup::isRewarded(const CPrevSeasonRankingRecordInfo& record) const {
    return record.RewardInfo && record.RewardInfo->ItemType != EItemType::None;
}

void SeasonResultPopup::OnOut() {
    if (const RankingManager::PrevSeason season = result())
        RankingManager::Instance()->RemovePrevSeasonResultInfo(season->RankingType, season->EventQuestCampaignID);
}

// --- the league ---

void PanelPopupRankingWinpointReward::OnIn(bool isFirstCall) {
    // Returns to the first stage, since the popup may have been left in the second one the last
    // time.
    SetUIData(false);
    const RankingManager::PrevSeason season = result();
    if (season && m_CurrDivisionInfo) m_CurrDivisionInfo->SetDivisionInfo(season->DivisionID);
    SeasonResultPopup::OnIn(isFirstCall);
}

void PanelPopupRankingWinpointReward::OnBackButton() {
    // In the second stage the button's active state also tells whether the movement is over: while
    // it is hidden, going back does nothing.
    if (m_isDivision && (!m_btnOk || m_btnOk->activeSelf())) return OutNow();
    if (!m_isDivision) SetUIData(true);
}

void PanelPopupRankingWinpointReward::SetUIData(bool isDivision) {
    m_isDivision = isDivision;
    SafeSetActive(m_objPlayerInfos, !isDivision);
    SafeSetActive(m_objDivisionInfos, isDivision);
    if (isDivision) SetDivisionInfo();
}

void PanelPopupRankingWinpointReward::SetDivisionInfo() {
    const RankingManager::PrevSeason season = result();
    // A missing result or a division of 0 counts as division 1. Higher IDs are higher divisions,
    // so 3 to 2 is a relegation and 0 to 2 a promotion from 1.
    const int32_t from = std::max<int32_t>(season ? season->DivisionID : 0, 1);
    const int32_t to = std::max<int32_t>(season ? season->NewSeasonDivisionID : 0, 1);
    SafeText(m_labelStayInDivision, LocalizeUtility::Localize(from == to  ? "Rank_StayDivision"
                                                              : to < from ? "Rank_Relegated"
                                                                          : "Rank_Promoted"));
    // The button and scrolling are both given back at the end of moveToDivision(). They are locked
    // before the list is shown, because its callback starts that routine.
    SafeSetActive(m_btnOk, false);
    if (m_ScrollViewDivison) m_ScrollViewDivison->setIsScroll(false);
    // The movement starts only once the list has settled, as it needs the rows in their final
    // places.
    ShowDivisions(m_wrapDivision, from, [=, this] { startRoutine(moveToDivision(from, to)); });
}

UISlotWinpointDivision* PanelPopupRankingWinpointReward::rowOf(int32_t divisionID) const {
    // The list reuses its rows, and an inactive one may still carry the ID of an earlier division,
    // so only active rows count. Null means that no row currently shows the division.
    for (int i = 0; i < m_wrapDivision->object().childCount(); ++i) {
        SceneObject* child = m_wrapDivision->object().child(i);
        auto* row = child->getComponent<UISlotWinpointDivision>();
        if (row && child->activeSelf() && row->DivisonID() == divisionID) return row;
    }
    return nullptr;
}

// Moves the player's picture up or down to the row of the new division, where it stays.
Routine PanelPopupRankingWinpointReward::moveToDivision(int32_t from, int32_t to) {
    UISlotWinpointDivision *old = rowOf(from), *next = rowOf(to);
    // If the division is unchanged or a row is not on display, only the movement is skipped; the
    // steps below still free the list and the button.
    if (old && next && from != to) {
        Routine movement = old->MoveTexture(next, 0.5f, 0.5f);
        co_await std::move(movement);
        // Makes the new division the player's own and fills the rows again. UpdateData() then puts
        // the moved picture back in its old row and shows the one in the new row instead.
        FillDivisions(m_wrapDivision, to);
        m_wrapDivision->UpdateItemForRefresh();
    }
    if (m_ScrollViewDivison) m_ScrollViewDivison->setIsScroll(true);
    SafeSetActive(m_btnOk, true);
    LastTap::Instance().Outdate();  // the same button now closes the popup
}

}  // namespace archery
