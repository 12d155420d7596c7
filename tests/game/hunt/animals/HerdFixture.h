/*
 * Puts a chosen list of animals on a hunting ground and moves the world on in equal frames.
 * begin() loads the ground and calls spawn(), which hands a made-up spawn list to the round, runs
 * its spawn routine and keeps the resulting animals. A test may call spawn() again on the same
 * ground after clearing the manager.
 */
#pragma once

// Animals on the shipped hunting grounds, with a fixed time step and random seed.

#include "engine/base/Random.h"
#include "engine/physics/Physics.h"
#include "game/hunt/HuntFixture.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/shots/PlayerManager.h"

namespace archery {

class HerdTest : public HuntTest {
protected:
    static constexpr double Frame = 1 / 30.0;
    static constexpr int Deer = 1003, Rabbit = 1001, Duck = 2001, Moose = 2003, Bear = 3003, Boar = 4001, Wolf = 5002;

    HerdTest() {
        CommonDefine::Initialize();
        AccountManager::Instance().SetTutorialStep(ETutorialStep::SoloMode, false);
        // The physics advances through this hook, by the seconds that the world passes to it.
        world.onPhysics = [](float seconds) { Physics::Instance().step(seconds); };
    }

    static AnimalManager& manager() { return *AnimalManager::Instance(); }

    template <class Condition>
    bool runUntil(double seconds, Condition condition) {
        // The condition is tested before each frame and once more when the time is up, so the
        // effect of the last frame still counts.
        for (const double end = world.clock().time + seconds; world.clock().time < end; world.frame(Frame))
            if (condition()) return true;
        return condition();
    }
    void run(double seconds) {
        runUntil(seconds, [] { return false; });
    }

    // Loads the stage and spawns animals of these kinds. Their spawn ids count from 1.
    void begin(int stage, const std::vector<int>& kinds, int hp = 100) {
        seedRandom(7);
        round().LoadMainMap(stage);
        if (!waitUntilLoaded()) throw std::runtime_error("the ground is missing");
        spawn(kinds, hp);
    }
    void spawn(const std::vector<int>& kinds, int hp = 100) {
        RoundSpawns::AnimalList list;
        for (const int kind : kinds)
            list.push_back(std::make_shared<CSpawnedAnimalInfo>(
                CSpawnedAnimalInfo{.SpawnID = static_cast<int16_t>(list.size() + 1), .AnimalID = kind, .HP = hp}));
        round().PreloadSpawnData(list, 1);
        playUntil([] { return round().IsPreloadComplete(); });
        // Drops the random numbers used up by loading, so that a spawn after begin() and a later
        // one alone draw the same sequence.
        seedRandom(7);
        world.clock().time = 10;  // the same moment in every run
        round().startRoutine(round().SpawnAnimals());
        runUntil(2, [] { return round().IsLoadSpawnData(); });
        animals = manager().ListAnimals();
        // The result of the wait above is not used; a spawn that is late or fails shows here as a
        // wrong count.
        if (animals.size() != kinds.size()) throw std::runtime_error("animals are missing");
    }

    std::vector<Ref<Animal>> animals;
};

}  // namespace archery
