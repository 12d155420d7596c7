/*
 * Checks where a hunting round puts its animals. A test sets a small preset of spawn points, fixes
 * the random numbers if the outcome depends on them, and runs the spawn routine frame by frame
 * while the spawn event reports each position. Random numbers are given in ten-thousandths, so
 * 5000 is drawn as 0.5.
 */
#include <gmock/gmock.h>

#include "core/SharedRandom.h"
#include "game/hunt/HuntFixture.h"
#include "game/hunt/ground/SmallPreset.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/round/RoundSpawns.h"

using namespace archery;
using testing::ElementsAre;

namespace {

class SmallRound : public RoundSpawns {
public:
    void use(const std::string& spawns) { m_CurrPreset = makePreset(spawns); }
};

class RoundSpawnsTest : public HuntTest {
protected:
    RoundSpawnsTest() : spawns(SceneObject::create("Round")->addComponent<SmallRound>()) {}

    // Spawns so many animals and returns their places.
    std::vector<Vec3> spawn(int count) {
        std::vector<Vec3> places;
        AnimalManager::Instance()->OnSpawn.add(spawns,
                                               [&](Animal* animal) { places.push_back(animal->object().position()); });
        RoundSpawns::AnimalList list;
        for (int16_t i = 0; i < count; ++i)
            list.push_back(
                std::make_shared<CSpawnedAnimalInfo>(CSpawnedAnimalInfo{.SpawnID = i, .AnimalID = 1001, .HP = 1}));
        spawns->PreloadSpawnData(list, 1);
        spawns->startRoutine(spawns->SpawnAnimals());
        // Spawning is a routine spread over frames, so the list of places is complete only once
        // the data counts as loaded.
        EXPECT_TRUE(playUntil([&] { return spawns->IsLoadSpawnData(); }));
        return places;
    }

    SmallRound* spawns;
};

}  // namespace

TEST_F(RoundSpawnsTest, DrawsEachPlaceOnceBeforeAnyAgain) {
    spawns->use("[" + place("Spawn1", 0, 0) + "," + place("Spawn2", 10, 0) + "," + place("Spawn3", 20, 0) + "]");
    // The numbers for each animal: one for its spawn point, if there is a choice, and two for the place around it.
    Utility::SetRandValueInfo({10000, 0, 0, 0, 0, 0, 0, 0, 5000, 0, 0, 0, 0, 0, 3000});
    std::vector<float> xs;
    for (const Vec3 at : spawn(5)) xs.push_back(at.x);
    EXPECT_THAT(xs, ElementsAre(20, 0, 10, 0, 10));
    EXPECT_EQ(Utility::RandomRange(0.0f, 1.0f), 0.3f) << "no other number was drawn";
}

TEST_F(RoundSpawnsTest, PutsAnimalsSomewhereInTheArea) {
    spawns->use("[" + place("Spawn1", 0, 1) + "," + place("Spawn2", 10, 1) + "]");
    // 10000 picks the second point; 2500 and 7500 then shift it by -0.5 and 0.5 within an area
    // reaching 1 to each side, giving 9.5 and 0.5. The last two numbers mean the middle, so the
    // other animal stands exactly on its point.
    Utility::SetRandValueInfo({10000, 2500, 7500, 5000, 5000});
    const std::vector<Vec3> places = spawn(2);
    ASSERT_EQ(places.size(), 2);
    EXPECT_EQ(places[0], Vec3(9.5f, 0, 0.5f));
    EXPECT_EQ(places[1], Vec3(0, 0, 0));
}

TEST_F(RoundSpawnsTest, PrefersPlacesOutOfSight) {
    SceneObject::create("Eye")->addComponent<Camera>()->object().setPosition({0, 0, -10});
    spawns->use("[" + place("Spawn1", 0, 0) + "," + place("Spawn2", 100, 0) + "]");
    // Both animals go to the far point: using a hidden place twice is preferred to using one in
    // view.
    for (const Vec3 at : spawn(2)) EXPECT_EQ(at.x, 100);
}
