/*
 * Runs two tests on each of six grounds. The first only asks the mesh for places and paths: a
 * Scout goes from each home to its walking areas and along the nearest course, and keeps the worst
 * deviations. The second lets real agents run in a world, frame by frame, and adds up how far they
 * float, slide or turn on the spot. The totals are judged at the end, against limits that leave
 * room for small slips.
 */
#include <gtest/gtest.h>

#include "engine/navigation/HuntingGround.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/object/World.h"

using namespace engine;

namespace {

class EveryHuntingGround : public testing::TestWithParam<const char*> {};
// The lambda puts the ground's name into the name of each test.
INSTANTIATE_TEST_SUITE_P(All, EveryHuntingGround,
                         testing::Values("MapCanyon", "MapForest", "MapLake", "MapMeadow", "MapMountain",
                                         "MapSnowfield"),
                         [](const auto& info) { return info.param; });

// Looks for places and paths on a ground and keeps the worst deviations.
class Scout {
public:
    // Keeps a reference, so the ground must outlive the scout.
    explicit Scout(const HuntingGround& ground) : m_ground(ground) {}

    Vec3 find(Vec3 wanted) {
        // The height is dropped, so only the horizontal distance tells how far the mesh was from
        // the place wanted.
        wanted.y = 0;  // as the game does
        Vec3 found(0);
        EXPECT_TRUE(m_ground.mesh->samplePosition(wanted, NavMesh::Unlimited, NavMesh::Walkable, found));
        aside = std::max(aside, HuntingGround::horizontalDistance(found, wanted));
        return found;
    }

    void go(const std::string& who, Vec3 from, Vec3 to) {
        m_ground.mesh->findPath(from, to, NavMesh::Walkable, m_path);
        float length = 0;
        // Starts at 1 because each length needs the corner before it; a path with fewer than two
        // corners has length 0.
        for (size_t i = 1; i < m_path.corners.size(); ++i)
            length += HuntingGround::horizontalDistance(m_path.corners[i - 1], m_path.corners[i]);
        EXPECT_EQ(m_path.status, NavMeshPath::Status::Complete) << who << " to " << to.x << ", " << to.z;
        // A path of 42 m between places 30 m apart is a detour of 12 m.
        detour = std::max(detour, length - HuntingGround::horizontalDistance(from, to));
        ++paths;
    }

    int paths = 0;
    float aside = 0, detour = 0;

private:
    const HuntingGround& m_ground;
    NavMeshPath m_path;
};

TEST_P(EveryHuntingGround, LetsAnimalsGoWhereTheyWant) {
    const HuntingGround ground(GetParam());
    Scout scout(ground);
    for (const auto& preset : ground.presets)
        for (const auto& home : preset.homes)
            for (const Vec3 corner : {Vec3(0), Vec3(1, 0, 1), Vec3(-1, 0, 1), Vec3(1, 0, -1), Vec3(-1, 0, -1)}) {
                // Tries the spawn place itself and the four corners of a box around it, at the
                // same height.
                const Vec3 start = scout.find(home.place + corner * home.around.extents);
                for (const auto& walk : home.walks)
                    for (const Vec3 side : {Vec3(1, 0, 1), Vec3(-1, 0, 1), Vec3(1, 0, -1), Vec3(-1, 0, -1)})
                        scout.go(home.name, start, scout.find(start + walk.center + side * walk.extents));
                // Chosen anew for each start, so two corners of one home may flee along different
                // courses.
                const auto& course = preset.nearestCourse(start);
                Vec3 from = start;
                // Six paths: one to the start of the course and five along it.
                for (int i = 0; i <= 5; ++i) {
                    const Vec3 next = scout.find(course.at(i));
                    scout.go(home.name + " fleeing", from, next);
                    from = next;
                }
            }
    // Had no preset been read, the deviations would be 0 and pass; the number of paths rules that
    // out.
    EXPECT_GT(scout.paths, 1000);
    EXPECT_LT(scout.aside, 3);    // metres from the place wanted
    EXPECT_LT(scout.detour, 25);  // metres more than the straight line
}

// One animal from each spawn point runs away.
TEST_P(EveryHuntingGround, CarriesRunningAnimalsOnItsSurface) {
    const HuntingGround ground(GetParam());
    World world;
    SceneObject::create("land")->addComponent<NavMeshSurface>()->mesh = ground.mesh;
    float floating = 0, distance = 0, sliding = 0;
    int steps = 0, turnsOnTheSpot = 0;
    for (const auto& home : ground.presets[0].homes) {
        SceneObject* const animal = SceneObject::create(home.name);
        auto* const agent = animal->addComponent<NavMeshAgent>();
        // The path ends seven metres before each point, so the next destination is set while the
        // animal is still running.
        agent->speed = agent->stoppingDistance = 7;
        agent->autoBraking = agent->updateUpAxis = false;
        agent->warp(home.place);
        const auto& course = ground.presets[0].nearestCourse(home.place);
        for (int next = 0; next <= 5; ++next) {
            ASSERT_TRUE(agent->setDestination(course.at(next)));
            for (int frame = 0; agent->hasPath(); ++frame, ++steps) {
                // 1200 frames are 20 seconds, enough for about 140 m at this speed.
                ASSERT_LT(frame, 1200) << home.name << " never arrives";
                const Vec3 before = animal->position(), ahead = animal->forward();
                world.frame(1 / 60.0);
                const Vec3 place = animal->position(), step = (place - before) * Vec3(1, 0, 1);
                // For small angles the difference of two unit vectors is about the angle in
                // radians.
                const float length = glm::length(step), turn = glm::length(animal->forward() - ahead);
                distance += length;
                // 0.97 is the cosine of about 14 degrees. A step of length 0 has no direction and
                // would divide by zero.
                if (length > 0 && glm::dot(step / length, animal->forward()) < 0.97f) sliding += length;
                // A turn of 0.05 counts when the step is shorter than 1 cm; a full step here is
                // almost 12 cm.
                turnsOnTheSpot += turn > 0.005f && length < turn * 0.2f;
                if (frame % 10 == 0) floating = std::max(floating, ground.distanceToGround(place));
            }
        }
        // Removed at once, so that the next animal has nobody to avoid.
        animal->destroyNow();
    }
    EXPECT_GT(distance, 200);
    EXPECT_LT(floating, 0.07f);  // metres, reached only in gaps that steep faces leave
    EXPECT_LT(sliding, distance * 0.01f);
    EXPECT_LE(turnsOnTheSpot, steps / 20);
}

}  // namespace
