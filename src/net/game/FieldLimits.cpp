/*
 * Corrects received field and round records in place, so that listeners work with bounded numbers.
 * Both public overloads share the animal list rules, and the field request also has its players'
 * bows and random values limited.
 */
#include "net/game/FieldLimits.h"

#include <algorithm>

namespace archery {

static constexpr size_t MostAnimals = 64;
static constexpr int32_t MostHealth = 1'000'000;  // also the limit for damage

static void sanitize(std::vector<std::shared_ptr<CSpawnedAnimalInfo>>& animals) {
    // Runs before the cut to 64, so unusable entries do not take the place of good ones: 70
    // entries with 10 bad ones keep all 60 good ones.
    std::erase_if(animals, [](const auto& animal) { return !animal || animal->SpawnID <= 0 || animal->HP <= 0; });
    if (animals.size() > MostAnimals) animals.resize(MostAnimals);
    for (const auto& animal : animals) animal->HP = std::min(animal->HP, MostHealth);
}

static void sanitize(CBowInfo::CStatInfo& bow) {
    bow.MinDamage = std::clamp(bow.MinDamage, 0, MostHealth);
    // MinDamage is limited first because std::clamp needs a lower bound not above the upper; 50
    // and 20 become 50 and 50.
    bow.MaxDamage = std::clamp(bow.MaxDamage, bow.MinDamage, MostHealth);
    bow.Range = std::max(bow.Range, 0);
    for (float* value : {&bow.DamageReducedOutOfRange, &bow.DamageMultiplierHeadShot, &bow.DamageMultiplierLungShot,
                         &bow.DamageMultiplierHeartShot})
        *value = std::clamp(*value, 0.0f, 100.0f);
    for (float* seconds : {&bow.DrawTime, &bow.Accuracy, &bow.ReloadTime}) *seconds = std::clamp(*seconds, 0.0f, 60.0f);
}

void sanitize(CReadyToStartFieldReq& field) {
    sanitize(field.SpawnedAnimalInfos);
    std::erase(field.FieldPlayerInfos, nullptr);
    for (const auto& player : field.FieldPlayerInfos)
        if (player->BowInfo && player->BowInfo->StatInfo) sanitize(*player->BowInfo->StatInfo);
    for (int16_t& value : field.RandomValues) value = std::clamp<int16_t>(value, 0, 10'000);
}

void sanitize(CStartHuntingRoundAck& round) {
    sanitize(round.SpawnedAnimalInfos);
}

}  // namespace archery
