/*
 * Decides what a ranking button shows from the season, the player's cached record and the score
 * stored in the settings. RefreshSeason handles the overlay and resets the stored score for a new
 * season, RefreshRank sets rank and badge, and SetSeen stores the current score, which puts the
 * badge out until the score rises again.
 */
#include "lobby/LobbyRankButton.h"

#include "core/GameObjectUtility.h"
#include "platform/LocalData.h"
#include "player/ranking/RankingManager.h"

namespace archery {

using GameObjectUtility::SafeSetActive;

LobbyRankButton::LobbyRankButton(ERankingType type, std::string_view storedName)
    : m_type(type),
      m_seasonKey("PlayerPrefs" + std::string(storedName) + "SeasonNum"),
      m_scoreKey("PlayerPrefs" + std::string(storedName) + "Score") {}

// Showing turns on the button alone; the overlay, badge and rank stay as they are until the next
// refresh.
void LobbyRankButton::SetVisible(bool isVisible) {
    SafeSetActive(m_parts.button, isVisible);
    if (isVisible) return;
    SafeSetActive(m_parts.off, false);
    SafeSetActive(m_parts.badge, false);
    SafeSetActive(m_parts.rank, false);
}

// A new season resets the stored score that the player has last seen.
void LobbyRankButton::RefreshSeason() {
    const bool isRunning = RankingManager::Instance()->IsRunningRankingSeason(m_type);
    // Must be read before the next line changes the overlay: a season has begun if it runs while
    // the overlay is still up.
    const bool hasBegun = isRunning && m_parts.off && m_parts.off->activeSelf();
    SafeSetActive(m_parts.off, !isRunning);
    if (!isRunning) {
        SafeSetActive(m_parts.badge, false);
        SafeSetActive(m_parts.rank, false);
        return;
    }
    const int32_t season = RankingManager::Instance()->GetRankingSeasonInfo(m_type)->SeasonNum;
    if (playerSettings().getInt(m_seasonKey) != season) {
        playerSettings().setInt(m_seasonKey, season);
        playerSettings().setInt(m_scoreKey, 0);
        m_score = 0;
    }
    if (hasBegun) RefreshRank();  // the ranking may have arrived before the season's start
}

void LobbyRankButton::RefreshRank() {
    SafeSetActive(m_parts.badge, false);
    SafeSetActive(m_parts.rank, false);
    RankingManager& rankings = *RankingManager::Instance();
    const CRankingRecordInfo* own = rankings.GetMyRankingInfo({m_type});
    m_score = own ? own->Score : 0;
    // A hunt clears the cached rankings, and only a hunt with a result requests them again.
    if (!rankings.GetRankingInfo({m_type})) return rankings.SendSearchRankingInfo({m_type});
    if (!rankings.IsRunningRankingSeason(m_type)) return;
    if (own) showRank(own->Rank);
    const bool waitsForScore = m_type == ERankingType::Championship && m_score == 0;
    // With 120 stored, a score of 150 lights the badge and 120 does not. A championship score of 0
    // needs its own condition, as 0 is never above the stored 0.
    SafeSetActive(m_parts.badge, waitsForScore || m_score > playerSettings().getInt(m_scoreKey));
}

void LobbyRankButton::showRank(int32_t rank) {
    SafeSetActive(m_parts.rank, rank > 0);
    GameObjectUtility::SafeText(m_parts.rank, std::to_string(rank));
}

void LobbyRankButton::SetSeen() {
    // A score of 0 can also mean that no record has been loaded; storing it would make an old
    // score look new.
    if (m_score == 0) return;
    SafeSetActive(m_parts.badge, false);
    playerSettings().setInt(m_scoreKey, m_score);
}

}  // namespace archery
