#pragma once

// The animals of a hunting field, and what they are worth once they are shot.

#include "server/Requests.h"

namespace archery {

int32_t randomBetween(Context& context, int32_t least, int32_t most);
const CRefMode* findMode(const Context& context, int32_t stageID, EGameMode mode);
// The table row for the level of the player's lure for this animal; null without a lure.
const CRefAnimalLureLevelGroup* findOwnLureLevel(const Context& context, int32_t animalID);

std::shared_ptr<CSpawnedAnimalInfo> makeAnimal(Context& context, const std::vector<int32_t>& boosters, int32_t animalID,
                                               int16_t spawnID, const CRefAnimalLureLevelGroup* lure);
// Draws the animals of the field. By chance, the lure's animal takes the place of one of the stage's own; in a duel it
// always does.
void spawnAnimals(Context& context, Hunt& hunt, int32_t lureAnimal);

int32_t scoreOf(const Context& context, const CRefAnimal& row, const CSpawnedAnimalInfo& animal, int32_t damage);
int32_t starsOf(const Context& context, const CRefAnimal& row, int32_t score);
// The damage of a perfect shot. `aim` is the bow's bonus for the organ that is hit.
float damageOf(const Context& context, const CFieldPlayerInfo& hunter, const std::vector<int32_t>& boosters,
               int32_t base, float aim);
int32_t maxDamage(const Context& context, const Hunt& hunt);  // of a single shot with the player's bow

}  // namespace archery
