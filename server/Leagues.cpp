#include "server/Leagues.h"

#include <algorithm>
#include <random>

#include "server/Rules.h"
#include "server/Seasons.h"

namespace archery {

// The social network has it.
std::string pictureOf(const Account& account) {
    const auto* link = findRecord(account.State.Platforms.InterlockedPlatformInfos,
                                  &CInterlockedPlatformInfo::PlatformType, EPlatformType::Facebook);
    return link ? link->PlatformID : "";
}

std::string faceOf(const CReferenceManager& tables, const CRefAIProfileDummy& rival) {
    const auto& outfits = tables.GetRefCostumes();
    if (outfits.empty()) return {};
    return std::string((outfits.begin() + rival.ID % static_cast<int32_t>(outfits.size()))->IconID);
}

std::string pictureOf(const CReferenceManager& tables, const CRefAIProfileDummy& rival) {
    const std::string face = faceOf(tables, rival);
    return RivalPictures.empty() || face.empty() ? "" : RivalPictures + face + ".png";
}

std::shared_ptr<CPlayerRankingProfileInfo> profileOf(const Account& account) {
    auto profile = std::make_shared<CPlayerRankingProfileInfo>();
    profile->Level = account.State.Level.Level;
    profile->NickName = account.State.NickName.NickName;
    if (profile->NickName.empty()) profile->NickName = std::to_string(account.PID);
    profile->CountryCode = account.CountryCode;
    profile->FacebookID = pictureOf(account);
    return profile;
}

std::shared_ptr<CRankingRecordInfo> recordOf(const Account& account, ERankingType type, int32_t score) {
    auto record = std::make_shared<CRankingRecordInfo>();
    record->PID = account.PID;
    record->RankingType = type;
    record->Score = score;
    record->RankingProfileInfo = profileOf(account);
    return record;
}

void giveRanks(RankingRecords& records) {
    std::ranges::stable_sort(records, std::greater(), [](const auto& record) { return record->Score; });
    for (int32_t place = 1; const auto& record : records) record->Rank = record->Score > 0 ? place++ : 0;
}

int32_t campaignPoints(const CReferenceManager& tables, const Campaign& campaign) {
    const CRefEventQuestCampaign* row = tables.FindRefEventQuestCampaign(campaign.Info.CampaignID);
    int32_t points = campaign.Info.EventQuestPoint;
    if (const auto* tiers = row ? tables.FindRefEventQuestPointReward(row->EventQuestPointReward) : nullptr)
        for (const CRefEventQuestPointReward* tier : *tiers)
            if (tier->TierID <= campaign.Info.UnlockTierID) points += tier->EventQuestPointRequired;
    return points;
}

// ---- who plays in it

struct Place {
    int32_t season = 0;
    uint8_t division = 0;
    auto operator<=>(const Place&) const = default;
};

// Where a player plays; none when they do not. Those who end a campaign together are in the same season of it.
static std::optional<Place> placeOf(const Account& account, ERankingType type, int32_t campaignID) {
    const SeasonRecord& season = account.Season;
    if (type == ERankingType::Championship) return Place{season.Number, season.ChampionshipDivision};
    if (type == ERankingType::WinPoint)
        return season.WinPoint > 0 ? std::optional(Place{season.Number, account.WinPointDivision}) : std::nullopt;
    const Campaign* campaign = findCampaign(account, campaignID);
    if (!campaign) return std::nullopt;
    return Place{static_cast<int32_t>(campaign->end().ticks / TimeSpan::seconds(3'600).ticks), 1};
}

static int32_t memberCount(const CReferenceManager& tables, const League& league) {
    if (const auto* row = tables.FindRefWinPointDivision(league.division); row && league.type == ERankingType::WinPoint)
        return row->LeagueMemberCount;
    const auto* row = tables.FindRefChampionshipDivision(league.division);
    return row ? row->LeagueMemberCount : 30;
}

// ---- the championship's animals

static std::vector<int32_t> championshipAnimals(const CReferenceManager& tables, Place place) {
    const CRefChampionshipDivision* row = tables.FindRefChampionshipDivision(place.division);
    if (!row) return {};
    std::mt19937 random(static_cast<uint32_t>(place.season) * 16 + place.division);
    const auto* slots = draw(random, tables.FindRefAnimalSlotCountGroup(row->AnimalSlotCountGroupID));
    std::vector<int32_t> animals;
    for (int attempt = 0; slots && attempt < 100 && std::ssize(animals) < slots->AnimalSlotCount; ++attempt) {
        const auto* stage = draw(random, tables.FindRefAnimalLureStageGroup(row->AnimalLureStageGroupID));
        const auto* rarity = draw(random, tables.FindRefAnimalRarityGroup(row->AnimalRarityGroupID));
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

// ---- its records

static int32_t scoreOf(const CReferenceManager& tables, const Account& account, const League& league,
                       CRankingRecordInfo& record) {
    if (league.type == ERankingType::WinPoint) return account.Season.WinPoint;
    if (league.type != ERankingType::Championship)
        return campaignPoints(tables, *findCampaign(account, league.campaignID));
    int32_t sum = 0;
    for (const int32_t animal : league.animals)
        if (const auto best = account.Season.AnimalScores.find(std::to_string(animal));
            best != account.Season.AnimalScores.end())
            sum += record.DicAnimalScore[animal] = best->second;
    return sum;
}

// How good they are is drawn once; how much of it they have shown depends on the time.
static std::shared_ptr<CRankingRecordInfo> makeRival(const CReferenceManager& tables, const CRefAIProfileDummy& profile,
                                                     const League& league, std::mt19937& random, double passed) {
    auto rival = std::make_shared<CRankingRecordInfo>();
    rival->PID = profile.ID;  // players begin far above
    rival->RankingType = league.type;
    rival->RankingProfileInfo = std::make_shared<CPlayerRankingProfileInfo>();
    rival->RankingProfileInfo->Level = static_cast<int16_t>(1 + random() % 5 + league.division);
    rival->RankingProfileInfo->NickName = profile.Name;
    rival->RankingProfileInfo->CountryCode = profile.CountryCode;
    rival->RankingProfileInfo->FacebookID = pictureOf(tables, profile);
    for (const int32_t animal : league.animals) {
        const auto best = static_cast<int32_t>(60 + random() % 340);
        if (static_cast<double>(random() % 100) <= passed * 100) rival->Score += rival->DicAnimalScore[animal] = best;
    }
    const int32_t most = league.type == ERankingType::WinPoint ? 30 : 600;
    const auto reached = static_cast<int32_t>(random() % static_cast<uint32_t>(most));
    if (league.animals.empty()) rival->Score = static_cast<int32_t>(reached * passed);
    return rival;
}

League leagueOf(const PlayerStore& players, const CReferenceManager& tables, const Account& player, ERankingType type,
                int32_t campaignID, DateTime time) {
    League league{type, campaignID};
    const std::optional<Place> joined = placeOf(player, type, campaignID);
    const Place place = joined.value_or(Place{player.Season.Number, player.WinPointDivision});
    league.division = place.division;
    if (type == ERankingType::Championship) league.animals = championshipAnimals(tables, place);

    std::vector<const Account*> members;
    for (const auto& [pid, account] : players.accounts())
        if (placeOf(*account, type, campaignID) == place) members.push_back(account.get());
    // Each league leaves a few places to rivals.
    const int32_t size = std::max(memberCount(tables, league), 2), most = std::max(size * 4 / 5, 1);
    const auto own = std::ranges::find(members, &player);
    const auto index = own == members.end() ? 0 : static_cast<int32_t>(own - members.begin());
    league.number = 1 + index / most;
    for (int32_t i = (league.number - 1) * most;
         i < std::min(league.number * most, static_cast<int32_t>(members.size())); ++i) {
        auto record = recordOf(*members[static_cast<size_t>(i)], type, 0);
        record->Score = scoreOf(tables, *members[static_cast<size_t>(i)], league, *record);
        league.records.push_back(std::move(record));
    }

    const Campaign* campaign = findCampaign(player, campaignID);
    const auto season =
        (campaign ? rankingSeason(tables, *campaign, time) : rankingSeason(time, type)).RankingSeasonInfo;
    const double passed = std::clamp(
        (time - season->StartTime).totalSeconds() / (season->EndTime - season->StartTime).totalSeconds(), 0.0, 1.0);
    std::mt19937 random((static_cast<uint32_t>(place.season) * 16 + place.division) * 64 +
                        static_cast<uint32_t>(league.number));
    for (const CRefAIProfileDummy& profile : tables.GetRefAIProfileDummys())
        if (static_cast<int32_t>(league.records.size()) < size)
            league.records.push_back(makeRival(tables, profile, league, random, passed));
    giveRanks(league.records);
    return league;
}

}  // namespace archery
