/*
 * Plays hunts and lobby scenes with real animals to test AnimalManager. The hunting tests call
 * begin() to place animals, then hit, hide or move them and ask the manager about escape, aiming
 * and alarm. The lobby tests ask for animals directly and wait for their files, since a newer
 * request may arrive during loading. The last test repeats whole hunts and counts what remains in
 * the world and in physics.
 */
#include "data/tables/AnimalTables.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/physics/PhysicsWorld.h"
#include "game/hunt/animals/HerdFixture.h"
#include "hunt/animals/AnimalManager.h"

using namespace archery;

using AnimalManagerTest = HerdTest;

TEST_F(AnimalManagerTest, AfterAKillTheHuntEndsWhenTheEscapeTimeIsUp) {
    // Without any animals, the hunt does not count as over.
    EXPECT_FALSE(manager().CheckAnimalDieOrAllExcape());
    begin(1, {Deer, Rabbit, Bear});
    animals[0]->OnHit(false, false, 1000, Vec3(0), Vec3(0));
    EXPECT_FALSE(manager().CheckAnimalDieOrAllExcape());
    manager().GameEndExcape(false);
    const float end = manager().ExcapeEndTime();
    EXPECT_GT(end, 0);
    run(1);
    // A second call leaves the end time as it was, so the escape cannot be prolonged by repeating
    // it.
    manager().GameEndExcape(true);
    EXPECT_EQ(manager().ExcapeEndTime(), end);
    for (const auto& animal : animals) animal->SetActive(false);
    EXPECT_FALSE(manager().CheckAnimalDieOrAllExcape()) << "a dead animal has not escaped";

    // One animal was killed, so hiding the others is not enough: the answer turns true only when
    // the clock reaches the end time.
    ASSERT_TRUE(runUntil(25, [] { return manager().CheckAnimalDieOrAllExcape(); }));
    EXPECT_GE(static_cast<float>(world.clock().realTime), end);
    EXPECT_FALSE(manager().CheckAnimalDieOrAllExcape(true)) << "a kill is still being shown";

    manager().Clear();
    // Clear() also forgets the kill and resets the end time to 0.
    EXPECT_FALSE(manager().CheckAnimalDie());
    EXPECT_EQ(manager().ExcapeEndTime(), 0);
}

TEST_F(AnimalManagerTest, OnlyAnimalsThatCanStillBeHuntedAreMarked) {
    begin(1, {Deer, Rabbit, Bear});
    SceneObject& eye = SceneObject::create("eye")->addComponent<Camera>()->object();
    // The camera stands far to the side and looks straight along z, so the animals are outside its
    // view and each one that can still be hunted gets a mark.
    eye.setPosition({1000, 0, 0});
    eye.lookAt({1000, 0, 1000});
    const auto marks = [] {
        std::vector<Vec3> places;
        manager().GetAnimalOutViewport(places);
        return places.size();
    };
    EXPECT_EQ(marks(), 3);
    animals[0]->OnHit(false, false, 1000, Vec3(0), Vec3(0));
    EXPECT_EQ(marks(), 2);
    animals[1]->SetActive(false);
    EXPECT_EQ(marks(), 1) << "it has escaped";
}

TEST_F(AnimalManagerTest, TheXRayLightsUpOnlyWhatIsAimedAt) {
    begin(1, {Deer});
    run(0.1);
    SceneObject& eye = SceneObject::create("eye")->addComponent<Camera>()->object();
    eye.setPosition(animals[0]->HeadPos() + Vec3(0, 2, -10));
    const auto isLit = [&](Vec3 target, bool isXray) {
        eye.lookAt(target);
        Vec3 point;
        manager().CheckAnimalAim(point, isXray);
        // The outline's opacity is what shows the X-ray light; above 0 the animal is lit.
        return animals[0]->BaseAnimalInfo()->m_Renderer->outline.a > 0;
    };
    EXPECT_FALSE(isLit(animals[0]->HeadPos(), false));
    EXPECT_TRUE(isLit(animals[0]->HeadPos(), true));
    EXPECT_FALSE(isLit(animals[0]->HeadPos() + Vec3(0, 50, 0), true));
}

// The archer stands at the origin. An animal notices arrows that pass within ten metres and land at most ten metres
// short of it.
TEST_F(AnimalManagerTest, ANearMissAlarmsAllAnimals) {
    begin(6, {Deer, Rabbit});
    const auto isNoticed = [&](Vec3 animal, Vec3 arrowEnd) {
        // Starts a new round for each case, so an alarm raised by one case cannot carry over to
        // the next.
        manager().StartRound();
        animals[0]->object().setPosition(animal);
        // Far out of the arrow's reach, so this animal can only be alarmed through the other one.
        animals[1]->object().setPosition({0, 0, -500});
        manager().CheckDetect(Vec3(0), arrowEnd, Vec3(0));
        return manager().IsAllDetect();
    };
    // The arrow lands 11 metres short here, and 12 metres to the side in the next case. In the
    // third it has no length at all, and even an animal 5 metres away does not notice it. Landing
    // 8 metres short is close enough.
    EXPECT_FALSE(isNoticed({0, 0, 41}, {0, 0, 30}));
    EXPECT_FALSE(isNoticed({12, 0, 30}, {0, 0, 30}));
    EXPECT_FALSE(isNoticed({0, 0, 5}, {0, 0, 0}));
    EXPECT_TRUE(isNoticed({0, 0, 38}, {0, 0, 30}));
    for (const auto& animal : animals) EXPECT_EQ(animal->State(), AnimalState::Detected);
}

TEST_F(AnimalManagerTest, TheLobbyShowsTheAnimalThatWasAskedForLast) {
    const auto row = [](int id) { return DataManager::Instance().GetAnimalRef(id); };
    const auto shown = [] {
        std::vector<int> ids;
        for (const Animal* animal : engine::world().findComponents<Animal>()) ids.push_back(animal->AnimalID());
        return ids;
    };
    manager().CreateLobbyAnimal(row(Deer), LobbyAnimalType::AnimalBook, false);
    // Asked for while the deer may still be loading. Only the rabbit may appear, whichever file is
    // ready first.
    manager().CreateLobbyAnimal(row(Rabbit), LobbyAnimalType::AnimalBook, false);
    ASSERT_TRUE(playUntil([] { return manager().IsPreloadComplete(); }));
    // Adding 0 turns the constant into an int, so the vector has the same type as the one from
    // shown().
    EXPECT_EQ(shown(), std::vector{Rabbit + 0});
    manager().CreateLobbyAnimal(row(Deer), LobbyAnimalType::AnimalBook, false);
    // Nothing is waited for this time: the deer has to appear within the call and replace the
    // rabbit.
    EXPECT_EQ(shown(), std::vector{Deer + 0});

    Animal* const deer = world.findComponent<Animal>();
    run(30);
    EXPECT_EQ(deer->State(), AnimalState::Idle);
    manager().ClearLobby();
    run(0.1);
    EXPECT_TRUE(shown().empty());
}

TEST_F(AnimalManagerTest, AnAnimalThatCouldNotBeLoadedIsAskedForAgain) {
    CRefAnimal ghost{.AnimalID = 99, .ArtAssetID = "Ghost"};
    manager().CreateLobbyAnimal(&ghost, LobbyAnimalType::Profile, false);
    run(0.5);
    ghost.ArtAssetID = "Deer";
    // The ID is still 99 and only the asset name has changed. A manager that took the earlier
    // failed request for done would never show the animal.
    manager().CreateLobbyAnimal(&ghost, LobbyAnimalType::Profile, false);
    EXPECT_TRUE(playUntil([this] { return world.findComponent<Animal>() != nullptr; }));
}

TEST_F(AnimalManagerTest, HuntsOnOtherGroundsLeaveNothingBehind) {
    const auto count = [this] {
        PhysicsWorld& physics = Physics::Instance().world();
        size_t objects = 0;
        for (SceneObject* root : world.allRoots()) root->eachInTree([&](SceneObject&) { ++objects; });
        // The order matters below: index 0 counts scene objects, 1 navigation agents, 2 solids, 3
        // collision objects and 4 joints.
        return std::vector{objects, world.findComponents<NavMeshAgent>().size(), physics.solids.size(),
                           static_cast<size_t>(physics.bullet.getNumCollisionObjects()),
                           static_cast<size_t>(physics.bullet.getNumConstraints())};
    };
    std::vector<size_t> before;
    for (int change = 0; change < 10; ++change) {
        begin(change % 2 + 1, {Deer, Rabbit, Bear});
        animals[0]->OnHit(false, false, 1000, Vec3(0), Vec3(0));
        run(1);
        EXPECT_GT(count()[4], 0) << "the dead animal's body has joints";
        manager().ClearLoaded();
        round().Clear(true);
        run(0.1);
        // By then both grounds have been played once, so whatever stays loaded from a first visit
        // is part of the baseline. Eight more hunts must not add to it.
        if (change == 1) before = count();
    }
    EXPECT_EQ(count(), before);
    // Scene objects may remain, but agents, solids, collision objects and joints must all be gone.
    EXPECT_EQ(before[1] + before[2] + before[3] + before[4], 0);
}
