/*
 * Plays a rank-up in two steps. Take() fetches the pending rank-up, and the popup may be opened
 * only if it returned true. OnIn() then fills two rows with the ranks from before the change, and
 * OnMoveComplete() writes the new ones once the rows have changed places. The derived classes
 * supply the ranking type, and the league's adds its division and a zone notice.
 */
#include "pages/leaderboards/seasons/RankUpPopups.h"

#include "core/AudioManager.h"
#include "core/GameObjectUtility.h"
#include "data/tables/RankingTables.h"
#include "engine/object/ComponentRegistry.h"
#include "net/game/GS2CProtocolData.h"
#include "ui/controls/Motion.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupRankingChampionShipRankUp)
    .operation("OnMoveComplete", &PanelPopupRankingChampionShipRankUp::OnMoveComplete);
REGISTER_COMPONENT(PanelPopupRankingWinpointRankUp)
    .operation("OnMoveComplete", &PanelPopupRankingWinpointRankUp::OnMoveComplete);

using namespace GameObjectUtility;

void RankUpPopup::awake() {
    SafeSetClickEvent(m_btnOk, [this] { OutNow(); });
}

bool RankUpPopup::Take() {
    RankingManager& rankings = *RankingManager::Instance();
    // Without a running season the member becomes null, so a rank-up from an earlier call cannot
    // linger.
    m_RankupInfo = rankings.IsRunningRankingSeason(Type()) ? rankings.GetRankingSeasonRankUpInfo(Type()) : nullptr;
    // SetPlayerInfo() uses OwnIndex() as an index without checking it, so records that lack the
    // player have to be turned away here.
    return m_RankupInfo && OwnIndex(m_RankupInfo->RankingRecordInfos) >= 0;
}

void RankUpPopup::OnIn(bool) {
    if (!m_RankupInfo) return;
    AudioManager::Instance()->PlaySound(CommonDefine::UISoundType::RankUp, false);
    if (const auto* season = RankingManager::Instance()->GetRankingSeasonInfo(Type()))
        startRoutine(UIUtility::CountDown(m_labelEndTime, season->EndTime, "Common_TimeEndsIn"));
    SetPlayerInfo();
    startRoutine(ActiveOkButton());
}

void RankUpPopup::OnBackButton() {
    if (!IsInOrOutAnimationPlaying()) OutNow();
}

// At first, both rows show the ranks from before the change.
void RankUpPopup::SetPlayerInfo() {
    const auto& records = m_RankupInfo->RankingRecordInfos;
    const CRankingRecordInfo& own = *records[static_cast<size_t>(OwnIndex(records))];
    m_MyRank = own.Rank;
    // The overtaken player is now one rank below. If the player rose from 7 to 5, this finds rank
    // 6; the rows first show 7 and 5, and after the move 5 and 6. Without such a record the second
    // row stays hidden.
    const auto other = std::ranges::find(records, own.Rank + 1, &CRankingRecordInfo::Rank);
    SafeSetActive(m_SlotOther, other != records.end());
    if (m_SlotOther && other != records.end()) {
        m_SlotOther->SetRankPlayerInfo(**other);
        m_SlotOther->SetRank(m_MyRank);
    }
    if (m_SlotMy) {
        m_SlotMy->SetRankPlayerInfo(own);
        m_SlotMy->SetRank(m_RankupInfo->PrevRank.value_or(0));
    }
    ShowDivision(m_RankupInfo->DivisionID, m_MyRank);
}

void RankUpPopup::OnMoveComplete() {
    if (m_SlotMy) m_SlotMy->SetRank(m_MyRank);
    if (m_SlotOther) m_SlotOther->SetRank(m_MyRank + 1);
}

Routine RankUpPopup::ActiveOkButton() {
    // Hidden until the animation ends, so that a tap cannot close the popup halfway;
    // OnBackButton() makes the same check.
    SafeSetActive(m_btnOk, false);
    while (IsInOrOutAnimationPlaying()) co_await nextFrame();
    SafeSetActive(m_btnOk, true);
}

// --- the league ---

void PanelPopupRankingWinpointRankUp::ShowDivision(int32_t divisionID, int32_t rank) {
    const CRefWinPointDivision* division = m_DivisionInfo ? m_DivisionInfo->SetDivisionInfo(divisionID) : nullptr;
    // With a promotion range of 10 and a demotion range of 41, ranks 1 to 10 rise, ranks from 41
    // on fall, and 11 to 40 hide the label. A range of 0 turns its zone off, and promotion wins if
    // both apply.
    const bool isRising = division && rank > 0 && rank <= division->PromotionRange;
    const bool isFalling = division && !isRising && division->DemotionRange > 0 && rank >= division->DemotionRange;
    SafeSetActive(m_labelNextDivisionInfo, isRising || isFalling);
    if (!m_labelNextDivisionInfo) return;
    m_labelNextDivisionInfo->color = isRising ? CommonDefine::ColorWin : CommonDefine::ColorLose;
    m_labelNextDivisionInfo->text = LocalizeUtility::Localize(isRising ? "Rank_PromotionZone" : "Rank_RelegationZone");
}

}  // namespace archery
