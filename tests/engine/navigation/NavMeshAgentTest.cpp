/*
 * Lets agents walk over a small baked floor and checks how they arrive, brake, turn, avoid each
 * other and cope with long frames. The fixture builds the floor as a model, bakes it and hands the
 * mesh to a surface object in its world. agentAt then adds agents, which get a destination and
 * move only while run or world.frame lets time pass. Expected places follow from speed, time and
 * stopping distance.
 */
#include <gtest/gtest.h>

#include "engine/navigation/NavMeshAgent.h"
#include "engine/object/World.h"

using namespace engine;

namespace {

// A flat floor of 40 m by 40 m with a wall in its middle, from the left edge to x = 25.
class NavMeshAgentTest : public testing::Test {
protected:
    NavMeshAgentTest() {
        Model model;
        ModelMesh& mesh = model.meshes.emplace_back();
        // Adds a rectangle as two triangles. The order of their corners makes them face up; faces
        // that look down can't be walked on.
        const auto floor = [&](float left, float near, float right, float far) {
            for (const Vec2 at : {Vec2(left, near), Vec2(left, far), Vec2(right, far), Vec2(left, near),
                                  Vec2(right, far), Vec2(right, near)})
                mesh.vertices.push_back({.position = {at.x, 0, at.y}});
        };
        // The wall is a hole between the three rectangles, from x = 0 to 25 and z = 18 to 22,
        // where there is no floor.
        floor(0, 0, 40, 18);
        floor(25, 18, 40, 22);
        floor(0, 22, 40, 40);
        model.nodes.push_back({.name = "walk", .mesh = 0, .area = "Walkable"});
        surface = SceneObject::create("land")->addComponent<NavMeshSurface>();
        surface->mesh = NavMesh::parse(NavMesh::bake(model), "floor");
    }

    // The agent keeps its speed of 1 m/s to the end and stops one metre before its destination. A
    // heading of 0 looks along z, 90 along x.
    NavMeshAgent* agentAt(Vec3 place, float heading = 0) {
        NavMeshAgent* const agent = SceneObject::create("animal")->addComponent<NavMeshAgent>();
        agent->autoBraking = false;
        agent->speed = agent->stoppingDistance = 1;
        agent->warp(place);
        agent->object().setLocalEulerAngles({0, heading, 0});
        return agent;
    }
    void run(float seconds) {
        for (int i = 0; i < static_cast<int>(seconds * 60); ++i) world.frame(1 / 60.0);
    }

    // Constructed before the fixture's constructor body runs, which already creates objects in it.
    World world;
    NavMeshSurface* surface;
};

TEST_F(NavMeshAgentTest, ArrivesDropsItsPathAndStands) {
    // Starts 3 m above the floor, and warp must put it down on it.
    NavMeshAgent* const agent = agentAt({5, 3, 5});
    EXPECT_NEAR(agent->object().position().y, 0, 1e-4f);
    EXPECT_EQ(agent->remainingDistance(), 0);
    ASSERT_TRUE(agent->setDestination({5, 0, 10}));
    EXPECT_NEAR(agent->remainingDistance(), 5, 0.01f);
    // After 2 seconds it is near z = 7, with 3 m to go, which is more than its stopping distance.
    run(2);
    EXPECT_TRUE(agent->hasPath());
    EXPECT_NEAR(glm::length(agent->velocity()), 1, 0.01f);

    agent->setStopped(true);
    const Vec3 held = agent->object().position();
    run(1);
    EXPECT_EQ(agent->object().position(), held);
    EXPECT_TRUE(agent->hasPath());
    agent->setStopped(false);

    // About 2 seconds are left until z = 9, where the stopping distance ends the path; the third
    // is spare.
    run(3);
    EXPECT_FALSE(agent->hasPath());
    EXPECT_EQ(agent->velocity(), Vec3(0));
    EXPECT_NEAR(agent->object().position().z, 9.1f, 0.1f);

    // Without an enabled surface there is nothing to walk on, and both calls must say so.
    surface->setEnabled(false);
    EXPECT_FALSE(agent->setDestination({5, 0, 5}));
    EXPECT_FALSE(agent->warp({5, 0, 5}));
}

TEST_F(NavMeshAgentTest, BrakesForItsDestinationWhenAsked) {
    NavMeshAgent* const agent = agentAt({5, 0, 5});
    agent->autoBraking = true;
    agent->speed = 6;
    // With no stopping distance it has to slow down onto the point itself. At full speed the 10 m
    // take 1.7 seconds, so 4 leave time for braking.
    agent->stoppingDistance = 0;
    agent->setDestination({5, 0, 15});
    run(4);
    EXPECT_FALSE(agent->hasPath());
    EXPECT_NEAR(agent->object().position().z, 15, 0.1f);
}

TEST_F(NavMeshAgentTest, TurnsInACurveAndWalksRoundTheWall) {
    // Looks away from its destination, which lies behind the wall, so it has to turn round and
    // then pass the wall's end at x = 25.
    NavMeshAgent* const agent = agentAt({5, 0, 15}, 180);
    agent->speed = 4;
    agent->setDestination({5, 0, 25});
    float widest = 0;
    for (int i = 0; i < 60 * 20 && agent->hasPath(); ++i) {
        const Vec3 before = agent->object().position(), ahead = agent->object().forward();
        world.frame(1 / 60.0);
        const Vec3 place = agent->object().position();
        const float step = glm::distance(place, before), turn = glm::length(agent->object().forward() - ahead);
        EXPECT_LE(turn, glm::radians(agent->angularSpeed) / 60 + 0.001f);
        // At most 4 radians per metre, which is a curve with a radius of at least 25 cm.
        EXPECT_LE(turn, step * 4 + 0.001f) << "turns on the spot at " << place.x << ", " << place.z;
        // The step may differ from the heading by about 18 degrees, the angle whose cosine is
        // 0.95.
        EXPECT_GE(glm::dot(place - before, agent->object().forward()), step * 0.95f - 0.0001f) << "slides";
        EXPECT_FALSE(place.x < 25 && place.z > 18 && place.z < 22) << "walks through the wall";
        widest = std::max(widest, place.x);
    }
    EXPECT_FALSE(agent->hasPath());
    EXPECT_GT(widest, 25);
}

TEST_F(NavMeshAgentTest, TheAgentWithTheHigherPriorityNumberMakesWay) {
    // Only the second agent's number changes, the first keeps its default. With 50 the second must
    // swerve by more than 10 cm, with 40 it must hold its line.
    for (const int number : {40, 50}) {
        // They face each other and swap places, so they would collide near x = 10.
        NavMeshAgent* const one = agentAt({5, 0, 5}, 90);
        NavMeshAgent* const other = agentAt({15, 0, 5}, 270);
        other->avoidancePriority = number;
        one->setDestination({15, 0, 5});
        other->setDestination({5, 0, 5});
        float nearest = 100, aside = 0;
        // Undisturbed, each needs about 9 seconds for its 9 m; the rest is for making way.
        for (int i = 0; i < 60 * 15; ++i) {
            world.frame(1 / 60.0);
            nearest = std::min(nearest, glm::distance(one->object().position(), other->object().position()));
            aside = std::max(aside, std::abs(other->object().position().z - 5));
        }
        EXPECT_GT(nearest, one->radius + other->radius);
        EXPECT_EQ(aside > 0.1f, number == 50);
        EXPECT_FALSE(one->hasPath() || other->hasPath());
        // Both go, or they would stand in the way of the second round.
        one->object().destroyNow();
        other->object().destroyNow();
    }
}

TEST_F(NavMeshAgentTest, ArrivesBesideSomeoneWhoStandsThere) {
    agentAt({10, 0, 5});
    NavMeshAgent* const agent = agentAt({5, 0, 5}, 90);
    agent->setDestination({10, 0, 5});
    run(10);
    EXPECT_FALSE(agent->hasPath());
    // The stopping distance alone would let it come to x = 9; the one standing there keeps it
    // further away.
    EXPECT_LT(agent->object().position().x, 9);
    // A third agent is placed on the occupied spot and must be moved more than a metre aside.
    EXPECT_GT(glm::distance(agentAt({10, 0, 5})->object().position(), {10, 0, 5}), 1) << "one appears in the other";
}

TEST_F(NavMeshAgentTest, LongFramesLeadToTheSamePlace) {
    NavMeshAgent* const agent = agentAt({5, 0, 5}, 180);
    agent->speed = 5;
    agent->setDestination({20, 0, 10});
    // Three frames of 0.3 seconds and 54 of a sixtieth both make 0.9 seconds, or up to 4.5 m.
    for (int i = 0; i < 3; ++i) world.frame(0.3);
    const Vec3 place = agent->object().position();
    // Place and heading are both reset, so that the second run begins like the first.
    agent->warp({5, 0, 5});
    agent->object().setLocalEulerAngles({0, 180, 0});
    agent->setDestination({20, 0, 10});
    for (int i = 0; i < 54; ++i) world.frame(1 / 60.0);
    EXPECT_LT(glm::distance(place, agent->object().position()), 0.3f);
}

}  // namespace
