/*
 * Tests small components that act on the physics settings, on collisions or on their own object's
 * position and direction. Each test has its own World and either runs single frames of 0.1 seconds
 * or triggers the effect directly. Objects whose component needs data at its start are kept
 * inactive until that data is set.
 */
#include <gtest/gtest.h>

#include "engine/model/ModelView.h"
#include "engine/object/World.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Ragdoll.h"
#include "engine/physics/RigidBody.h"
#include "hunt/animals/BaseAnimalTorsoCollsionEnter.h"
#include "hunt/scenery/CameraFollow.h"
#include "hunt/scenery/CameraLookAt.h"
#include "hunt/scenery/FixedUpdateDeltaTimeChangeObject.h"
#include "hunt/scenery/GravityChangeObject.h"

using namespace archery;

namespace {

TEST(SceneComponents, PhysicsSettingsAreRestoredWhicheverObjectIsDestroyedFirst) {
    World world;
    Vec3& gravity = Physics::Instance().gravity;
    const Vec3 before = gravity;
    const auto change = [&](float y) {
        SceneObject* object = SceneObject::create("gravity");
        // Inactive while it is set up, so that the component does not start before changeGravity
        // has its value.
        object->setActive(false);
        object->addComponent<GravityChangeObject>()->changeGravity = {0, y, 0};
        object->setActive(true);
        return object;
    };
    SceneObject *first = change(-1), *second = change(-2);
    EXPECT_EQ(gravity.y, -2);
    second->destroyNow();
    first->destroyNow();
    EXPECT_EQ(gravity, before);

    // Now the older object goes first. The -2 of the younger one must stay in force, and the end
    // must bring back the original value, not the -1 that was in force when the younger one
    // started.
    first = change(-1), second = change(-2);
    first->destroyNow();
    EXPECT_EQ(gravity.y, -2);
    second->destroyNow();
    EXPECT_EQ(gravity, before) << "the original gravity is restored";

    const float step = world.clock().fixedStep();
    auto* steps = SceneObject::create("steps")->addComponent<FixedUpdateDeltaTimeChangeObject>();
    steps->object().destroyNow();
    EXPECT_EQ(world.clock().fixedStep(), step);
}

TEST(SceneComponents, TheTorsoReportsOnlyCollisionsWithTheGround) {
    World world;
    SceneObject* animal = SceneObject::create("animal");
    animal->setActive(false);
    auto* view = animal->addComponent<ModelView>();
    view->model = Model::parse(readFile(fs::path(SOURCE_DIR) / "content/bundles/fox/Fox.glb").value(), "Fox");
    auto* ragdoll = animal->addComponent<Ragdoll>();
    auto* relay = animal->addComponent<BaseAnimalTorsoCollsionEnter>();
    animal->setActive(true);
    int calls = 0;
    relay->SetCallback([&] { ++calls; });
    auto* other = SceneObject::create("other")->addComponent<CapsuleCollider>();
    // Calling the body's event by hand replaces a real collision, so no simulation has to run. The
    // same collider is ignored until it is tagged Ground and is then reported at each touch, not
    // just the first.
    auto& collide = ragdoll->bodies().front()->onCollisionEnter;
    collide(*other);
    EXPECT_EQ(calls, 0);
    other->object().tag = "Ground";
    collide(*other);
    collide(*other);
    EXPECT_EQ(calls, 2);
    // Taking the callback away must be allowed: the next collision may not call an empty function.
    relay->SetCallback(nullptr);
    collide(*other);
}

TEST(SceneComponents, FollowersKeepTheirTargetInSight) {
    World world;
    SceneObject* target = SceneObject::create("target");
    target->setPosition({0, 0, 10});
    auto* follow = SceneObject::create("follower")->addComponent<CameraFollow>();
    follow->target = target;
    follow->offset = {0, 0, -4};
    follow->SmoothSpeed = 5;
    auto* look = SceneObject::create("looker")->addComponent<CameraLookAt>();
    look->object().setPosition({10, 0, 10});
    look->SetTarget(target);
    world.frame(0.1);
    // The follower wants to be at 10 - 4 = 6 and covers 5 * 0.1 = half of the way in this frame,
    // so it gets from 0 to 3.
    EXPECT_NEAR(follow->object().position().z, 3, 1e-4f);
    EXPECT_NEAR(look->object().forward().z, 1, 1e-4f) << "not yet switched on";
    look->SetLookAt(true);
    world.frame(0.1);
    EXPECT_NEAR(look->object().forward().x, -1, 1e-4f);
    look->Clear();
    // The target is now straight ahead in z. A looker that still followed it would turn to x = 0,
    // so keeping -1 shows that Clear let go of it.
    target->setPosition({10, 0, 20});
    world.frame(0.1);
    EXPECT_NEAR(look->object().forward().x, -1, 1e-4f);
}

}  // namespace
