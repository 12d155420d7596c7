/*
 * Fills a hunting field with animals drawn from weighted design tables, and turns hits on them
 * into damage, score and stars. spawnAnimals() finds the stage's spawn row through findMode(),
 * decides how many places go to the lure's animal, and lets makeAnimal() roll weight, fur and
 * health for each place. The scoring and damage functions change nothing: they combine table rows
 * with values of the animal, the hunter and the boosters. The random draws use context.random, and
 * bonuses are fractions that are added together before they multiply a base value.
 */
#include "server/Animals.h"

#include <cmath>

#include "data/tables/AnimalTables.h"
#include "data/tables/BowTables.h"
#include "data/tables/PlayerTables.h"
#include "data/tables/WorldTables.h"
#include "server/Boosters.h"
#include "server/Rules.h"

namespace archery {

// Rates in the tables are in ten-thousandths: 2'000 means 0.2.
static constexpr float TableScale = 10'000;

// Both ends can be drawn. The distribution requires an upper end that is not below the lower one,
// so a reversed range gives `least`: (5, 3) yields 5.
int32_t randomBetween(Context& context, int32_t least, int32_t most) {
    return std::uniform_int_distribution<int32_t>(least, std::max(least, most))(context.random);
}

const CRefMode* findMode(const Context& context, int32_t stageID, EGameMode mode) {
    if (const auto* rows = context.tables.FindRefMode(stageID))
        for (const CRefMode* row : *rows)
            if (row->ModeID == static_cast<int32_t>(mode)) return row;
    return nullptr;
}

// ---- animals

std::shared_ptr<CSpawnedAnimalInfo> makeAnimal(Context& context, const std::vector<int32_t>& boosters, int32_t animalID,
                                               int16_t spawnID, const CRefAnimalLureLevelGroup* lure) {
    const CRefAnimal* row = context.tables.FindRefAnimal(animalID);
    // An unknown id gives null, and spawnAnimals() then leaves that place empty.
    if (!row) return nullptr;
    auto animal = std::make_shared<CSpawnedAnimalInfo>();
    animal->SpawnID = spawnID;
    animal->AnimalID = animalID;
    if (const auto* weight =
            pickWeighted(context.random, context.tables.FindRefAnimalWeightGroup(row->WeightGroupID))) {
        // The lure's and the boosters' bonuses add up instead of multiplying. A WeightBonusRate of
        // 500 and a booster of 0.1 make 0.15, so a drawn weight of 100 becomes 115.
        const float bonus = (lure ? static_cast<float>(lure->WeightBonusRate) / TableScale : 0) +
                            boosterBonus(context.tables, boosters, EConsumableItemEffectType::WeightIncrease);
        // The rank is that of the drawn row and is not worked out again after the bonus, so a
        // weight may lie above the range of its rank.
        animal->WeightRank = static_cast<uint8_t>(weight->WeightRank);
        animal->Weight = static_cast<int32_t>(std::lround(
            static_cast<float>(randomBetween(context, weight->WeightMin, weight->WeightMax)) * (1 + bonus)));
    }
    const int32_t furs = lure ? lure->FurRankGroupID : row->FurRankGroupIfNoLureID;
    // The boosters' sum counts whole fur ranks here, rounded: an EffectValue of 10'000 raises the
    // rank by one, 4'000 by none. The result stays within 1 to 10.
    if (const auto* fur = pickWeighted(context.random, context.tables.FindRefAnimalFurRankGroup(furs)))
        animal->FurRank = static_cast<uint8_t>(std::clamp<long>(
            fur->FurRank +
                std::lround(boosterBonus(context.tables, boosters, EConsumableItemEffectType::FurRankUpgrade)),
            1, 10));
    // Rank 1 is the base and adds nothing; the max() keeps a rank of 0 from lowering the health.
    // With ratios of 500 for weight and 200 for fur, weight rank 3 and fur rank 2 give 1'200, so a
    // BaseHP of 1'000 becomes 1'120.
    const int32_t hpBonus = row->HPAdditionRatioWeightRank * std::max(animal->WeightRank - 1, 0) +
                            row->HPAdditionRatioFurRank * std::max(animal->FurRank - 1, 0);
    animal->HP = static_cast<int32_t>(
        std::lround(static_cast<float>(row->BaseHP) * (1 + static_cast<float>(hpBonus) / TableScale)));
    return animal;
}

const CRefAnimalLureLevelGroup* findOwnLureLevel(const Context& context, int32_t animalID) {
    const CAnimalInfo* lure = findRecord(context.account.Owned.Animals.AnimalInfos, &CAnimalInfo::AnimalID, animalID);
    const CRefAnimal* row = context.tables.FindRefAnimal(animalID);
    // A lure record at level 0 counts as no lure.
    return lure && row && lure->LureLevel > 0 ? findLureLevel(context.tables, *row, lure->LureLevel) : nullptr;
}

// In the tutorial's lesson about lures, the lure always brings an animal.
void spawnAnimals(Context& context, Hunt& hunt, int32_t lureAnimal) {
    const CRefMode* mode = findMode(context, hunt.stageID, hunt.mode);
    const CRefSpawnNormal* spawn = mode ? context.tables.FindRefSpawnNormal(mode->SpawnID) : nullptr;
    // This returns before the list is cleared, so the hunt keeps the animals it had.
    if (!spawn) return;
    const auto* count = pickWeighted(context.random, context.tables.FindRefAnimalCountGroup(spawn->AnimalCountGroupID));
    const CRefAnimalLureLevelGroup* lure = findOwnLureLevel(context, lureAnimal);
    // Draws one of 10'000 numbers: a chance of 0.25 is met by 0 to 2'499, a chance of 0 by none,
    // and 1 or more by all of them.
    const auto happens = [&](float chance) {
        return static_cast<float>(randomBetween(context, 0, 9'999)) < chance * TableScale;
    };
    const float bonus = boosterBonus(context.tables, hunt.boosters, EConsumableItemEffectType::LureAnimalSpawn);
    const bool isLesson = context.account.State.Tutorial.TutorialStep == ETutorialStep::LureChange;
    // The booster scales the lure's own chance: a Probability of 3'000 and a bonus of 0.5 give
    // 0.45.
    const float chance = !lure ? 0 : isLesson ? 1 : static_cast<float>(lure->Probability) / TableScale * (1 + bonus);
    // In a duel the chosen animal always comes; a booster may bring a second one.
    const int lured = hunt.mode == EGameMode::Duel ? 1 + happens(bonus) : happens(chance);
    hunt.animals.clear();
    // The lured animals take the first places, so a field with room for one animal drops the
    // second lured one. Without a count row there is one place.
    for (int16_t id = 1; id <= (count ? count->AnimalCount : 1); ++id) {
        const auto* own =
            pickWeighted(context.random, context.tables.FindRefAnimalSpawnGroup(spawn->AnimalSpawnGroupID));
        const bool comesForLure = id <= lured;
        const int32_t animalID = comesForLure ? lureAnimal : own ? own->AnimalID : 0;
        // A place without an animal leaves a gap in the spawn ids, so an id must not be used as an
        // index into the list.
        if (auto animal = makeAnimal(context, hunt.boosters, animalID, id, comesForLure ? lure : nullptr))
            hunt.animals.push_back(std::move(animal));
    }
}

// ---- scores

int32_t scoreOf(const Context& context, const CRefAnimal& row, const CSpawnedAnimalInfo& animal, int32_t damage) {
    const auto* weights = context.tables.FindRefAnimalWeightGroup(row.WeightGroupID);
    // The first row of the weight group is taken as the lightest, so the order of the table
    // matters. Without rows the weight adds nothing to the score.
    const float lightest = weights && !weights->empty() ? static_cast<float>(weights->front()->WeightMin) : 0;
    const CRefCommonConfig* share = context.tables.FindRefCommonConfig("DamageScoreModifier");
    const float damageShare = static_cast<float>(configNumber(share ? &share->Value : nullptr, 2'000)) / TableScale;
    const float weight = lightest > 0 ? static_cast<float>(animal.Weight) / lightest : 0;
    // The damage part is rounded by itself before the sum is rounded. With weight 150 against a
    // lightest of 100 and a ratio of 200'000, the weight gives 30; a BaseScore of 50, fur rank 2
    // at 50'000 (10) and 333 damage at 2'000 (66.6, so 67) make 157.
    return static_cast<int32_t>(std::round(
        weight * static_cast<float>(row.ScoreAdditionRatioWeight) / TableScale + static_cast<float>(row.BaseScore) +
        static_cast<float>(row.ScoreAdditionRatioFurRank) / TableScale * animal.FurRank +
        std::round(static_cast<float>(damage) * damageShare)));
}

// Takes the highest rating among the bands reached, so their order does not matter. A score below
// each ScoreMin gives 0 stars.
int32_t starsOf(const Context& context, const CRefAnimal& row, int32_t score) {
    int32_t stars = 0;
    if (const auto* bands = context.tables.FindRefAnimalScoreStarRatingGroup(row.ScoreStarRatingGroupID))
        for (const CRefAnimalScoreStarRatingGroup* band : *bands)
            if (score >= band->ScoreMin) stars = std::max(stars, band->StarRating);
    return stars;
}

// ---- arrows

float damageOf(const Context& context, const CFieldPlayerInfo& hunter, const std::vector<int32_t>& boosters,
               int32_t base, float aim) {
    const CRefBowConfig* perfect = context.tables.FindRefBowConfig("DamageMultiplierPerfect");
    const float mastery = hunter.BowMateryInfo ? hunter.BowMateryInfo->DamageMultiplierBowMastery : 0;
    // The bonuses are added before they multiply: base 100 with aim 0.5, perfect 0.1, mastery 0.2
    // and boosters 0.1 gives 190. The result is not rounded; that is left to the caller.
    return static_cast<float>(base) *
           (1 + aim + static_cast<float>(configNumber(perfect ? &perfect->value : nullptr, 1'000)) / TableScale +
            mastery + boosterBonus(context.tables, boosters, EConsumableItemEffectType::BaseDamageIncrese));
}

// Uses the best of the three organ bonuses and rounds up, so that the limit is not below the exact
// value. The hunt must have `self` with a BowInfo; just the StatInfo may be missing, which gives
// 0.
int32_t maxDamage(const Context& context, const Hunt& hunt) {
    const CBowInfo::CStatInfo* bow = hunt.self->BowInfo->StatInfo.get();
    if (!bow) return 0;
    const float aim =
        std::max({bow->DamageMultiplierHeartShot, bow->DamageMultiplierLungShot, bow->DamageMultiplierHeadShot});
    return static_cast<int32_t>(std::ceil(damageOf(context, *hunt.self, hunt.boosters, bow->MaxDamage, aim)));
}

}  // namespace archery
