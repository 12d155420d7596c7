/*
 * Keeps what the server last reported about ranking seasons and leaderboards, and tells the pages
 * when it changes. A search is noted in m_requests when it is sent; its answer arrives as a
 * network event, is tidied and stored under the same RankingSearch key, and RefreshRankInfo
 * follows. Season notices may discard an outdated list and ask for it again, while a routine
 * watches the clock for starts and ends. Results of past seasons and gains in rank wait in maps
 * until they are taken or marked as seen. Leaderboard getters give null, zero or an empty list
 * until an answer is stored.
 */
#include "player/ranking/RankingManager.h"

#include <algorithm>

#include "core/Session.h"
#include "core/TimeHelper.h"
#include "data/tables/CReferenceManager.h"
#include "data/views/DataManager.h"
#include "net/game/GS2CProtocolData.h"
#include "platform/LocalData.h"
#include "player/account/AccountManager.h"
#include "player/server/ServerRequests.h"
#include "ui/controls/UIUtility.h"

namespace archery {

// The two lists requested at login are needed before a ranking page opens: IsChampionshipAnimal
// reads the championship list, and GetMyWinPointDivision reads the win point list.
void RankingManager::OnAwake() {
    Session::OnLogout.add(this, [this] { Clear(); });
    AccountManager::Instance().OnLogin.add(this, "rankings", [this] {
        SendSearchRankingInfo({ERankingType::Championship});
        SendSearchRankingInfo({ERankingType::WinPoint});
    });
    CNetworkManager& network = CNetworkManager::Instance();
    network.NotifyRankingSeasonInfoEvent.add(
        this, [this](const auto& info) { SetRankingSeasonInfo(info->RankingSeasonInfo); });
    network.SearchRankingRecordAckEvent.add(
        this, [this](const auto& ack) { OnSearchRankingInfo(ack->RankingRecordSearchResultInfo); });
    network.SearchAnimalTopRankerAckEvent.add(this, [this](const auto& ack) { OnSearcAnimalTopRankerInfo(*ack); });
    network.NotifyRankingPrevSeasonResultInfoEvent.add(
        this, [this](const auto& info) { OnRankingPrevSeasonResultInfo(info); });
    network.NotifyRankingSeasonRankRiseInfoEvent.add(this,
                                                     [this](const auto& info) { OnRankingSeasonRankRiseInfo(info); });
    startRoutine(watchSeasons());
}

// Clears the campaign of rankings that are not about events, as a server may fill in anything there.
static void clearUnusedCampaign(auto& info) {
    if (info.RankingType != ERankingType::EventQuestCampaign) info.EventQuestCampaignID = 0;
}

// The campaign has to be cleared before the key is built, or a season could be stored under a key
// that the getters' default of 0 does not find.
void RankingManager::SetRankingSeasonInfo(const std::shared_ptr<CRankingSeasonInfo>& info) {
    if (!info) return;
    clearUnusedCampaign(*info);
    // For the first notice of a season, operator[] creates an empty entry, so known is null and
    // neither branch below runs. Later notices compare the replaced season with the new one.
    const auto known = std::exchange(m_dicRankingSeasonInfo[{info->RankingType, info->EventQuestCampaignID}], info);
    const RankingSearch search{info->RankingType, info->EventQuestCampaignID};
    const bool isNew = known && known->SeasonNum != info->SeasonNum;
    if (isNew) m_dicRankingInfo.erase(search);              // the stored list is of the last season
    // A change of state alone keeps the stored list on show until the new one comes. The old
    // request has to be forgotten first, as SendSearchRankingInfo would otherwise drop the new one
    // while the minimum interval is still running.
    if (isNew || (known && known->State != info->State)) {  // the end of a season moves players to other leagues
        m_requests.erase(search);
        SendSearchRankingInfo(search);
    }
    announceSeasons();
}

// The result follows the order of the map's keys, so two results can be compared directly to see
// whether the set of running seasons has changed.
std::vector<RankingManager::SeasonKey> RankingManager::runningSeasons() const {
    std::vector<SeasonKey> running;
    for (const auto& [key, season] : m_dicRankingSeasonInfo)
        if (IsRunningRankingSeason(key.first, key.second)) running.push_back(key);
    return running;
}

// The set is stored before the signal goes out, so watchSeasons does not announce the same change
// again. A server notice gets here even if the set is the same, since other details of the season
// may differ.
void RankingManager::announceSeasons() {
    m_runningSeasons = runningSeasons();
    RefreshRankSeasonInfo();
}

// Announces a season when its start or end is reached. The game only estimates the server's time, so this may be a
// moment after the server's notice.
Routine RankingManager::watchSeasons() {
    // The wait stands in the loop's step, so the first comparison is made before any waiting.
    for (;; co_await realSeconds(0.5f))
        if (runningSeasons() != m_runningSeasons) announceSeasons();
}

// Gives null both for a missing key and for an empty pointer stored under it. The map keeps its
// share of the object, so callers should not hold the raw pointer beyond the next update or Clear.
template <class Map, class Key>
static auto* findIn(const Map& map, const Key& key) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : found->second.get();
}

const CRankingSeasonInfo* RankingManager::GetRankingSeasonInfo(ERankingType type, int32_t campaignID) const {
    return findIn(m_dicRankingSeasonInfo, SeasonKey(type, campaignID));
}

// Both the reported state and the clock must agree. The clock lets a season stop counting as
// running at its EndTime even if the server's notice has yet to arrive.
bool RankingManager::IsRunningRankingSeason(ERankingType type, int32_t campaignID) const {
    const CRankingSeasonInfo* season = GetRankingSeasonInfo(type, campaignID);
    return season && season->State == ERankingSeasonState::Running &&
           UIUtility::CheckTimeNow(season->StartTime, season->EndTime) == 0;
}

bool RankingManager::IsDormancyRanking(ERankingType type, int32_t campaignID) const {
    const CRankingSeasonInfo* season = GetRankingSeasonInfo(type, campaignID);
    return season && season->State == ERankingSeasonState::Dormancy;
}

// The animals come with the leaderboard, not with the season, so this is false until the
// championship list has been received, even if the season is running.
bool RankingManager::IsChampionshipAnimal(int32_t animalID) const {
    const auto* ranking = GetRankingInfo({ERankingType::Championship});
    return ranking && IsRunningRankingSeason(ERankingType::Championship) &&
           std::ranges::find(ranking->TargetAnimalIDs, animalID) != ranking->TargetAnimalIDs.end();
}

// --- leaderboards ---

static float refreshTime(ERankingType type) {
    constexpr float Default = 30;  // seconds
    const std::string_view key = type == ERankingType::WinPoint       ? "WinPointRanking_ListUpdateMinIntervalMS"
                                 : type == ERankingType::Championship ? "Championship_ListUpdateMinIntervalMS"
                                 : type == ERankingType::Animal       ? "AnimalRanking_ListUpdateMinIntervalMS"
                                 : type == ERankingType::Duel         ? "DuelRanking_ListUpdateMinIntervalMS"
                                                                      : "";
    // The setting is in milliseconds: 45000 gives 45 seconds. Zero or a negative value falls back
    // to the default.
    const auto configured = DataManager::Instance().GetRankingConfig<int32_t>(key);
    return configured > 0 ? static_cast<float>(configured) / 1000 : Default;
}

void RankingManager::SendSearchRankingInfo(const RankingSearch& search) {
    const std::string& country = AccountManager::Instance().CountryCode();
    if (search.IsLocal && country.empty()) return;  // without a country, the answer would be the worldwide list
    const float now = TimeHelper::realtimeSinceStartup();
    // try_emplace leaves an existing request alone, so its time can be checked. With an interval
    // of 30 seconds, a request sent at 100 blocks repeats until 130, whether or not it has been
    // answered; one at 130 goes out again.
    const auto [request, isNew] = m_requests.try_emplace(search);
    if (!isNew && now < request->second.repeatableFrom) return;
    // Assigning a fresh Request also sets the outcome back to Awaited, so IsSearching is true from
    // here on, and an earlier failure is forgotten.
    request->second = {now + refreshTime(search.Type)};
    if (search.StageID > 0) return ServerRequests::SendSearchAnimalTopRankerReq(search.StageID);
    // The ID of a search has two meanings, and the request has a separate place for each. The one
    // that does not apply is sent as 0.
    const bool isAnimal = search.Type == ERankingType::Animal;
    ServerRequests::SendSearchRankingRecordReq(search.Type, search.IsLocal ? country : "", isAnimal ? search.ID : 0,
                                               isAnimal ? 0 : search.ID);
}

// A search that was never sent counts as answered, so a page neither waits for it nor reports a
// failure.
RankingManager::Outcome RankingManager::outcomeOf(const RankingSearch& search) const {
    const auto request = m_requests.find(search);
    return request == m_requests.end() ? Outcome::Answered : request->second.outcome;
}

bool RankingManager::IsSearching(const RankingSearch& search) const {
    return outcomeOf(search) == Outcome::Awaited;
}

bool RankingManager::HasFailed(const RankingSearch& search) const {
    return outcomeOf(search) == Outcome::Failed;
}

// Uses find instead of operator[], as the request may have been forgotten by a season change or a
// clearing before its answer came. The time for repeating stays as it was. The signal goes out in
// either case, because new data has been stored.
void RankingManager::markAnswered(const RankingSearch& search) {
    if (const auto request = m_requests.find(search); request != m_requests.end())
        request->second.outcome = Outcome::Answered;
    RefreshRankInfo(search.Type);
}

// The server's refusal does not say which request it means, so all open ones count as failed.
void RankingManager::markFailed() {
    // A time of 0 lifts the minimum interval, so the player can retry at once. Requests that were
    // already answered keep their outcome and their interval.
    for (auto& [search, request] : m_requests)
        if (request.outcome == Outcome::Awaited) request = {0, Outcome::Failed};
    RefreshRankInfo(ERankingType::None);
}

// The sort order: players without a rank come last, by name.
static auto sortKey(const std::shared_ptr<CRankingRecordInfo>& record) {
    const bool isRanked = record->Rank != 0;
    const auto* profile = record->RankingProfileInfo.get();
    // Ranks 2, 0, 1 are sorted as 1, 2, 0. Among the unranked, those with a profile come first, by
    // nickname, then those without; the PID settles ties. Ranked players with the same rank have
    // equal keys, so the stable sort leaves them in the server's order.
    return std::tuple(!isRanked, record->Rank, !isRanked && !profile,
                      isRanked || !profile ? std::string() : profile->NickName, isRanked ? 0 : record->PID);
}

// Empty entries must go before sorting, because sortKey dereferences each record. OwnIndex later
// searches this same sorted list, so its index is the place on the page.
void RankingManager::OnSearchRankingInfo(const std::shared_ptr<CRankingRecordSearchResultInfo>& info) {
    if (!info) return markFailed();
    auto& records = info->RankingRecordInfos;
    std::erase(records, nullptr);
    std::ranges::stable_sort(records, {}, sortKey);
    clearUnusedCampaign(*info);
    const ERankingType type = info->RankingType;
    // Rebuilds the key that the request was stored under, as the answer does not carry it. A
    // country code marks a list as local for duels only; for other types it is ignored.
    const int32_t id = type == ERankingType::Animal ? info->AnimalID : info->EventQuestCampaignID;
    const RankingSearch search{type, id, type == ERankingType::Duel && !info->CountryCode.empty()};
    m_dicRankingInfo[search] = info;
    markAnswered(search);
}

void RankingManager::OnSearcAnimalTopRankerInfo(const CSearchAnimalTopRankerAck& ack) {
    if (ack.ErrorCode != EErrorCode::SUCCESS) return markFailed();
    // The list is copied into the map first, and rankers refers to that copy, so removing empty
    // entries leaves the packet as it was.
    auto& rankers = m_dicAnimalTopRankerInfo[ack.StageID] = ack.AnimalTopRankerInfos;
    std::erase(rankers, nullptr);
    // IsSearching for a stage ends only if the page asked with exactly this key: type Animal, the
    // stage, and the other fields at their defaults.
    markAnswered({.Type = ERankingType::Animal, .StageID = ack.StageID});
}

const CRankingRecordSearchResultInfo* RankingManager::GetRankingInfo(const RankingSearch& search) const {
    return findIn(m_dicRankingInfo, search);
}

// A place of -1 stands for both cases, no list yet and a list without the player, so one check
// covers them.
const CRankingRecordInfo* RankingManager::GetMyRankingInfo(const RankingSearch& search) const {
    const auto* ranking = GetRankingInfo(search);
    const int place = ranking ? OwnIndex(ranking->RankingRecordInfos) : -1;
    return place < 0 ? nullptr : ranking->RankingRecordInfos[static_cast<size_t>(place)].get();
}

uint8_t RankingManager::GetMyDivisionID(ERankingType type) const {
    const auto* ranking = GetRankingInfo({type});
    return ranking ? ranking->DivisionID : 0;
}

// Division 0 means that no list has come or that it names no division, so the table is not
// consulted for it.
const CRefWinPointDivision* RankingManager::GetMyWinPointDivision() const {
    const uint8_t division = GetMyDivisionID(ERankingType::WinPoint);
    return division > 0 ? CReferenceManager::Instance().FindRefWinPointDivision(division) : nullptr;
}

// The empty list is static because a reference is returned; it has to outlive the call.
const std::vector<std::shared_ptr<CAnimalTopRankerInfo>>& RankingManager::GetAnimalTopRankInfos(int32_t stageID) const {
    static const std::vector<std::shared_ptr<CAnimalTopRankerInfo>> None;
    const auto found = m_dicAnimalTopRankerInfo.find(stageID);
    return found == m_dicAnimalTopRankerInfo.end() ? None : found->second;
}

// --- seasons that are over ---

// The server reports a result again at each login, as the game may have been closed before the player saw it. So the
// settings remember which results the player has seen.
static std::string seenKey(ERankingType type, int32_t campaignID) {
    // There is one setting for each ranking type and campaign, so marking a newer result as seen
    // replaces the note about the older one.
    return "SeenSeasonResult_" + enumName(type) + "_" + std::to_string(campaignID);
}
static std::string hashOf(const CNotifyRankingPrevSeasonResultInfo& result) {
    const Bytes record = CBinaryConverter::Serialize(result);
    return std::to_string(std::hash<std::string_view>()({reinterpret_cast<const char*>(record.data()), record.size()}));
}

void RankingManager::OnRankingPrevSeasonResultInfo(const PrevSeason& info) {
    if (!info) return;
    clearUnusedCampaign(*info);
    auto& records = info->PrevSeasonRankingRecordInfos;
    std::erase(records, nullptr);
    if (records.empty()) return;
    // Final ranks of 3, 0 and 1 become 1, 3 and 0. Players with equal ranks stay in the order the
    // server sent.
    std::ranges::stable_sort(records, {}, [](const auto& record) {
        return std::pair(record->Rank <= 0, record->Rank);  // players without a rank come last
    });
    // The hash is taken after the tidying and sorting above, which is the state
    // RemovePrevSeasonResultInfo hashes later. Moving this line up would compare hashes of
    // different contents.
    if (playerSettings().getText(seenKey(info->RankingType, info->EventQuestCampaignID)) == hashOf(*info)) return;
    m_dicPrevSeasonResultInfo[{info->RankingType, info->EventQuestCampaignID}] = info;
}

RankingManager::PrevSeason RankingManager::GetPrevSeasonResultInfo(ERankingType type, int32_t campaignID) const {
    const auto found = m_dicPrevSeasonResultInfo.find({type, campaignID});
    return found == m_dicPrevSeasonResultInfo.end() ? nullptr : found->second;
}

std::vector<RankingManager::PrevSeason> RankingManager::GetPrevRankingInfo(ERankingType type) const {
    std::vector<PrevSeason> results;
    for (const auto& [season, result] : m_dicPrevSeasonResultInfo)
        if (season.first == type) results.push_back(result);
    return results;
}

// extract takes the result out and hands it over in one step. If none is waiting, the settings
// stay untouched.
void RankingManager::RemovePrevSeasonResultInfo(ERankingType type, int32_t campaignID) {
    const auto seen = m_dicPrevSeasonResultInfo.extract({type, campaignID});
    if (seen) playerSettings().setText(seenKey(type, campaignID), hashOf(*seen.mapped()));
}

// --- ranks gained ---

// Several rises in rank are shown as one, from the first rank to the last.
void RankingManager::OnRankingSeasonRankRiseInfo(const RankRise& info) {
    if (!info) return;
    RankRise& waiting = m_dicRankingSeasonRankUpInfo[info->RankingType];
    // If a rise from rank 50 is still waiting and one from 40 to 30 comes in, the new one takes
    // over 50 as its PrevRank and is shown as 50 to 30. The notice itself is changed, not a copy.
    if (waiting) info->PrevRank = waiting->PrevRank;
    std::erase(info->RankingRecordInfos, nullptr);
    waiting = info;
}

// Taking the rise out also makes IsRankingSeasonRankUpInfo false and starts the merging afresh
// with the next notice.
RankingManager::RankRise RankingManager::GetRankingSeasonRankUpInfo(ERankingType type) {
    const auto rise = m_dicRankingSeasonRankUpInfo.extract(type);
    return rise ? rise.mapped() : nullptr;
}

// --- forgetting ---

void RankingManager::ClearRankinInfo() {
    // Forgetting the requests along with the lists matters: otherwise a page could find no list
    // and still be kept from asking for it until the interval ends.
    m_requests.clear();
    m_dicRankingInfo.clear();
    m_dicAnimalTopRankerInfo.clear();
    m_dicPrevSeasonResultInfo.clear();
    m_dicRankingSeasonRankUpInfo.clear();
}

// m_runningSeasons is left alone, so if a season was running, watchSeasons sees the difference at
// its next check and announces the change.
void RankingManager::Clear() {
    m_dicRankingSeasonInfo.clear();
    ClearRankinInfo();
}

}  // namespace archery
