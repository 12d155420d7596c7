#pragma once

// Ranking seasons, leaderboards and the player's ranks in them, as last reported by the server. A page that opens asks
// for the newest leaderboard and is told when it has come:
//
//     rankings.RefreshRankInfo.add(this, [this](ERankingType) { Refresh(); });
//     rankings.SendSearchRankingInfo({ERankingType::Championship});
//     Refresh();   // IsSearching until the answer comes

#include <map>

#include "core/MonoSingleton.h"
#include "engine/base/Signal.h"
#include "net/game/RankingInfos.h"
#include "player/account/AccountManager.h"

namespace archery {

struct CRefWinPointDivision;

inline namespace GS2CProtocolData {
struct CSearchAnimalTopRankerAck;
struct CNotifyRankingPrevSeasonResultInfo;
struct CNotifyRankingSeasonRankRiseInfo;
}  // namespace GS2CProtocolData

// Identifies a leaderboard.
struct RankingSearch {
    ERankingType Type = ERankingType::None;
    int32_t ID = 0;        // of the event campaign or the animal
    bool IsLocal = false;  // duels in the player's own country only
    int32_t StageID = 0;   // if set: the best player for each animal of this stage

    auto operator<=>(const RankingSearch&) const = default;
};

class RankingManager : public MonoSingleton<RankingManager> {
public:
    // --- seasons ---
    void SetRankingSeasonInfo(const std::shared_ptr<CRankingSeasonInfo>& info);
    const CRankingSeasonInfo* GetRankingSeasonInfo(ERankingType type, int32_t campaignID = 0) const;
    bool IsRunningRankingSeason(ERankingType type, int32_t campaignID = 0) const;
    bool IsDormancyRanking(ERankingType type, int32_t campaignID = 0) const;  // between two seasons
    bool IsChampionshipAnimal(int32_t animalID) const;                        // its kills count in the championship now

    // --- leaderboards ---
    void SendSearchRankingInfo(const RankingSearch& search);  // does nothing if it was asked for a moment ago
    bool IsSearching(const RankingSearch& search) const;      // the answer is on its way
    bool HasFailed(const RankingSearch& search) const;        // a new request may be sent at once
    void OnSearchRankingInfo(const std::shared_ptr<CRankingRecordSearchResultInfo>& info);
    void OnSearcAnimalTopRankerInfo(const CSearchAnimalTopRankerAck& ack);

    using Records = std::vector<std::shared_ptr<CRankingRecordInfo>>;
    const CRankingRecordSearchResultInfo* GetRankingInfo(const RankingSearch& search) const;
    const CRankingRecordInfo* GetMyRankingInfo(const RankingSearch& search) const;  // null if the player is not on it
    uint8_t GetMyDivisionID(ERankingType type) const;                               // 0 before it is known
    const CRefWinPointDivision* GetMyWinPointDivision() const;                      // null before it is known
    const std::vector<std::shared_ptr<CAnimalTopRankerInfo>>& GetAnimalTopRankInfos(int32_t stageID) const;

    // --- seasons that are over: the players' final ranks ---
    using PrevSeason = std::shared_ptr<CNotifyRankingPrevSeasonResultInfo>;
    void OnRankingPrevSeasonResultInfo(const PrevSeason& info);
    PrevSeason GetPrevSeasonResultInfo(ERankingType type, int32_t campaignID = 0) const;
    std::vector<PrevSeason> GetPrevRankingInfo(ERankingType type) const;
    void RemovePrevSeasonResultInfo(ERankingType type, int32_t campaignID = 0);  // the player has seen it

    // --- ranks gained since the player last looked ---
    using RankRise = std::shared_ptr<CNotifyRankingSeasonRankRiseInfo>;
    void OnRankingSeasonRankRiseInfo(const RankRise& info);
    bool IsRankingSeasonRankUpInfo(ERankingType type) const { return m_dicRankingSeasonRankUpInfo.contains(type); }
    RankRise GetRankingSeasonRankUpInfo(ERankingType type);  // returns it only once

    Signal<> RefreshRankSeasonInfo;
    Signal<ERankingType> RefreshRankInfo;  // a leaderboard of this kind has come

    void ClearRankinInfo();  // all but the seasons
    void Clear();

    void OnAwake() override;

private:
    using SeasonKey = std::pair<ERankingType, int32_t>;  // ranking type and event campaign
    std::vector<SeasonKey> runningSeasons() const;
    void announceSeasons();
    Routine watchSeasons();

    enum class Outcome { Awaited, Answered, Failed };
    struct Request {
        float repeatableFrom = 0;  // real time from which the same request may be sent again
        Outcome outcome = Outcome::Awaited;
    };
    Outcome outcomeOf(const RankingSearch& search) const;
    void markAnswered(const RankingSearch& search);
    void markFailed();

    std::map<SeasonKey, std::shared_ptr<CRankingSeasonInfo>> m_dicRankingSeasonInfo;
    std::vector<SeasonKey> m_runningSeasons;  // as last announced
    std::map<RankingSearch, Request> m_requests;
    std::map<RankingSearch, std::shared_ptr<CRankingRecordSearchResultInfo>> m_dicRankingInfo;
    std::map<int32_t, std::vector<std::shared_ptr<CAnimalTopRankerInfo>>> m_dicAnimalTopRankerInfo;  // by stage
    std::map<SeasonKey, PrevSeason> m_dicPrevSeasonResultInfo;
    std::map<ERankingType, RankRise> m_dicRankingSeasonRankUpInfo;
};

// The player's index in a list of records; -1 if they are not in it.
int OwnIndex(const auto& records) {
    for (size_t i = 0; i < records.size(); ++i)
        if (records[i] && AccountManager::Instance().IsMyPidCheck(records[i]->PID)) return static_cast<int>(i);
    return -1;
}

}  // namespace archery
