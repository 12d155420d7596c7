// Leaderboards. Those for animals and duels rank all players of this server, the others the player's league.

#include <algorithm>

#include "data/tables/AnimalTables.h"
#include "data/tables/BowTables.h"
#include "server/Leagues.h"
#include "server/Rules.h"
#include "server/Seasons.h"

namespace archery {

static constexpr size_t PageSize = 100;

// Null if the player has no score for this animal, which keeps them out of the ranking.
static std::shared_ptr<CRankingRecordInfo> bestKill(const Context& context, const Account& account, int32_t animalID) {
    const CAnimalInfo* animal = findRecord(account.Owned.Animals.AnimalInfos, &CAnimalInfo::AnimalID, animalID);
    if (!animal || animal->BestScore <= 0) return nullptr;
    auto record = recordOf(context.tables, account, ERankingType::Animal, animal->BestScore);
    // The bow's level and mastery are the present ones, while its rank is the one stored with the
    // kill. Mastery is kept for each country, so the bow's table row is needed to find it.
    // Whatever is missing counts as level 1.
    const CBowInfo* bow = findRecord(account.Owned.Bows.BowInfos, &CBowInfo::BowID, animal->BowID);
    const CRefBow* row = context.tables.FindRefBow(animal->BowID);
    const CBowMasteryInfo* mastery =
        row ? findRecord(account.Owned.Bows.BowMasteryInfos, &CBowMasteryInfo::CountryID, row->CountryID) : nullptr;
    record->BowDetailInfo = std::make_shared<CRankingBowDetailInfo>(CRankingBowDetailInfo{
        animal->BowID, bow ? bow->Level : int16_t{1}, animal->BowRank, mastery ? mastery->Level : int16_t{1}});
    record->AnimalDetailInfo = std::make_shared<CRankingAnimalDetailInfo>(
        CRankingAnimalDetailInfo{animalID, animal->Weight / 100, animal->FurRank, animal->KilledShotType,
                                 animal->KilledDamage, animal->Distance});
    return record;
}

// Keeps the best. If the player is not among them, they take the last place on the page.
static void cutToPage(RankingRecords& records, int64_t ownPid) {
    // Also protects the search below, which starts PageSize records after the beginning.
    if (records.size() <= PageSize) return;
    const auto own = std::find_if(records.begin() + PageSize, records.end(),
                                  [&](const auto& record) { return record->PID == ownPid; });
    // The record keeps its rank, so ranks have to be assigned before. A player ranked 250th sees
    // ranks 1 to 99 and then their own; the 100th is dropped.
    if (own != records.end()) std::swap(records[PageSize - 1], *own);
    records.resize(PageSize);
}

void countTopRanks(Context& context) {
    CNotifyProfileRankingCareersInfo& careers = context.account.State.Careers;
    // Counted anew on each call, so calling this repeatedly doesn't add up.
    careers.AnimalRankingTop1Cnt = careers.AnimalRankingTop100Cnt = 0;
    for (const auto& animal : context.account.Owned.Animals.AnimalInfos) {
        if (animal->BestScore <= 0) continue;
        // Counts the accounts with a better place for this animal. The player's own account
        // compares as equal and isn't counted. Scores are negated so that the higher one sorts
        // first, while the PID still sorts upwards. This goes through all accounts for each animal
        // with a score.
        const auto ahead = std::ranges::count_if(context.players.accounts(), [&](const auto& entry) {
            const auto& [pid, account] = entry;
            const CAnimalInfo* kill =
                findRecord(account->Owned.Animals.AnimalInfos, &CAnimalInfo::AnimalID, animal->AnimalID);
            // Of equal scores, that of the older account comes first.
            return kill && std::pair(-kill->BestScore, pid) < std::pair(-animal->BestScore, context.account.PID);
        });
        // The comparisons add 0 or 1. With nobody ahead both counters rise, with 99 ahead only the
        // second, with 100 neither.
        careers.AnimalRankingTop1Cnt += ahead < 1;
        careers.AnimalRankingTop100Cnt += ahead < 100;
    }
}

// Runs `change` between two looks at the league and reports a rise in rank. The score must
// therefore be changed inside `change`; if it were changed before the call, both looks would give
// the same rank.
void changeRankingScore(Context& context, ERankingType type, const std::function<void()>& change) {
    const auto place = [&] {
        League league = leagueOf(context.players, context.tables, context.account, type, 0, context.now);
        const auto own = std::ranges::find(league.records, context.account.PID, &CRankingRecordInfo::PID);
        // Rank 0 stands for a player who isn't in the league. Reading the rank next to
        // std::move(league) is fine, as the league is only moved once both arguments have been
        // evaluated.
        return std::pair(own == league.records.end() ? 0 : (*own)->Rank, std::move(league));
    };
    const int32_t before = place().first;
    change();
    auto [now, league] = place();
    // A smaller number is a better rank: going from 5 to 3 is reported, staying at 5 or falling to
    // 6 isn't. Entering the league from 0 is reported as well, without a former rank.
    if (now == 0 || (before != 0 && now >= before)) return;
    CNotifyRankingSeasonRankRiseInfo rise{type, league.division, league.number,
                                          before > 0 ? std::optional(before) : std::nullopt};
    // Takes the player's record and the one directly behind it. In last place, only their own is
    // found.
    std::ranges::copy_if(league.records, std::back_inserter(rise.RankingRecordInfos),
                         [now = now](const auto& record) { return record->Rank == now || record->Rank == now + 1; });
    context.sendLater(rise);
}

CSearchRankingRecordAck answer(Context& context, const CSearchRankingRecordReq& request) {
    require(request.RankingRecordSearchConditionInfo != nullptr, EErrorCode::INVALID);
    const CRankingRecordSearchConditionInfo& condition = *request.RankingRecordSearchConditionInfo;
    auto page = std::make_shared<CRankingRecordSearchResultInfo>();
    page->PID = context.account.PID;
    page->RankingType = condition.RankingType;
    // Duel and animal rankings have no leagues and keep these two values; the league rankings
    // overwrite them below.
    page->DivisionID = 1;
    page->LeagueID = 1;
    page->CountryCode = condition.CountryCode;
    page->AnimalID = condition.AnimalID;
    page->EventQuestCampaignID = condition.EventQuestCampaignID;

    auto& records = page->RankingRecordInfos;
    switch (condition.RankingType) {
        // An empty country code ranks the players of all countries.
        case ERankingType::Duel:
            for (const auto& [pid, account] : context.players.accounts())
                if (condition.CountryCode.empty() || condition.CountryCode == account->CountryCode)
                    records.push_back(
                        recordOf(context.tables, *account, condition.RankingType, account->State.Duels.Trophy));
            break;
        case ERankingType::Animal:
            for (const auto& [pid, account] : context.players.accounts())
                if (auto record = bestKill(context, *account, condition.AnimalID)) records.push_back(std::move(record));
            break;
        case ERankingType::Championship:
        case ERankingType::WinPoint:
        case ERankingType::EventQuestCampaign: {
            League league = leagueOf(context.players, context.tables, context.account, condition.RankingType,
                                     condition.EventQuestCampaignID, context.now);
            const SeasonRecord& season = context.account.Season;  // empty for a player who began between two seasons
            // For win points, a player whose season is closed or who has none yet is shown the
            // division stored in the account instead of that of the league.
            const bool isNext =
                condition.RankingType == ERankingType::WinPoint && (season.IsClosed || season.Number == 0);
            page->DivisionID = isNext ? context.account.WinPointDivision : league.division;
            page->LeagueID = league.number;
            page->TargetAnimalIDs = std::move(league.animals);
            records = std::move(league.records);
            break;
        }
        // Other types get an empty page with SUCCESS rather than an error.
        default:
            break;
    }
    // leagueOf() returns records that already have their ranks; only the two lists collected here
    // still need them. This has to come before cutToPage(), which moves the player's own record
    // out of order.
    if (condition.RankingType == ERankingType::Duel || condition.RankingType == ERankingType::Animal)
        assignRanks(records);
    cutToPage(records, context.account.PID);
    return {EErrorCode::SUCCESS, page};
}

CSearchAnimalTopRankerAck answer(Context& context, const CSearchAnimalTopRankerReq& request) {
    CSearchAnimalTopRankerAck ack{EErrorCode::SUCCESS, request.StageID};
    for (const CRefAnimal& animal : context.tables.GetRefAnimals()) {
        if (animal.LureStage != request.StageID) continue;
        std::shared_ptr<CAnimalTopRankerInfo> best;
        for (const auto& [pid, account] : context.players.accounts()) {
            const CAnimalInfo* kill =
                findRecord(account->Owned.Animals.AnimalInfos, &CAnimalInfo::AnimalID, animal.AnimalID);
            // With no best yet the limit is 0, so kills without a score don't count. Accounts come
            // in the order of their PIDs, and an equal score doesn't replace the best, so the
            // older account wins a tie, as in countTopRanks().
            if (!kill || kill->BestScore <= (best ? best->Score : 0)) continue;
            best = std::make_shared<CAnimalTopRankerInfo>(
                CAnimalTopRankerInfo{pid, profileOf(context.tables, *account), animal.AnimalID, kill->BestScore});
        }
        // Animals that nobody has a score for are left out of the answer.
        if (best) ack.AnimalTopRankerInfos.push_back(std::move(best));
    }
    return ack;
}

}  // namespace archery
