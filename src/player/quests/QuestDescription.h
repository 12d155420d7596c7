#pragma once

// What a quest or a mission asks for, as one sentence in the player's language. Each language has its own order of the
// sentence's parts: the pattern "2134" puts the second one first.

#include <string>
#include <vector>

#include "data/views/DataManager.h"
#include "net/game/ProtocolEnums.h"

namespace archery {

// An empty list sets no condition.
struct QuestConditions {
    EGameMode Mode = EGameMode::None;
    std::vector<EAnimalRarity> AnimalRarities;
    std::vector<int32_t> AnimalIDs;
    std::vector<int32_t> StageIDs;
    std::vector<EShotType> KillTypes;

    // Reads the conditions from a row of any quest table.
    template <class Row>
    static QuestConditions Of(const Row& row) {
        QuestConditions conditions{.Mode = static_cast<EGameMode>(row.ModeID)};
        std::string_view shots;
        if constexpr (requires { row.KillType; }) shots = row.KillType;
        DataManager::GetEventQuestStaticsLists(&conditions.AnimalRarities, &conditions.AnimalIDs, &conditions.StageIDs,
                                               &conditions.KillTypes, row.AnimalRarity, row.AnimalID, row.StageID,
                                               shots);
        return conditions;
    }
};

// Parts: mode, animals, stages, hits.
std::string GetKillDescMake(const QuestConditions& conditions, int32_t killCount, const std::string& order);
std::string GetHighScoreDescMake(const QuestConditions& conditions, const std::string& order);
// Parts: mode, goal, animals, stages, how often. The goal is a score or, with 0, a number of stars.
std::string GetScoreDescMake(const QuestConditions& conditions, int32_t scoreGoal, uint8_t starRatingGoal,
                             int32_t killCount, const std::string& order);
// Parts: mode, goal, animals, stages. The points or stars of several hunts together.
std::string GetStackDescMake(const QuestConditions& conditions, int32_t goal, bool isScore, const std::string& order);

}  // namespace archery
