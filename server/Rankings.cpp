// Seasons and leaderboards. Animals and duels rank everybody who plays here; a league is the player and
// a few rivals that the server makes up, the same ones throughout a season.

#include <algorithm>

#include "server/Rules.h"

namespace archery {

static constexpr int64_t WeekTicks = 7 * 86'400 * TimeSpan::TicksPerSecond;
static constexpr int64_t PassTicks = 28 * 86'400 * TimeSpan::TicksPerSecond;
static constexpr size_t PageSize = 100;

CNotifyQuestPassSeasonInfo questPassSeason(DateTime now) {
    const DateTime start{now.ticks / PassTicks * PassTicks};
    const DateTime end = start + TimeSpan{PassTicks};
    return {static_cast<int32_t>(now.ticks / PassTicks), start, end, EQuestPassSeasonState::Running, end, end, end};
}

CNotifyRankingSeasonInfo rankingSeason(DateTime now, ERankingType type, int32_t campaignID) {
    auto season = std::make_shared<CRankingSeasonInfo>();
    season->SeasonNum = static_cast<int32_t>(now.ticks / WeekTicks);
    season->RankingType = type;
    season->StartTime = {now.ticks / WeekTicks * WeekTicks};
    season->EndTime = season->StartTime + TimeSpan{WeekTicks};
    season->State = ERankingSeasonState::Running;
    season->NextSeasonStartTime = season->EndTime;
    season->EventQuestCampaignID = campaignID;
    return {season};
}

static std::shared_ptr<CPlayerRankingProfileInfo> profileOf(const Account& account) {
    auto profile = std::make_shared<CPlayerRankingProfileInfo>();
    profile->Level = account.State.Level.Level;
    profile->NickName = account.State.NickName.NickName;
    profile->CountryCode = account.CountryCode;
    return profile;
}

static std::shared_ptr<CRankingRecordInfo> recordOf(const Account& account, ERankingType type, int32_t score) {
    auto record = std::make_shared<CRankingRecordInfo>();
    record->PID = account.PID;
    record->RankingType = type;
    record->Score = score;
    record->RankingProfileInfo = profileOf(account);
    return record;
}

static std::shared_ptr<CRankingRecordInfo> bestKill(const Visit& visit, const Account& account, int32_t animalID) {
    const CAnimalInfo* animal = findRecord(account.Owned.Animals.AnimalInfos, &CAnimalInfo::AnimalID, animalID);
    if (!animal || animal->BestScore <= 0) return nullptr;
    auto record = recordOf(account, ERankingType::Animal, animal->BestScore);
    const CBowInfo* bow = findRecord(account.Owned.Bows.BowInfos, &CBowInfo::BowID, animal->BowID);
    const CRefBow* row = visit.tables.FindRefBow(animal->BowID);
    const CBowMasteryInfo* mastery =
        row ? findRecord(account.Owned.Bows.BowMasteryInfos, &CBowMasteryInfo::CountryID, row->CountryID) : nullptr;
    record->BowDetailInfo = std::make_shared<CRankingBowDetailInfo>(CRankingBowDetailInfo{
        animal->BowID, bow ? bow->Level : int16_t{1}, animal->BowRank, mastery ? mastery->Level : int16_t{1}});
    record->AnimalDetailInfo = std::make_shared<CRankingAnimalDetailInfo>(
        CRankingAnimalDetailInfo{animalID, animal->Weight / 100, animal->FurRank, animal->KilledShotType,
                                 animal->KilledDamage, animal->Distance});
    return record;
}

static std::vector<int32_t> championshipAnimals(const Visit& visit) {
    std::vector<int32_t> animals;
    for (const CRefAnimal& animal : visit.tables.GetRefAnimals())
        if (animal.IsDisplay && animal.LureStage <= visit.account.State.Level.MaxUnlockStageID)
            animals.push_back(animal.AnimalID);
    animals.resize(std::min<size_t>(animals.size(), 3));
    return animals;
}

static void addRivals(const Visit& visit, CRankingRecordSearchResultInfo& page) {
    std::minstd_rand random(static_cast<uint32_t>(visit.now.ticks / WeekTicks));
    for (const CRefAIProfileDummy& profile : visit.tables.GetRefAIProfileDummys()) {
        auto rival = std::make_shared<CRankingRecordInfo>();
        rival->PID = profile.ID;  // players begin far above
        rival->RankingType = page.RankingType;
        rival->RankingProfileInfo = std::make_shared<CPlayerRankingProfileInfo>();
        rival->RankingProfileInfo->Level = static_cast<int16_t>(1 + random() % 5);
        rival->RankingProfileInfo->NickName = profile.Name;
        rival->RankingProfileInfo->CountryCode = profile.CountryCode;
        for (const int32_t animal : page.TargetAnimalIDs)
            rival->Score += rival->DicAnimalScore[animal] = static_cast<int32_t>(100 + random() % 300);
        if (page.TargetAnimalIDs.empty()) rival->Score = static_cast<int32_t>(1 + random() % 30);
        page.RankingRecordInfos.push_back(std::move(rival));
    }
}

// The player's own standing in this season.
static std::shared_ptr<CRankingRecordInfo> seasonRecord(const Visit& visit,
                                                        const CRankingRecordSearchResultInfo& page) {
    static const SeasonRecord None;
    const Account& account = visit.account;
    const bool isCurrent = account.Season.Number == visit.now.ticks / WeekTicks;
    const SeasonRecord& season = isCurrent ? account.Season : None;
    auto record = recordOf(account, page.RankingType, season.WinPoint);
    if (page.RankingType == ERankingType::EventQuestCampaign) record->Score = campaignPoints(visit);
    if (page.RankingType != ERankingType::Championship) return record;
    record->Score = 0;
    for (const int32_t animal : page.TargetAnimalIDs) {
        const auto score = season.AnimalScores.find(std::to_string(animal));
        if (score != season.AnimalScores.end()) record->Score += record->DicAnimalScore[animal] = score->second;
    }
    return record;
}

static void rank(std::vector<std::shared_ptr<CRankingRecordInfo>>& records, int64_t ownPid) {
    std::stable_sort(records.begin(), records.end(), [](const auto& a, const auto& b) { return a->Score > b->Score; });
    for (int32_t place = 1; const auto& record : records) record->Rank = place++;
    if (records.size() <= PageSize) return;
    const auto own = std::find_if(records.begin() + PageSize, records.end(),
                                  [&](const auto& record) { return record->PID == ownPid; });
    if (own != records.end()) std::swap(records[PageSize - 1], *own);
    records.resize(PageSize);
}

CSearchRankingRecordAck answer(Visit& visit, const CSearchRankingRecordReq& request) {
    require(request.RankingRecordSearchConditionInfo != nullptr, EErrorCode::INVALID);
    const CRankingRecordSearchConditionInfo& condition = *request.RankingRecordSearchConditionInfo;
    auto page = std::make_shared<CRankingRecordSearchResultInfo>();
    page->PID = visit.account.PID;
    page->RankingType = condition.RankingType;
    page->DivisionID = 1;
    page->LeagueID = 1;
    page->CountryCode = condition.CountryCode;
    page->AnimalID = condition.AnimalID;
    page->EventQuestCampaignID = condition.EventQuestCampaignID;

    auto& records = page->RankingRecordInfos;
    switch (condition.RankingType) {
        case ERankingType::Duel:
            for (const auto& [pid, account] : visit.players.accounts())
                if (condition.CountryCode.empty() || condition.CountryCode == account->CountryCode)
                    records.push_back(recordOf(*account, condition.RankingType, account->State.Duels.Trophy));
            break;
        case ERankingType::Animal:
            for (const auto& [pid, account] : visit.players.accounts())
                if (auto record = bestKill(visit, *account, condition.AnimalID)) records.push_back(std::move(record));
            break;
        case ERankingType::Championship:
            page->TargetAnimalIDs = championshipAnimals(visit);
            [[fallthrough]];
        case ERankingType::WinPoint:
        case ERankingType::EventQuestCampaign:
            addRivals(visit, *page);
            records.push_back(seasonRecord(visit, *page));
            break;
        default:
            break;
    }
    rank(records, visit.account.PID);
    return {EErrorCode::SUCCESS, page};
}

CSearchAnimalTopRankerAck answer(Visit& visit, const CSearchAnimalTopRankerReq& request) {
    CSearchAnimalTopRankerAck ack{EErrorCode::SUCCESS, request.StageID};
    for (const CRefAnimal& animal : visit.tables.GetRefAnimals()) {
        if (animal.LureStage != request.StageID) continue;
        std::shared_ptr<CAnimalTopRankerInfo> best;
        for (const auto& [pid, account] : visit.players.accounts()) {
            const CAnimalInfo* kill =
                findRecord(account->Owned.Animals.AnimalInfos, &CAnimalInfo::AnimalID, animal.AnimalID);
            if (!kill || kill->BestScore <= (best ? best->Score : 0)) continue;
            best = std::make_shared<CAnimalTopRankerInfo>(
                CAnimalTopRankerInfo{pid, profileOf(*account), animal.AnimalID, kill->BestScore});
        }
        if (best) ack.AnimalTopRankerInfos.push_back(std::move(best));
    }
    return ack;
}

}  // namespace archery
