/*
 * Shows the win-point league: the player's division, the time left and the members, with lines
 * between them for the promotion and demotion zones. The base class picks a view through viewOf()
 * and calls the Show functions to fill it. ShowPlayers() first turns the records into rows, some
 * of which are lines rather than players, so a position in the list isn't a position in the
 * records. The player's own row is therefore filled separately from the records.
 */
#include "pages/leaderboards/seasons/PanelPopupRankingWinpoint.h"

#include "core/GameObjectUtility.h"
#include "data/tables/CReferenceManager.h"
#include "data/tables/RankingTables.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/leaderboards/seasons/PanelPopupRankingWinpointDivision.h"
#include "ui/controls/UIUtility.h"
#include "ui/panels/PrefabManager.h"

namespace archery {

REGISTER_COMPONENT(UIRankingWinpointDivisionInfo);
REGISTER_COMPONENT(UISlotRankingWinpoint);
REGISTER_COMPONENT(PanelPopupRankingWinpoint);

using namespace GameObjectUtility;

void UIRankingWinpointDivisionInfo::awake() {
    SafeSetClickEvent(m_btnViewAllDivision, [] {
        if (auto* page = PrefabManager::panel<PanelPopupRankingWinpointDivision>()) page->Open();
    });
}

// --- the rows ---

std::vector<std::shared_ptr<UISlotRankingWinpoint::Row>> UISlotRankingWinpoint::RowsOf(
    const std::vector<std::shared_ptr<CRankingRecordInfo>>& records, int32_t promotionRange, int32_t demotionRange) {
    // Places count from 1 in the order of the records. With five records, a promotion range of 2
    // and a demotion range of 4, the rows are players 1 and 2, the promotion line, player 3, the
    // demotion line, players 4 and 5. A range of 0, or one beyond the last place, gives no line.
    std::vector<std::shared_ptr<Row>> rows;
    const auto line = [&](Row::Kind kind) { rows.push_back(std::make_shared<Row>(Row{kind})); };
    for (int32_t place = 1; const auto& record : records) {
        // The demotion range is the first place in its zone, so its line goes above that player.
        // The promotion range is the last place in its zone, so that line goes below.
        if (place == demotionRange) line(Row::Kind::Demotion);
        rows.push_back(std::make_shared<Row>(Row{Row::Kind::Player, record->PID, record}));
        if (place == promotionRange) line(Row::Kind::Promotion);
        ++place;
    }
    return rows;
}

void UISlotRankingWinpoint::UpdateData(const Row& row, int32_t divisionID) {
    // All three parts are set each time, so exactly the one for this kind of row is visible,
    // whatever the slot showed before.
    SafeSetActive(m_objPlayerInfo, row.kind == Row::Kind::Player);
    SafeSetActive(m_objPromotionZone, row.kind == Row::Kind::Promotion);
    SafeSetActive(m_objDemotionZone, row.kind == Row::Kind::Demotion);
    if (row.record && m_objPlayerInfo) m_objPlayerInfo->SetRankWinpointInfo(divisionID, *row.record);
}

// --- the page ---

void PanelPopupRankingWinpoint::PlayPopupRankingWinpoint() {
    if (auto* page = PrefabManager::panel<PanelPopupRankingWinpoint>()) page->Open();
}

// Null both without a league and for a division missing from the tables. Callers then use 0 for
// its values.
static const CRefWinPointDivision* divisionOf(const CRankingRecordSearchResultInfo* league) {
    return league ? CReferenceManager::Instance().FindRefWinPointDivision(league->DivisionID) : nullptr;
}

// A player who is in no league joins one with their first win.
SeasonRankingPage::View PanelPopupRankingWinpoint::viewOf(const CRankingSeasonInfo& season,
                                                          const League* league) const {
    // Members see the list even after the entry has closed. The others are offered to join while
    // it is open, also when a league was received that doesn't contain them.
    if (league && OwnIndex(league->RankingRecordInfos) >= 0) return View::Players;
    const CRefWinPointDivision* division = divisionOf(league);
    return isEntryClosed(season, division ? division->EndLeagueCreationOffsetMinute : 0) ? View::EntryClosed
                                                                                         : View::Join;
}

void PanelPopupRankingWinpoint::ShowHead(const CRankingSeasonInfo&, const League& league) {
    if (m_DivisionInfo) m_DivisionInfo->SetDivisionInfo(league.DivisionID);
}

void PanelPopupRankingWinpoint::ShowSeasonTime(const CRankingSeasonInfo& season) {
    if (m_DivisionInfo)
        SafeText(m_DivisionInfo->m_labelTime, UIUtility::GetTimeString(UIUtility::TimeUntil(season.EndTime)));
}

void PanelPopupRankingWinpoint::ShowPlayers(const League& league) {
    const CRefWinPointDivision* division = divisionOf(&league);
    const auto rows = UISlotRankingWinpoint::RowsOf(league.RankingRecordInfos, division ? division->PromotionRange : 0,
                                                    division ? division->DemotionRange : 0);
    // The own slot is passed as null because it is a plain player row, not the type used in this
    // list. It is filled below.
    archery::ShowPlayers<UISlotRankingWinpoint>(
        {m_wrapRankPlayers, m_objMy, nullptr}, rows,
        [id = league.DivisionID](auto& slot, const auto& row) { slot.UpdateData(row, id); });
    // This index belongs to the records, not to rows: with the lines of the example in RowsOf(),
    // the player in place 4 is record 3 but row 5.
    const int own = OwnIndex(league.RankingRecordInfos);
    if (own >= 0 && m_SlotMy)
        m_SlotMy->SetRankWinpointInfo(league.DivisionID, *league.RankingRecordInfos[static_cast<size_t>(own)]);
}

}  // namespace archery
