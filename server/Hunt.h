#pragma once

// One field: a hunt alone, or a duel against an opponent whom the server plays. It belongs to the player's
// connection and ends with it.

#include <memory>
#include <vector>

#include "data/tables/WorldTables.h"
#include "net/game/FieldInfos.h"

namespace archery {

struct Visit;

struct Hunt {
    enum class Phase { Searching, Preparing, Running };

    Phase phase = Phase::Preparing;
    EGameMode mode = EGameMode::None;
    int32_t stageID = 0;
    DateTime phaseEnd;

    std::shared_ptr<CBowInfo> bow;  // as it was when the field was made
    float masteryBonus = 0;
    std::vector<std::shared_ptr<CSpawnedAnimalInfo>> animals;
    std::vector<int32_t> usedItems;
    int32_t round = 0;
    DateTime roundStart;
    bool isRoundOver = true;
    int32_t score = 0;

    // Duels only.
    std::vector<int32_t> targets;  // the player's animal, the opponent's
    std::shared_ptr<CFieldPlayerInfo> opponent;
    int32_t opponentRound = 0;
    int32_t opponentScore = 0;
    DateTime opponentShot;  // when its round ends
};

// Whatever is due by now: a found opponent, its shots, the end of the field.
void updateHunt(Visit& visit);

}  // namespace archery
