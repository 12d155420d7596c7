#pragma once

// Seasons and leaderboards as last reported. A leaderboard is not asked for again before its interval has
// passed.

#include <map>

#include "core/MonoSingleton.h"
#include "data/tables/RankingTables.h"
#include "engine/base/Signal.h"
#include "net/game/RankingInfos.h"

namespace archery {

class RankingManager : public MonoSingleton<RankingManager> {
public:
    void SetRankingSeasonInfo(const std::shared_ptr<CRankingSeasonInfo>& info);
    const CRankingSeasonInfo* GetRankingSeasonInfo(ERankingType type, int32_t campaignID = 0) const;
    bool IsRunningRankingSeason(ERankingType type, int32_t campaignID = 0) const;
    bool IsDormancyRanking(ERankingType type, int32_t campaignID = 0) const;  // between two seasons
    bool IsChampionshipAnimal(int32_t animalID) const;                        // its kills count in the championship now

    // Championship, win points or an event campaign. False when it was asked for a moment ago.
    bool SendSearchRankingInfo(ERankingType type, int32_t campaignID = 0);
    void OnSearchRankingInfo(const std::shared_ptr<CRankingRecordSearchResultInfo>& info);
    const CRankingRecordSearchResultInfo* GetRankingInfo(ERankingType type, int32_t campaignID = 0) const;
    uint8_t GetMyDivisionID(ERankingType type) const;           // 0 before it is known
    const CRefWinPointDivision* GetMyWinPointDivision() const;  // null before it is known
    const CRankingRecordInfo* GetMyRankingInfo(ERankingType type, int32_t campaignID = 0) const;  // null: unranked

    Signal<> RefreshRankSeasonInfo;
    Signal<ERankingType> RefreshRankInfo;  // its leaderboard has come

    void Clear();

    void OnAwake() override;

private:
    static constexpr float RefreshTime = 30;  // seconds

    using Key = std::pair<ERankingType, int32_t>;  // with the event campaign

    std::map<Key, std::shared_ptr<CRankingSeasonInfo>> m_dicRankingSeasonInfo;
    std::map<Key, std::shared_ptr<CRankingRecordSearchResultInfo>> m_dicRankingInfo;
    std::map<Key, float> m_dicRankingRefreshTime;  // real time from which it may be asked for again
};

}  // namespace archery
