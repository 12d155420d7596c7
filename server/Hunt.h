#pragma once

// A player's part in a field: a hunt alone, or one side of a duel.

#include <memory>
#include <vector>

#include "server/Duel.h"
#include "server/MovableClock.h"

namespace archery {

struct Hunt {
    enum class Phase { Searching, Preparing, Running };  // as far as the player knows

    Phase phase = Phase::Preparing;
    EGameMode mode = EGameMode::None;
    int32_t stageID = 0;
    DateTime phaseEnd;

    std::shared_ptr<CFieldPlayerInfo> self;  // with the bow as it was when the field was made
    std::vector<std::shared_ptr<CSpawnedAnimalInfo>> animals;
    std::vector<int32_t> boosters;  // that help now
    int32_t round = 0;
    DateTime roundStart;
    bool isRoundOver = true;
    int32_t score = 0;  // of a hunt alone

    std::shared_ptr<Duel> duel;
    size_t side = 0;

    MovableClock::Steadily clock;
};

// The player as others see them on that stage; null without a bow for its country.
std::shared_ptr<CFieldPlayerInfo> asHunter(const Visit& visit, int32_t stageID);
std::vector<int16_t> drawRandomValues(Visit& visit);
// Only so many hunts and duels are paid each day.
std::shared_ptr<CDailyFieldCoinRewardInfo> payForField(Visit& visit, uint8_t& paid, uint8_t limit, int32_t coins);

// Whatever is due by now: a found opponent, the opponent's news, the end of the field.
void updateHunt(Visit& visit);
// Ends the player's part in it.
void leaveField(Visit& visit);
// The player is gone for good. Whoever leaves a duel loses it.
void abandonHunt(Visit& visit);

}  // namespace archery
