/*
 * Reduces the state of the ranking manager to one View and shows the objects that belong to it.
 * Events and language changes call Refresh(), while updateTimes() polls for changes that come
 * merely with time. Season and league are looked up again at each use; only the chosen view is
 * stored. Derived pages supply the ranking type, the final choice of view and the drawing of head,
 * time and players.
 */
#include "pages/leaderboards/seasons/SeasonRankingPage.h"

#include "core/GameObjectUtility.h"
#include "net/game/CNetworkManager.h"
#include "pages/leaderboards/PanelPopupRankingRewardInfo.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

using namespace GameObjectUtility;

void SeasonRankingPage::awake() {
    SafeSetClickEvent(m_btnRankRewards, [this] { OnClickRewards(); });
}

void SeasonRankingPage::OnClickRewards() {
    PanelPopupRankingRewardInfo::PlayPopupRankingRewardInfo(Type());
}

void SeasonRankingPage::OnIn(bool) {
    RankingManager::Instance()->RefreshRankInfo.add(whileOpen(), [this](ERankingType type) {
        if (type == Type() || type == ERankingType::None) Refresh();
    });
    RankingManager::Instance()->RefreshRankSeasonInfo.add(whileOpen(), [this] { Refresh(); });
    // Sent after the handlers are added, so that the answer finds them in place.
    RankingManager::Instance()->SendSearchRankingInfo({Type()});
    LocalizeUtility::ObserveLocalizeEvent(whileOpen(), "texts", [this] { Refresh(); });
    startRoutine(updateTimes());
}

const CRankingSeasonInfo* SeasonRankingPage::season() const {
    return RankingManager::Instance()->GetRankingSeasonInfo(Type());
}

const SeasonRankingPage::League* SeasonRankingPage::league() const {
    return RankingManager::Instance()->GetRankingInfo({Type()});
}

bool SeasonRankingPage::isEntryClosed(const CRankingSeasonInfo& season, int32_t offsetMinutes) {
    // With an end at 12:00 and an offset of 30, entry is closed from 11:30 on, that moment
    // included.
    return season.EndTime - TimeSpan::seconds(60.0 * offsetMinutes) <= CNetworkManager::Instance().ServerTime();
}

// The order matters: viewOf() gets a reference to the season, so a missing season must be handled
// first.
SeasonRankingPage::View SeasonRankingPage::view() const {
    if (!season()) return viewWithoutSeason();
    if (RankingManager::Instance()->IsDormancyRanking(Type())) return View::NextSeason;
    // An older list is not shown meanwhile: the newer one would take its place while the player scrolls.
    if (RankingManager::Instance()->IsSearching({Type()})) return View::Loading;
    // A failed search counts only if there is no list at all; otherwise the earlier list stays in
    // use. viewOf() can still receive a null league.
    if (!league() && RankingManager::Instance()->HasFailed({Type()})) return View::Failed;
    return viewOf(*season(), league());
}

void SeasonRankingPage::Refresh() {
    m_view = view();
    // The head needs both objects but not the Players view, so it is also drawn while a newer list
    // is loading.
    const bool isKnown = season() && league();
    SafeSetActive(m_objLoading, m_view == View::Loading);
    ShowNobody(m_labelNobody, {Type()}, m_view == View::Failed);
    SafeSetActive(m_objRankPlayers, m_view == View::Players);
    SafeSetActive(m_objEntryClosed, m_view == View::EntryClosed);
    SafeSetActive(m_objNextSeasonStart, m_view == View::NextSeason);
    SafeSetActive(JoinNotice(), m_view == View::Join);
    SafeSetActive(m_btnRankRewards, isKnown);
    if (isKnown) ShowHead(*season(), *league());
    // Dereferences the league unchecked: viewOf() may return Players only if it was given one.
    if (m_view == View::Players) ShowPlayers(*league());
}

// Keeps the times up to date, and the whole page, since a season may end while it is open.
Routine SeasonRankingPage::updateTimes() {
    // The wait is the loop's step expression, so `continue` passes through it too and a missing
    // season does not make the loop spin.
    for (;; co_await realSeconds(0.5f)) {
        // Refreshes only when the view differs, which avoids filling the list again every half
        // second.
        if (view() != m_view) Refresh();
        const CRankingSeasonInfo* info = season();
        if (!info) continue;
        ShowSeasonTime(*info);
        SafeSetActive(m_labelNextSeasonStartTime, info->NextSeasonStartTime.has_value());
        if (info->NextSeasonStartTime)
            SafeText(m_labelNextSeasonStartTime,
                     UIUtility::GetTimeString(UIUtility::TimeUntil(*info->NextSeasonStartTime)));
    }
}

}  // namespace archery
