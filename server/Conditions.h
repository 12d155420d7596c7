#pragma once

// The conditions of quests and missions, from the lists that stand in the design tables.

#include <cstdlib>

#include "net/game/GameSettings.h"
#include "net/game/ProtocolEnums.h"

namespace archery {

inline std::vector<int32_t> numbersOf(const std::string& list) {
    std::vector<int32_t> numbers;
    for (const std::string& item : splitSetting(list))
        if (const int32_t number = std::atoi(item.c_str())) numbers.push_back(number);
    return numbers;
}

template <class Enum>
std::vector<Enum> membersOf(const std::string& list) {
    std::vector<Enum> members;
    for (const int32_t number : numbersOf(list)) members.push_back(static_cast<Enum>(number));
    return members;
}

template <class Condition, class Row>
std::shared_ptr<Condition> killCondition(const Row& row) {
    auto condition = std::make_shared<Condition>();
    condition->StageIDs = numbersOf(row.StageID);
    condition->AnimalRarities = membersOf<EAnimalRarity>(row.AnimalRarity);
    condition->AnimalIDs = numbersOf(row.AnimalID);
    condition->KillTypes = membersOf<EShotType>(row.KillType);
    return condition;
}

template <class Condition, class Row>
std::shared_ptr<Condition> scoreCondition(const Row& row) {
    auto condition = std::make_shared<Condition>();
    condition->StageIDs = numbersOf(row.StageID);
    condition->AnimalRarities = membersOf<EAnimalRarity>(row.AnimalRarity);
    condition->AnimalIDs = numbersOf(row.AnimalID);
    condition->ScoreGoal = row.ScoreGoal;
    condition->StarRatingGoal = static_cast<uint8_t>(row.StarRatingGoal);
    return condition;
}

}  // namespace archery
