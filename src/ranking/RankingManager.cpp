/*
 * Stores seasons and leaderboards under a pair of ranking type and campaign id, where the id
 * defaults to 0. SendSearchRankingInfo asks for a leaderboard, with a waiting time for each key,
 * and OnSearchRankingInfo stores the answer and raises the signal. The getters only read what is
 * stored and never send a request themselves. Logout empties all the maps, including the waiting
 * times.
 */
#include "ranking/RankingManager.h"

#include <algorithm>

#include "core/TimeHelper.h"
#include "data/account/AccountManager.h"
#include "data/tables/CReferenceManager.h"
#include "net/calls/QORNetworkManager.h"
#include "ui/UIUtility.h"

namespace archery {

void RankingManager::OnAwake() {
    AccountManager::Instance().OnLogout.add(this, [this] { Clear(); });
}

void RankingManager::SetRankingSeasonInfo(const std::shared_ptr<CRankingSeasonInfo>& info) {
    if (!info) return;
    // Replaces an earlier report for the same key. A raw pointer from GetRankingSeasonInfo should
    // not be kept across this, since the old record may be freed.
    m_dicRankingSeasonInfo[{info->RankingType, info->EventQuestCampaignID}] = info;
    RefreshRankSeasonInfo();
}

// Returns a raw pointer that the map's entry keeps alive, or null if the key is missing.
template <class Map, class Key>
static auto* findIn(const Map& map, const Key& key) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : found->second.get();
}

const CRankingSeasonInfo* RankingManager::GetRankingSeasonInfo(ERankingType type, int32_t campaignID) const {
    return findIn(m_dicRankingSeasonInfo, Key(type, campaignID));
}

// The stored state alone is not enough, since it stays at Running until the next report; so the
// current time is checked against the season's start and end as well.
bool RankingManager::IsRunningRankingSeason(ERankingType type, int32_t campaignID) const {
    const CRankingSeasonInfo* season = GetRankingSeasonInfo(type, campaignID);
    return season && season->State == ERankingSeasonState::Running &&
           UIUtility::CheckTimeNow(season->StartTime, season->EndTime) == 0;
}

bool RankingManager::IsDormancyRanking(ERankingType type, int32_t campaignID) const {
    const CRankingSeasonInfo* season = GetRankingSeasonInfo(type, campaignID);
    return season && season->State == ERankingSeasonState::Dormancy;
}

// The target animals are part of the leaderboard, not of the season, so this is false until a
// championship leaderboard has been received.
bool RankingManager::IsChampionshipAnimal(int32_t animalID) const {
    const auto* ranking = GetRankingInfo(ERankingType::Championship);
    return ranking && IsRunningRankingSeason(ERankingType::Championship) &&
           std::ranges::find(ranking->TargetAnimalIDs, animalID) != ranking->TargetAnimalIDs.end();
}

bool RankingManager::SendSearchRankingInfo(ERankingType type, int32_t campaignID) {
    const float now = TimeHelper::realtimeSinceStartup();
    // A new key is inserted with time 0, and isNew lets its first request through. A request at
    // second 12 sets the time to 42: a call at 30 returns false, one at 42 sends again. The wait
    // counts from sending, so it also holds when no answer comes.
    const auto [next, isNew] = m_dicRankingRefreshTime.try_emplace(Key(type, campaignID));
    if (!isNew && now < next->second) return false;
    next->second = now + RefreshTime;
    QORNetworkManager::Instance()->SendSearchRankingRecordReq(type, false, 0, campaignID);
    return true;
}

void RankingManager::OnSearchRankingInfo(const std::shared_ptr<CRankingRecordSearchResultInfo>& info) {
    if (!info) return;
    m_dicRankingInfo[{info->RankingType, info->EventQuestCampaignID}] = info;
    RefreshRankInfo(info->RankingType);
}

const CRankingRecordSearchResultInfo* RankingManager::GetRankingInfo(ERankingType type, int32_t campaignID) const {
    return findIn(m_dicRankingInfo, Key(type, campaignID));
}

// Searches only the records that came with the stored leaderboard, so null can also mean that it
// has not arrived yet.
const CRankingRecordInfo* RankingManager::GetMyRankingInfo(ERankingType type, int32_t campaignID) const {
    if (const auto* ranking = GetRankingInfo(type, campaignID))
        for (const auto& record : ranking->RankingRecordInfos)
            if (record && AccountManager::Instance().IsMyPidCheck(record->PID)) return record.get();
    return nullptr;
}

uint8_t RankingManager::GetMyDivisionID(ERankingType type) const {
    const auto* ranking = GetRankingInfo(type);
    return ranking ? ranking->DivisionID : 0;
}

const CRefWinPointDivision* RankingManager::GetMyWinPointDivision() const {
    const uint8_t division = GetMyDivisionID(ERankingType::WinPoint);
    // Division 0 stands for no leaderboard or no division, so it is not looked up in the table.
    return division > 0 ? CReferenceManager::Instance().FindRefWinPointDivision(division) : nullptr;
}

void RankingManager::Clear() {
    m_dicRankingSeasonInfo.clear();
    m_dicRankingInfo.clear();
    m_dicRankingRefreshTime.clear();
}

}  // namespace archery
