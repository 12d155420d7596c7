/*
 * Prepares the managers for account tests and removes them afterwards. The fixture's constructor
 * calls startFresh(), which first switches the local data to memory and then has load() register
 * the table rows and build the DataManager views from them. Tests derive their expected numbers
 * from these rows, so a changed row can alter results in several test files.
 */
#pragma once

// A player's world in memory: small design tables, an empty scene, settings and secrets that touch no disk.

#include <gtest/gtest.h>

#include "data/tables/AllTables.h"
#include "data/tables/CReferenceManager.h"
#include "data/views/DataManager.h"
#include "engine/object/World.h"
#include "platform/LocalData.h"
#include "player/account/AccountManager.h"

namespace archery {

// Record must be named by the caller, because it cannot be deduced from nested braces. Elements of
// an initializer_list are const, so they are copied into their shared objects.
template <class Record>
std::vector<std::shared_ptr<Record>> records(std::initializer_list<Record> values) {
    std::vector<std::shared_ptr<Record>> list;
    for (const Record& value : values) list.push_back(std::make_shared<Record>(value));
    return list;
}

namespace smallTables {

// MaxLevel is 2 although level group 1 below also has a row for level 3, so a test can tell the
// bow's own limit from the end of the table.
inline CRefBow bow(int id, int country, int rarity) {
    return {.BowID = id,
            .Name = "Bow",
            .Rarity = rarity,
            .CountryID = country,
            .MaxLevel = 2,
            .MaxRank = 2,
            .MagazineCnt = 3,
            .LevelGroupID = 1,
            .RankGroupID = 1};
}
inline CRefAnimal lure(int id, uint8_t rarity, int stage) {
    return {.AnimalID = id, .Rarity = rarity, .LureStage = stage, .LureMaxLevel = 2, .LureLevelGroupID = 1};
}
// Both hunters below share one effect type, so their values can be added: 200 + 60 = 260.
inline CRefCharacter character(int id, uint8_t effect) {
    return {.CharacterID = id, .EffectType = 1, .EffectValue = effect};
}

inline void load() {
    CReferenceManager& tables = CReferenceManager::Instance();
    tables.RegistRefCountry({{.CountryID = 1, .BowMasteryID = 5, .DefaultBowID = 101}});
    tables.RegistRefStage({{.StageID = 1, .CountryID = 1, .DefaultAnimalGroupID = 1}, {.StageID = 2, .CountryID = 1}});
    // Bow 201 belongs to country 2, which has no row in the country table.
    tables.RegistRefBow({bow(101, 1, 1), bow(102, 1, 2), bow(201, 2, 2)});
    // Times and accuracy count in ten-thousandths: a DrawTime of 8000 is read as 0.8. CardAmount
    // stands in the row of the level to be reached, so going from level 1 to 2 takes 4 cards.
    tables.RegistRefBowLevelGroup({{.GroupID = 1,
                                    .Level = 1,
                                    .DamageMin = 90,
                                    .DamageMax = 110,
                                    .DrawTime = 8000,
                                    .ReloadTime = 7000,
                                    .Accuracy = 5000},
                                   {.GroupID = 1, .Level = 2, .CardAmount = 4, .DrawTime = 6800},
                                   {.GroupID = 1, .Level = 3, .CardAmount = 10, .DrawTime = 6600}});
    tables.RegistRefBowRankGroup({{.GroupID = 1, .Rank = 1}, {.GroupID = 1, .Rank = 2}});
    tables.RegistRefBowMasteryGroup({{.GroupID = 5, .Level = 1}, {.GroupID = 5, .Level = 2}});
    tables.RegistRefAnimal({lure(1001, 1, 1), lure(1002, 2, 1), lure(2001, 1, 2)});
    tables.RegistRefDefaultAnimalGroup({{.GroupID = 1, .AnimalID = 1001, .LureCardAmount = 1}});
    tables.RegistRefAnimalLureLevelGroup({{.GroupID = 1, .Level = 1}, {.GroupID = 1, .Level = 2, .CardAmount = 4}});
    tables.RegistRefCharacter({character(1, 200), character(2, 60)});
    tables.RegistRefCostume(
        {{.CostumeID = 11, .CompatibleCharacterID = 1}, {.CostumeID = 21, .CompatibleCharacterID = 2}});
    // The first mode list holds a space, a duplicate and a non-number on purpose; it is expected
    // to be read as just 2.
    tables.RegistRefGameItem({{.ID = 1, .Type = 1, .EffectType = 1, .UsableGameMode = "2, 2,x"},
                              {.ID = 2, .Type = 1, .EffectType = 3, .UsableGameMode = "1,2"}});
    tables.RegistRefChest({{.ChestID = 1, .VictoryChestGrade = 1}});
    tables.RegistRefVictoryChest({{.VictoryChestGrade = 1, .OpenTimeSec = 60}});
    // Has to come last: views built from earlier rows are dropped, then built again from the
    // tables registered above.
    DataManager::Instance().Clear();
    DataManager::Instance().Load();
}

}  // namespace smallTables

// Starts without a stored player.
inline void startFresh() {
    openLocalData({}, {});
    smallTables::load();
}

class AccountFixture : public testing::Test {
protected:
    AccountFixture() { startFresh(); }
    ~AccountFixture() override { destroySingletons(); }

    // Fetched anew at each call, since a test may destroy the singletons midway and a kept
    // reference would dangle.
    AccountManager& account() { return AccountManager::Instance(); }

    // Outlives the singletons, because members are destroyed only after the destructor's body has
    // run.
    World world;
};

}  // namespace archery
