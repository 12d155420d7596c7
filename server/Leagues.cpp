/*
 * Builds the table of one league when it is asked for. Leagues::of turns an entry into a season
 * and division, gathers the players who share them, cuts that list into leagues by position, adds
 * generated rivals and ranks the result. Member lists and finished leagues stay in the two maps,
 * so a Leagues object keeps showing the state and time of the first request. The random generators
 * are seeded from season, division and league number, so a rebuilt league draws the same sequence;
 * adding, dropping or reordering draws changes its animals or rivals.
 */
#include "server/Leagues.h"

#include <algorithm>
#include <cmath>
#include <random>

#include "data/tables/AnimalTables.h"
#include "data/tables/DuelTables.h"
#include "data/tables/EventQuestTables.h"
#include "data/tables/PlayerTables.h"
#include "data/tables/RankingTables.h"
#include "server/Rules.h"
#include "server/Seasons.h"

namespace archery {

static std::string faceOf(const CRefCostume& outfit) {
    return FacePictures.empty() ? "" : FacePictures + std::string(outfit.IconID) + ".png";
}

// The player's Facebook id if it is linked, otherwise the face picture of their costume.
std::string pictureOf(const CReferenceManager& tables, const Account& account) {
    if (const auto* link = findRecord(account.State.Platforms.InterlockedPlatformInfos,
                                      &CInterlockedPlatformInfo::PlatformType, EPlatformType::Facebook))
        return link->PlatformID;
    // The face comes from the costume of the attached character; without such a character, or
    // without a row for its costume, the picture stays empty.
    const auto* character = findRecord(account.Owned.Characters.CharacterInfos, &CCharacterInfo::IsAttached, true);
    const CRefCostume* outfit = character ? tables.FindRefCostume(character->AttachedCostumeID) : nullptr;
    return outfit ? faceOf(*outfit) : "";
}

// Picks a costume by the rival's id, so a rival keeps its face as long as the costume table is
// unchanged: with 5 costumes, id 7 takes the one at index 2. The check for an empty table also
// prevents a modulo by zero.
std::string pictureOf(const CReferenceManager& tables, const CRefAIProfileDummy& rival) {
    const auto& outfits = tables.GetRefCostumes();
    return outfits.empty() ? "" : faceOf(*(outfits.begin() + rival.ID % static_cast<int32_t>(outfits.size())));
}

std::shared_ptr<CPlayerRankingProfileInfo> profileOf(const CReferenceManager& tables, const Account& account) {
    auto profile = std::make_shared<CPlayerRankingProfileInfo>();
    profile->Level = account.State.Level.Level;
    profile->NickName = account.State.NickName.NickName;
    // A player who has not chosen a name is shown by their number.
    if (profile->NickName.empty()) profile->NickName = std::to_string(account.PID);
    profile->CountryCode = account.CountryCode;
    profile->FacebookID = pictureOf(tables, account);
    return profile;
}

std::shared_ptr<CRankingRecordInfo> recordOf(const CReferenceManager& tables, const Account& account, ERankingType type,
                                             int32_t score) {
    auto record = std::make_shared<CRankingRecordInfo>();
    record->PID = account.PID;
    record->RankingType = type;
    record->Score = score;
    record->RankingProfileInfo = profileOf(tables, account);
    return record;
}

// Ranks have no ties: scores 50, 50 and 0 get the ranks 1, 2 and 0. Because the sort is stable,
// equal scores keep the order in which they were added, which in Leagues::of puts players before
// rivals.
void assignRanks(RankingRecords& records) {
    std::ranges::stable_sort(records, std::greater(), [](const auto& record) { return record->Score; });
    for (int32_t place = 1; const auto& record : records) record->Rank = record->Score > 0 ? place++ : 0;
}

int32_t campaignPoints(const CReferenceManager& tables, const Campaign& campaign) {
    const CRefEventQuestCampaign* row = tables.FindRefEventQuestCampaign(campaign.Info.CampaignID);
    int32_t points = campaign.Info.EventQuestPoint;
    // Adds what the tiers up to UnlockTierID required to the points held now. With tiers 1 to 3
    // requiring 100, 200 and 300, tier 2 unlocked and 30 points held, the result is 330. Without a
    // row or tiers, the held points alone count.
    if (const auto* tiers = row ? tables.FindRefEventQuestPointReward(row->EventQuestPointReward) : nullptr)
        for (const CRefEventQuestPointReward* tier : *tiers)
            if (tier->TierID <= campaign.Info.UnlockTierID) points += tier->EventQuestPointRequired;
    return points;
}

// ---- who is in a league

// Nothing if the player is not ranked. For campaigns, players whose campaign ends in the same hour share a season.
static std::optional<Bracket> bracketOf(const RankingEntry& entry) {
    // The whole hours of the end time serve as the season number: ends at 10:05 and 10:55 fall
    // together, 11:00 begins the next one. Campaigns have no divisions, so theirs is fixed at 1.
    if (entry.campaign)
        return Bracket{static_cast<int32_t>(entry.campaign->end().ticks / TimeSpan::seconds(3'600).ticks), 1};
    const SeasonRecord& season = *entry.season;
    // Comes before the test for win points, since a championship player is placed even without a
    // score.
    if (entry.type == ERankingType::Championship) return Bracket{season.Number, season.ChampionshipDivision};
    if (entry.type != ERankingType::WinPoint || season.WinPoint <= 0) return std::nullopt;
    return Bracket{season.Number, season.WinPointDivision};
}

// Types other than WinPoint, campaigns included, take their size from the championship table, and
// 30 applies when no row is found.
static int32_t memberCount(const CReferenceManager& tables, ERankingType type, uint8_t division) {
    if (const auto* row = tables.FindRefWinPointDivision(division); row && type == ERankingType::WinPoint)
        return row->LeagueMemberCount;
    const auto* row = tables.FindRefChampionshipDivision(division);
    return row ? row->LeagueMemberCount : 30;
}

// ---- the championship's animals

static std::vector<int32_t> championshipAnimals(const CReferenceManager& tables, Bracket bracket) {
    const CRefChampionshipDivision* row = tables.FindRefChampionshipDivision(bracket.division);
    if (!row) return {};
    // The league number is left out of the seed, so all leagues of a division share their animals
    // in a season. Season 3 and division 2 give the seed 50.
    std::mt19937 random(static_cast<uint32_t>(bracket.season) * 16 + bracket.division);
    const auto* slots = pickWeighted(random, tables.FindRefAnimalSlotCountGroup(row->AnimalSlotCountGroupID));
    std::vector<int32_t> animals;
    // A draw can hit a stage and rarity whose animals are all taken already, or that has none.
    // Such an attempt adds nothing, and the limit of 100 ends the loop when the tables cannot fill
    // the slots; the list is then shorter.
    for (int attempt = 0; slots && attempt < 100 && std::ssize(animals) < slots->AnimalSlotCount; ++attempt) {
        const auto* stage = pickWeighted(random, tables.FindRefAnimalLureStageGroup(row->AnimalLureStageGroupID));
        const auto* rarity = pickWeighted(random, tables.FindRefAnimalRarityGroup(row->AnimalRarityGroupID));
        // Takes the first displayed animal that fits and is not in the list yet, so drawing the
        // same stage and rarity again yields the next one.
        for (const CRefAnimal& animal : tables.GetRefAnimals())
            if (stage && rarity && animal.IsDisplay && animal.LureStage == stage->AnimalLureStage &&
                animal.Rarity == rarity->AnimalRarity && std::ranges::find(animals, animal.AnimalID) == animals.end()) {
                animals.push_back(animal.AnimalID);
                break;
            }
    }
    std::ranges::sort(animals);
    return animals;
}

// ---- a league's records

static std::shared_ptr<CRankingRecordInfo> recordOf(const CReferenceManager& tables, const RankingEntry& entry,
                                                    const League& league) {
    // The score starts at 0 and is filled in by type. The list of animals is empty outside the
    // championship, so the loop below adds nothing there. An animal the player has no score for
    // gets no entry in DicAnimalScore; scores of 120 and 80 for two others add up to 200.
    auto record = recordOf(tables, *entry.player, league.type, 0);
    if (entry.campaign) record->Score = campaignPoints(tables, *entry.campaign);
    if (league.type == ERankingType::WinPoint) record->Score = entry.season->WinPoint;
    for (const int32_t animal : league.animals)
        if (const auto best = entry.season->AnimalScores.find(std::to_string(animal));
            best != entry.season->AnimalScores.end())
            record->Score += record->DicAnimalScore[animal] = best->second;
    return record;
}

// A rival's final score depends only on `random`, whose seed is the same for a league at any time. How much of the
// score is reached already depends on `passed`, the part of the season that is over.
static std::shared_ptr<CRankingRecordInfo> makeRival(const CReferenceManager& tables, const CRefAIProfileDummy& profile,
                                                     const League& league, std::mt19937& random, double passed) {
    auto rival = std::make_shared<CRankingRecordInfo>();
    rival->PID = profile.ID;  // the ids of real players begin far above
    rival->RankingType = league.type;
    rival->RankingProfileInfo = std::make_shared<CPlayerRankingProfileInfo>();
    // One to five levels above the division number: division 3 gives levels 4 to 8.
    rival->RankingProfileInfo->Level = static_cast<int16_t>(1 + random() % 5 + league.division);
    rival->RankingProfileInfo->NickName = profile.Name;
    rival->RankingProfileInfo->CountryCode = profile.CountryCode;
    rival->RankingProfileInfo->FacebookID = pictureOf(tables, profile);
    for (const int32_t animal : league.animals) {
        // Both numbers are drawn for each animal, whether its score counts yet or not, so the
        // later draws do not shift as the season goes on. An animal counts once `passed` reaches
        // its second number: at 0.5, the numbers 0 to 50 count. It then stays counted, and at 1.0
        // all of them do.
        const auto best = static_cast<int32_t>(60 + random() % 340);
        if (static_cast<double>(random() % 100) <= passed * 100) rival->Score += rival->DicAnimalScore[animal] = best;
    }
    const int32_t most = league.type == ERankingType::WinPoint ? 30 : 600;
    // The final score of a rival in a league without animals: 0 to 29 win points, or 0 to 599 for
    // other types. A final score of 25 shows as 13 at half time.
    const auto reached = static_cast<int32_t>(random() % static_cast<uint32_t>(most));
    // Rounded, not cut off: otherwise all rivals would get their last point at the very end of the season.
    if (league.animals.empty()) rival->Score = static_cast<int32_t>(std::lround(reached * passed));
    return rival;
}

// ---- leagues

// What this player has done in each season of the ranking.
static std::vector<RankingEntry> entriesOf(const Account& player, ERankingType type, int32_t campaignID) {
    // The entries point into the account, so they are valid only while its seasons and campaigns
    // stay where they are. A campaign's entry carries the current season too, but bracketOf does
    // not read it.
    std::vector<RankingEntry> entries;
    if (type == ERankingType::EventQuestCampaign) {
        for (const auto* campaigns : {&player.Campaigns, &player.Others.Campaigns})
            for (const Campaign& campaign : *campaigns)
                if (campaign.Info.CampaignID == campaignID)
                    entries.push_back({&player, type, &player.Season, campaignID, &campaign});
        return entries;
    }
    entries.push_back({&player, type, &player.Season});
    for (const SeasonRecord& season : player.Others.Seasons) entries.push_back({&player, type, &season});
    return entries;
}

const std::vector<RankingEntry>& Leagues::membersOf(const RankingEntry& entry, Bracket bracket) {
    // An empty list is stored first and filled below. References into a std::map survive later
    // insertions, so callers may keep the returned one.
    const auto [found, isNew] = m_members.try_emplace({entry.type, entry.campaignID, bracket});
    auto& members = found->second;
    if (!isNew) return members;
    for (const auto& [pid, account] : m_players.accounts()) {
        const auto entries = entriesOf(*account, entry.type, entry.campaignID);
        // At most one entry per player is taken. An entry that bracketOf leaves unranked compares
        // unequal to any bracket and is skipped.
        const auto own = std::ranges::find(entries, bracket, bracketOf);
        if (own != entries.end()) members.push_back(*own);
    }
    return members;
}

const League& Leagues::of(const RankingEntry& entry, DateTime time) {
    // An unranked player still gets a league to look at, that of their win point division. They
    // are not among its members, so the number below becomes 1.
    const Bracket bracket = bracketOf(entry).value_or(Bracket{entry.season->Number, entry.season->WinPointDivision});
    const std::vector<RankingEntry>& members = membersOf(entry, bracket);
    // A fifth of the places is left to the server's rivals.
    const int32_t size = std::max(memberCount(m_tables, entry.type, bracket.division), 2);
    // With 30 places, 24 are for players. The members at index 0 to 23 form league 1, and index 24
    // gives 1 + 24 / 24 = 2. The minimum of 2 places keeps one for a rival.
    const int32_t most = std::max(size * 4 / 5, 1);
    const auto own = std::ranges::find(members, entry.player, &RankingEntry::player);
    const int32_t number = 1 + (own == members.end() ? 0 : static_cast<int32_t>(own - members.begin()) / most);

    const auto [found, isNew] = m_leagues.try_emplace({entry.type, entry.campaignID, bracket, number});
    League& league = found->second;
    if (!isNew) return league;
    league = {entry.type, entry.campaignID, bracket.division, number};
    // Must happen before any records are made, since players and rivals are both scored by this
    // list.
    if (entry.type == ERankingType::Championship) league.animals = championshipAnimals(m_tables, bracket);
    for (ptrdiff_t i = (number - 1) * most; i < std::min<ptrdiff_t>(number * most, std::ssize(members)); ++i)
        league.records.push_back(recordOf(m_tables, members[static_cast<size_t>(i)], league));

    const auto season =
        (entry.campaign ? rankingSeason(m_tables, *entry.campaign, time) : rankingSeason(time, entry.type))
            .RankingSeasonInfo;
    // Halfway through the season this is 0.5; the clamp covers times before its start or after its
    // end.
    const double passed = std::clamp(
        (time - season->StartTime).totalSeconds() / (season->EndTime - season->StartTime).totalSeconds(), 0.0, 1.0);
    // The league number is part of this seed, so leagues of one division have rivals with
    // different scores, although they take the same profiles in table order.
    std::mt19937 random((static_cast<uint32_t>(bracket.season) * 16 + bracket.division) * 64 +
                        static_cast<uint32_t>(number));
    for (const CRefAIProfileDummy& profile : m_tables.GetRefAIProfileDummys())
        if (static_cast<int32_t>(league.records.size()) < size)
            league.records.push_back(makeRival(m_tables, profile, league, random, passed));
    // Ranks are given last, when players and rivals are all in the list.
    assignRanks(league.records);
    return league;
}

League leagueOf(const PlayerStore& players, const CReferenceManager& tables, const Account& player, ERankingType type,
                int32_t campaignID, DateTime time) {
    // Returns a copy, because the league belongs to the temporary Leagues object. Each call goes
    // through all accounts again; for several lookups, keep one Leagues object.
    return Leagues(players, tables)
        .of({&player, type, &player.Season, campaignID, findCampaign(player, campaignID)}, time);
}

}  // namespace archery
