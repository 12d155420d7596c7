/*
 * Checks how a hunting ground picks spawn points, flight courses and areas to wander in. Each test
 * hands a small preset written as JSON to SmallGround and then queries the ground or its spawn
 * points. Random choices are fixed beforehand, so that the areas drawn are known.
 */
#include <gtest/gtest.h>

#include "core/SharedRandom.h"
#include "engine/object/World.h"
#include "game/hunt/ground/SmallPreset.h"
#include "hunt/ground/HuntingGround.h"

using namespace archery;

namespace {

class SmallGround : public HuntingGround {
public:
    // The preset has to be set before findCourses, which collects the courses from it. Calling
    // this again replaces the preset of the call before.
    void use(const std::string& spawns, const std::string& courses = "[]", bool isTutorial = false) {
        m_CurrPreset = makePreset(spawns, courses);
        m_isTutorial = isTutorial;
        findCourses();
    }
};

struct HuntingGroundTest : testing::Test {
    World world;
    SmallGround ground;
};

}  // namespace

TEST_F(HuntingGroundTest, TheTutorialHasItsOwnSpawnPoints) {
    // The tutorial's point lies under an inactive parent, so it has to be found although it is not
    // active in the world.
    const std::string hidden = R"({"name": "Tutorial", "active": false, "children": [)" +
                               place("Spawn7", 1, 0, R"(, "m_isTutorial": true)") + "]}";
    ground.use("[" + place("Spawn1", 0, 0) + "," + hidden + "]");
    EXPECT_EQ(ground.ListSpawnInfos().size(), 1);
    ground.use("[" + place("Spawn1", 0, 0) + "," + hidden + "]", "[]", true);
    ASSERT_EQ(ground.ListSpawnInfos().size(), 1);
    EXPECT_EQ(ground.ListSpawnInfos().front()->SpawnIndex(), 7);
    ground.use("[" + place("Spawn1", 0, 0) + "," + place("Spawn2", 0, 0) + "]", "[]", true);
    EXPECT_EQ(ground.ListSpawnInfos().size(), 2) << "without tutorial places, all places are used";
}

TEST_F(HuntingGroundTest, AnimalsFleeOnTheNearestCourseOrTheOneOfTheirZone) {
    const auto course = [](const std::string& name, float x, const std::string& zones) {
        // Three points at z = 0, 10 and 20 make two segments. They are referred to by their path
        // below Courses, because each course has children of the same names.
        return log::join(R"({"name": ")", name, R"(", "pos": [)", x, R"(, 0, 0], "components": [{"type": "CourseObject",
            "data": {"m_listCoursePos": ["#Courses/)",
                         name, "/1\", \"#Courses/", name, "/2\", \"#Courses/", name,
                         R"(/3"], "m_listFixCourseZone": [)", zones, R"(]}}],
            "children": [{"name": "1"}, {"name": "2", "pos": [0, 0, 10]}, {"name": "3", "pos": [0, 0, 20]}]})");
    };
    int way, segment;
    bool isBegin;
    EXPECT_FALSE(ground.GetNearCoruseBezier({0, 0, 0}, way, segment, isBegin));
    EXPECT_EQ(way, -1);

    // The zone of C lies at 50 - 48 = 2 in the world, right beside A. A position in it has to lead
    // to C although A is much nearer.
    ground.use("[]", "[" + course("A", 0, "") + "," + course("B", 10, "") + "," +
                         course("C", 50, R"({"center": [-48, 0, 0], "extents": [0.5, 5, 0.5]})") +
                         R"(, {"name": "Short", "components": [{"type": "CourseObject"}]}])");
    // A and B are both 5 away in x, and z = 9 is closer to the start at 10 than to the one at 0.
    EXPECT_EQ(ground.GetNearCoruseBezier({5, 0, 9}, way, segment, isBegin)->m_vStart, Vec3(0, 0, 10));
    EXPECT_EQ(std::pair(way, segment), std::pair(0, 1)) << "of two at the same distance the first";
    ground.GetNearCoruseBezier({6, 0, 1}, way, segment, isBegin);
    EXPECT_EQ(std::pair(way, segment), std::pair(1, 0));
    EXPECT_FALSE(isBegin);
    EXPECT_EQ(ground.GetNearCoruseBezier({2, 0, 0}, way, segment, isBegin)->m_vStart, Vec3(50, 0, 0));
    // Set here, where the course comes from a zone, and not for the nearest course above.
    EXPECT_TRUE(isBegin);
    EXPECT_EQ(ground.GetNextCoruseBezier(way, segment + 1)->m_vStart, Vec3(50, 0, 10));
    EXPECT_FALSE(ground.GetNextCoruseBezier(way, 2));
    EXPECT_FALSE(ground.GetNextCoruseBezier(3, 0)) << "a single point makes no course";
}

TEST_F(HuntingGroundTest, AnimalsWanderToAnotherArea) {
    const auto area = [](float x, float reach) {
        return log::join(R"({"IdlwWalkBounds": {"center": [)", x, ", 0, 0], \"extents\": [", reach, ", 0, ", reach,
                         R"(]}, "IdleWalkTime": 5})");
    };
    ground.use("[" +
               place("Spawn1", 0, 1,
                     R"(, "m_IdleWalkTime": 12, "m_listWalkIdles": [)" + area(1, 1) + "," + area(2, 0) + "," +
                         area(3, 1) + "]") +
               "," + place("Spawn2", 0, 1, R"(, "m_IdleWalkTime": 12, "m_listWalkIdles": [)" + area(2, 0) + "]") + "]");
    SpawnInfo& wide = *ground.ListSpawnInfos()[0];
    const IdleWalkBoundInfo start = wide.GetStartIdleWalkZone();
    EXPECT_EQ(start.IdleWalkTime, 12);
    // The first call skips the area without size and takes the third. The second call draws the
    // third again, rejects it as the current one, and takes the first with the value 0.
    Utility::SetRandValueInfo({5000, 10000, 10000, 0});  // draws the second area, which has no size, then the third
    const IdleWalkBoundInfo third = wide.GetNextIdleWalkZone(start);
    EXPECT_EQ(third.center().x, 3);
    EXPECT_EQ(wide.GetNextIdleWalkZone(third).center().x, 1) << "not the same again";
    Utility::SetRandValueInfo({5000});
    EXPECT_EQ(wide.GetNextIdleWalkZone(third), third) << "ten tries have drawn no other valid area";

    SpawnInfo& narrow = *ground.ListSpawnInfos()[1];
    // Its one area has no size, so there is nowhere to wander: the time is 0 in spite of the 12
    // given, and the next zone is the one passed in.
    EXPECT_EQ(narrow.GetStartIdleWalkZone().IdleWalkTime, 0);
    EXPECT_EQ(narrow.GetNextIdleWalkZone(start), start);
}
