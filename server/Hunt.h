#pragma once

// A player's current hunt: alone, or as one side of a duel.

#include <memory>
#include <vector>

#include "server/Duel.h"
#include "server/MovableClock.h"

namespace archery {

struct Hunt {
    enum class Phase { Searching, Preparing, Running };

    Phase phase = Phase::Preparing;  // the last one that the client was told; its duel may already be further
    EGameMode mode = EGameMode::None;
    int32_t stageID = 0;
    DateTime phaseEnd;

    std::shared_ptr<CFieldPlayerInfo> self;  // the player, with a copy of the bow from the start of the hunt
    std::vector<std::shared_ptr<CSpawnedAnimalInfo>> animals;
    std::vector<int32_t> boosters;  // ids of the active ones
    int32_t round = 0;
    DateTime roundStart;
    bool isRoundOver = true;
    int32_t score = 0;  // only for a hunt alone; a duel has its own

    std::shared_ptr<Duel> duel;
    size_t side = 0;

    MovableClock::SteadyScope clock;
};

// The player as others see them on that stage; null without a bow for its country.
std::shared_ptr<CFieldPlayerInfo> makeHunter(const Context& context, int32_t stageID);
std::vector<int16_t> drawRandomValues(Context& context);
// Pays the coins for a hunt or duel, up to a daily limit. `paid` counts today's payments.
std::shared_ptr<CDailyFieldCoinRewardInfo> payDailyCoins(Context& context, uint8_t& paid, uint8_t limit, int32_t coins);

// Handles whatever is due by now: an opponent was found, the opponent has done something, the time is up.
void updateHunt(Context& context);
// Removes the player's hunt. Used-up boosters are switched off.
void leaveField(Context& context);
// The player has left the hunt. If it is a duel, they lose it.
void abandonHunt(Context& context);

}  // namespace archery
