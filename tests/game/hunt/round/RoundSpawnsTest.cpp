#include <gmock/gmock.h>

#include "core/SharedRandom.h"
#include "engine/object/ObjectDocument.h"
#include "game/hunt/HuntFixture.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/round/RoundSpawns.h"

using namespace archery;
using testing::ElementsAre;

namespace {

class SmallPreset : public RoundSpawns {
public:
    void use(const std::string& spawns, const std::string& courses = "[]", bool isTutorial = false) {
        const ObjectDocument document(parseJson(R"({"format": 1, "name": "Preset", "components": [{"type": "BasePreset",
            "data": {"SpawnParent": "#Spawns", "CourseParent": "#Courses"}}],
            "children": [{"name": "Spawns", "children": )" +
                                                spawns + R"(}, {"name": "Courses", "children": )" + courses + "}]}"),
                                      "Test");
        SceneObject* root = document.build(nullptr);
        root->setActive(true);
        m_CurrPreset = root->getComponent<BasePreset>();
        m_isTutorial = isTutorial;
    }
};

std::string place(const std::string& name, float x, float reach, const std::string& more = {}) {
    return log::join(R"({"name": ")", name, R"(", "pos": [)", x, R"(, 0, 0], "components": [{"type": "SpawnInfo",
        "data": {"m_WalkBounds": {"center": [0, 0, 0], "extents": [)",
                     reach, ", 1, ", reach, "]}", more, "}}]}");
}

class RoundSpawnsTest : public HuntTest {
protected:
    RoundSpawnsTest() : spawns(SceneObject::create("Round")->addComponent<SmallPreset>()) {}

    // Where that many animals stand.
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
        EXPECT_TRUE(playUntil([&] { return spawns->IsLoadSpawnData(); }));
        return places;
    }

    SmallPreset* spawns;
};

}  // namespace

TEST_F(RoundSpawnsTest, DrawsEachPlaceOnceBeforeAnyAgain) {
    spawns->use("[" + place("Spawn1", 0, 0) + "," + place("Spawn2", 10, 0) + "," + place("Spawn3", 20, 0) + "]");
    // For each animal its place, if there is a choice, and where around it.
    Utility::SetRandValueInfo({10000, 0, 0, 0, 0, 0, 0, 0, 5000, 0, 0, 0, 0, 0, 3000});
    std::vector<float> xs;
    for (const Vec3 at : spawn(5)) xs.push_back(at.x);
    EXPECT_THAT(xs, ElementsAre(20, 0, 10, 0, 10));
    EXPECT_EQ(Utility::RandomRange(0.0f, 1.0f), 0.3f) << "no other number was drawn";
}

TEST_F(RoundSpawnsTest, PutsAnimalsSomewhereInTheArea) {
    spawns->use("[" + place("Spawn1", 0, 1) + "," + place("Spawn2", 10, 1) + "]");
    Utility::SetRandValueInfo({10000, 2500, 7500, 5000, 5000});
    const std::vector<Vec3> places = spawn(2);
    ASSERT_EQ(places.size(), 2);
    EXPECT_EQ(places[0], Vec3(9.5f, 0, 0.5f));
    EXPECT_EQ(places[1], Vec3(0, 0, 0));
}

TEST_F(RoundSpawnsTest, PrefersPlacesOutOfSight) {
    SceneObject::create("Eye")->addComponent<Camera>()->object().setPosition({0, 0, -10});
    spawns->use("[" + place("Spawn1", 0, 0) + "," + place("Spawn2", 100, 0) + "]");
    for (const Vec3 at : spawn(2)) EXPECT_EQ(at.x, 100);
}

TEST_F(RoundSpawnsTest, TheTutorialHasPlacesOfItsOwn) {
    const std::string hidden = R"({"name": "Tutorial", "active": false, "children": [)" +
                               place("Spawn7", 1, 0, R"(, "m_isTutorial": true)") + "]}";
    const auto count = [&] {
        spawns->SetCoruse();
        return spawns->ListSpawnInfos().size();
    };
    spawns->use("[" + place("Spawn1", 0, 0) + "," + hidden + "]");
    EXPECT_EQ(count(), 1);
    spawns->use("[" + place("Spawn1", 0, 0) + "," + hidden + "]", "[]", true);
    ASSERT_EQ(count(), 1);
    EXPECT_EQ(spawns->ListSpawnInfos().front()->SpawnIndex(), 7);
    spawns->use("[" + place("Spawn1", 0, 0) + "," + place("Spawn2", 0, 0) + "]", "[]", true);
    EXPECT_EQ(count(), 2) << "a preset without any";
}

TEST_F(RoundSpawnsTest, AnimalsFleeOnTheNearestWayOrTheOneThatClaimsThem) {
    const auto course = [](const std::string& name, float x, const std::string& zones) {
        return log::join(R"({"name": ")", name, R"(", "pos": [)", x, R"(, 0, 0], "components": [{"type": "CourseObject",
            "data": {"m_listCoursePos": ["#Courses/)",
                         name, "/1\", \"#Courses/", name, "/2\", \"#Courses/", name,
                         R"(/3"], "m_listFixCourseZone": [)", zones, R"(]}}],
            "children": [{"name": "1"}, {"name": "2", "pos": [0, 0, 10]}, {"name": "3", "pos": [0, 0, 20]}]})");
    };
    spawns->use("[]", "[" + course("A", 0, "") + "," + course("B", 10, "") + "," +
                          course("C", 50, R"({"center": [-48, 0, 0], "extents": [0.5, 5, 0.5]})") +
                          R"(, {"name": "Short", "components": [{"type": "CourseObject"}]}])");
    int way, segment;
    bool isBegin;
    EXPECT_FALSE(spawns->GetNearCoruseBezier({0, 0, 0}, way, segment, isBegin));
    EXPECT_EQ(way, -1);

    spawns->SetCoruse();
    EXPECT_EQ(spawns->GetNearCoruseBezier({5, 0, 9}, way, segment, isBegin)->m_vStart, Vec3(0, 0, 10));
    EXPECT_EQ(std::pair(way, segment), std::pair(0, 1)) << "of two at the same distance the first";
    spawns->GetNearCoruseBezier({6, 0, 1}, way, segment, isBegin);
    EXPECT_EQ(std::pair(way, segment), std::pair(1, 0));
    EXPECT_FALSE(isBegin);
    EXPECT_EQ(spawns->GetNearCoruseBezier({2, 0, 0}, way, segment, isBegin)->m_vStart, Vec3(50, 0, 0));
    EXPECT_TRUE(isBegin);
    EXPECT_EQ(spawns->GetNextCoruseBezier(way, segment + 1)->m_vStart, Vec3(50, 0, 10));
    EXPECT_FALSE(spawns->GetNextCoruseBezier(way, 2));
    EXPECT_FALSE(spawns->GetNextCoruseBezier(3, 0)) << "a single point is no way";
}

TEST_F(RoundSpawnsTest, AnimalsWanderToAnotherArea) {
    const auto area = [](float x, float reach) {
        return log::join(R"({"IdlwWalkBounds": {"center": [)", x, ", 0, 0], \"extents\": [", reach, ", 0, ", reach,
                         R"(]}, "IdleWalkTime": 5})");
    };
    spawns->use("[" +
                place("Spawn1", 0, 1,
                      R"(, "m_IdleWalkTime": 12, "m_listWalkIdles": [)" + area(1, 1) + "," + area(2, 0) + "," +
                          area(3, 1) + "]") +
                "," + place("Spawn2", 0, 1, R"(, "m_IdleWalkTime": 12, "m_listWalkIdles": [)" + area(2, 0) + "]") +
                "]");
    spawns->SetCoruse();
    SpawnInfo& wide = *spawns->ListSpawnInfos()[0];
    const IdleWalkBoundInfo start = wide.GetStartIdleWalkZone();
    EXPECT_EQ(start.IdleWalkTime, 12);
    Utility::SetRandValueInfo({5000, 10000, 10000, 0});  // the second has no size
    const IdleWalkBoundInfo third = wide.GetNextIdleWalkZone(start);
    EXPECT_EQ(third.center().x, 3);
    EXPECT_EQ(wide.GetNextIdleWalkZone(third).center().x, 1) << "not the same again";
    Utility::SetRandValueInfo({5000});
    EXPECT_EQ(wide.GetNextIdleWalkZone(third), third) << "nothing else was drawn in ten tries";

    SpawnInfo& narrow = *spawns->ListSpawnInfos()[1];
    EXPECT_EQ(narrow.GetStartIdleWalkZone().IdleWalkTime, 0);
    EXPECT_EQ(narrow.GetNextIdleWalkZone(start), start);
}
