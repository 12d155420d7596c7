/*
 * Turns table rows into condition objects and tests kills against them. The builders parse each
 * text list into numbers or enum members, and isMetBy later holds a Kill against those lists. An
 * empty list means no restriction, both where lists are parsed and where they are tested. The
 * templates check at compile time which fields a row or condition has, so quests and missions
 * share them although their types differ.
 */
#pragma once

// The conditions of quests and missions: made from the lists in the design tables, and checked for each kill.

#include <algorithm>
#include <cstdlib>

#include "data/tables/AnimalTables.h"
#include "net/game/GameSettings.h"
#include "net/game/ProtocolEnums.h"

namespace archery {

// atoi gives 0 for text that is no number, and zeros are dropped. The items 3, 0 and x leave just
// 3, and a lone 0 gives an empty list, which passesFilter takes as "anything goes".
inline std::vector<int32_t> parseNumbers(const std::string& list) {
    std::vector<int32_t> numbers;
    for (const std::string& item : splitSetting(list))
        if (const int32_t number = std::atoi(item.c_str())) numbers.push_back(number);
    return numbers;
}

template <class Enum>
std::vector<Enum> parseEnums(const std::string& list) {
    std::vector<Enum> members;
    for (const int32_t number : parseNumbers(list)) members.push_back(static_cast<Enum>(number));
    return members;
}

template <class Condition, class Row>
std::shared_ptr<Condition> killCondition(const Row& row) {
    auto condition = std::make_shared<Condition>();
    condition->StageIDs = parseNumbers(row.StageID);
    condition->AnimalRarities = parseEnums<EAnimalRarity>(row.AnimalRarity);
    condition->AnimalIDs = parseNumbers(row.AnimalID);
    if constexpr (requires { row.KillType; }) condition->KillTypes = parseEnums<EShotType>(row.KillType);
    return condition;
}

// Hands back the object it was given, so it can be wrapped around either builder when the row has
// a mode.
template <class Condition, class Row>
std::shared_ptr<Condition> withMode(std::shared_ptr<Condition> condition, const Row& row) {
    condition->GameMode = static_cast<EGameMode>(row.ModeID);
    return condition;
}

template <class Condition, class Row>
std::shared_ptr<Condition> scoreCondition(const Row& row) {
    auto condition = std::make_shared<Condition>();
    condition->StageIDs = parseNumbers(row.StageID);
    condition->AnimalRarities = parseEnums<EAnimalRarity>(row.AnimalRarity);
    condition->AnimalIDs = parseNumbers(row.AnimalID);
    condition->ScoreGoal = row.ScoreGoal;
    condition->StarRatingGoal = static_cast<uint8_t>(row.StarRatingGoal);
    return condition;
}

// A killed animal, as quests and missions look at it.
struct Kill {
    EGameMode mode;
    int32_t stageID;
    // A reference into the tables, so a Kill must not outlive them.
    const CRefAnimal& animal;
    EShotType shot;
    int32_t score;
    int32_t stars;
};

// type_identity_t keeps the second argument out of deduction: the list alone sets the type, and
// the value converts to it.
template <class Value>
bool passesFilter(const std::vector<Value>& list, std::type_identity_t<Value> value) {
    return list.empty() || std::find(list.begin(), list.end(), value) != list.end();
}

template <class Condition>
bool isMetBy(const Condition* condition, const Kill& kill) {
    if (!condition || !passesFilter(condition->StageIDs, kill.stageID) ||
        !passesFilter(condition->AnimalRarities, static_cast<EAnimalRarity>(kill.animal.Rarity)) ||
        !passesFilter(condition->AnimalIDs, kill.animal.AnimalID))
        return false;
    // Conditions without a mode skip this test, and the mode None accepts kills of every mode.
    if constexpr (requires { condition->GameMode; })
        if (condition->GameMode != EGameMode::None && condition->GameMode != kill.mode) return false;
    // A condition has either shot types or goals. Both goals must be reached by the same kill:
    // with goals of 100 points and 2 stars, 150 points and 1 star fail.
    if constexpr (requires { condition->KillTypes; })
        return passesFilter(condition->KillTypes, kill.shot);
    else
        return kill.score >= condition->ScoreGoal && kill.stars >= condition->StarRatingGoal;
}

}  // namespace archery
