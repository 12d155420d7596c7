/*
 * Passes messages with extreme values to sanitize, which changes them in place: unusable list
 * entries disappear, while numbers out of range are moved to a limit.
 */
#include <gtest/gtest.h>

#include "net/game/FieldLimits.h"

using namespace archery;

TEST(FieldLimits, UnusableValuesOfAHuntAreRemovedOrLimited) {
    const auto animal = [](int16_t id, int32_t hp) {
        return std::make_shared<CSpawnedAnimalInfo>(CSpawnedAnimalInfo{.SpawnID = id, .AnimalID = 1, .HP = hp});
    };
    CReadyToStartFieldReq field;
    // Two of five survive: spawn number 0, the null and the animal without health go, 3 stays with
    // less health and 4 is untouched.
    field.SpawnedAnimalInfos = {animal(0, 50), nullptr, animal(2, 0), animal(3, INT32_MAX), animal(4, 50)};
    field.RandomValues = {-3, 5000, 30'000};
    auto player = std::make_shared<CFieldPlayerInfo>();
    player->BowInfo = std::make_shared<CBowInfo>();
    player->BowInfo->StatInfo = std::make_shared<CBowInfo::CStatInfo>(
        CBowInfo::CStatInfo{.MinDamage = 90, .MaxDamage = 10, .Range = -1, .DrawTime = -0.5f, .ReloadTime = 1e30f});
    field.FieldPlayerInfos = {nullptr, player};
    sanitize(field);

    ASSERT_EQ(field.SpawnedAnimalInfos.size(), 2u);
    EXPECT_EQ(field.SpawnedAnimalInfos[0]->SpawnID, 3);
    EXPECT_LT(field.SpawnedAnimalInfos[0]->HP, INT32_MAX);
    EXPECT_EQ(field.SpawnedAnimalInfos[1]->HP, 50);
    EXPECT_EQ(field.RandomValues, (std::vector<int16_t>{0, 5000, 10'000}));
    ASSERT_EQ(field.FieldPlayerInfos.size(), 1u);
    const CBowInfo::CStatInfo& bow = *player->BowInfo->StatInfo;
    // The maximum of 10 lies below the minimum of 90 and is raised to it.
    EXPECT_EQ(bow.MaxDamage, 90);
    EXPECT_EQ(bow.Range, 0);
    EXPECT_EQ(bow.DrawTime, 0);
    EXPECT_LE(bow.ReloadTime, 60);

    CStartHuntingRoundAck round;
    // The list holds one shared animal 5000 times, so its length alone is already too much.
    round.SpawnedAnimalInfos.assign(5000, animal(1, 10));
    sanitize(round);
    EXPECT_LE(round.SpawnedAnimalInfos.size(), 100u);
}
