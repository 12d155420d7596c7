/*
 * Lets a capsule and whole animals fall onto a wavy slope and checks how they move, collide and
 * come to rest. SetUp builds the slope from the same height function that the checks use later. An
 * animal is first made alive and posed by a clip, then fall hands it over to its bodies, in that
 * order, since the bodies take over the pose. The tests then step the world in short runs until
 * the torso sleeps or the time is up.
 */
#include <gtest/gtest.h>

#include "engine/base/Letters.h"
#include "engine/model/ModelView.h"
#include "engine/object/World.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Ragdoll.h"
#include "engine/physics/RigidBody.h"

using namespace engine;

namespace {

// The height of a wavy slope.
float heightAt(float x, float z) {
    // The ground drops by 1 for every 4 units to the right, and the waves add or take at most
    // 0.15.
    return -0.25f * x + 0.15f * std::sin(1.3f * z) * std::sin(0.9f * x);
}

class BodyTest : public testing::Test {
protected:
    void SetUp() override {
        auto land = std::make_shared<Model>();
        ModelMesh& mesh = land->meshes.emplace_back();
        const auto corner = [&](int x, int z) {
            const auto right = static_cast<float>(x), ahead = static_cast<float>(z);
            mesh.vertices.push_back({.position = {right, heightAt(right, ahead), ahead}});
        };
        for (int x = -20; x < 20; ++x)
            for (int z = -20; z < 20; ++z) {
                // Both triangles are wound so that their fronts face up; bodies and casts come
                // from above. Between the grid points the mesh is flat, so it differs a little
                // from heightAt, and the checks need a tolerance.
                corner(x, z), corner(x, z + 1), corner(x + 1, z + 1);
                corner(x, z), corner(x + 1, z + 1), corner(x + 1, z);
            }
        SceneObject* ground = SceneObject::create("ground");
        ground->tag = "Ground";
        auto* collider = ground->addComponent<MeshCollider>();
        collider->model = land;
        collider->isConvex = false;
        collider->refresh();
    }
    void run(float seconds) {
        // Time is rounded up to whole frames of a 60th of a second.
        for (float time = 0; time < seconds; time += 1 / 60.0f) world.frame(1 / 60.0);
    }

    World world;
};

TEST_F(BodyTest, ABodyFallsReportsItsCollisionAndComesToRest) {
    SceneObject* ball = SceneObject::create("ball");
    ball->setPosition({0, 3, 0});
    auto* collider = ball->addComponent<CapsuleCollider>();
    collider->height = 1;
    collider->refresh();
    auto* body = ball->addComponent<RigidBody>();
    body->drag = 3;
    body->isKinematic = true;
    body->refresh();
    std::vector<std::string> met;
    body->onCollisionEnter.add(body, [&](Collider& other) { met.push_back(other.object().tag); });
    run(0.5f);
    // A kinematic body hangs in the air where it was put, and it does not fall asleep there
    // either.
    EXPECT_EQ(ball->position().y, 3);
    EXPECT_FALSE(body->isSleeping());

    body->isKinematic = false;
    body->refresh();
    // Pushed at its own position, the body takes over the whole velocity.
    body->addVelocityAt({0, 0, 2}, ball->position());
    EXPECT_FLOAT_EQ(body->velocity().z, 2);
    run(0.3f);
    EXPECT_LT(body->velocity().y, -1);
    EXPECT_TRUE(met.empty());
    run(6);
    // The ball keeps touching the ground for seconds, but entering is reported only once.
    EXPECT_EQ(met, std::vector<std::string>{"Ground"});
    EXPECT_GT(ball->position().z, 0.1f);
    const Vec3 at = ball->position();
    EXPECT_NEAR(at.y - heightAt(at.x, at.z), 0.5f, 0.1f);
    EXPECT_NEAR(body->closestPointOnBounds(at + Vec3(9, 0, 0)).x, at.x + 0.5f, 0.05f);
}

class DeadAnimal : public BodyTest, public testing::WithParamInterface<const char*> {
protected:
    // Leaves a living animal in the pose that the clip has at 0.2 seconds. The clip must exist in
    // the model of each animal, as the result of findClip is used at once.
    void make(Vec3 position, const char* clip) {
        const std::string name = GetParam();
        SceneObject* animal = SceneObject::create(name);
        animal->setActive(false);
        view = animal->addComponent<ModelView>();
        view->model = Model::parse(
            readFile(fs::path(SOURCE_DIR) / "content/bundles" / lowerCase(name) / (name + ".glb")).value(), name);
        ragdoll = animal->addComponent<Ragdoll>();
        animal->setPosition(position);
        animal->setActive(true);
        view->model->findClip(clip)->pose(0.2f, view->pose());
        view->applyPose();
        run(0.1f);
    }
    void fall() {
        // Steps of 0.005 seconds, 200 a second, for the joined bodies.
        world.clock().setFixedStep(0.005f);
        // Moves the bodies to the drawn pose before they are let go, so that the animal starts to
        // fall from where it is seen.
        ragdoll->matchModelPose();
        for (const auto& body : ragdoll->bodies()) {
            // The capsules are off while the animal lives and have to be switched on together with
            // the release of the bodies.
            EXPECT_FALSE(body->object().getComponent<CapsuleCollider>()->isEnabled());
            body->object().getComponent<CapsuleCollider>()->setEnabled(true);
            body->isKinematic = false;
            body->drag = 2;
            body->refresh();
        }
    }
    Vec3 axis(const char* node, Vec3 direction) const {
        const auto index = static_cast<size_t>(view->model->findNode(node));
        // A fourth component of 0 leaves out the node's position, and normalising removes its
        // scale.
        return glm::normalize(Vec3(view->nodeMatrices()[index] * Vec4(direction, 0)));
    }

    ModelView* view = nullptr;
    Ragdoll* ragdoll = nullptr;
};

TEST_P(DeadAnimal, LiesOnItsSide) {
    for (const Vec3 push : {Vec3(0), Vec3(50, 0, 0), Vec3(-50, 0, 0), Vec3(0, 0, 50), Vec3(0, 0, -50)}) {
        make({0, 0.05f, -5}, "Idle1");
        fall();
        RigidBody& torso = *ragdoll->bodies().front();
        torso.addVelocityAt(push, torso.object().position());
        float seconds = 0;
        // Looks every tenth of a second whether the torso sleeps, and gives up after 5 seconds.
        for (; seconds < 5 && !torso.isSleeping(); seconds += 0.1f) run(0.1f);
        EXPECT_LT(seconds, 3) << "it does not come to rest";
        // Below 0.65 the hips are tilted by more than 49 degrees from upright.
        EXPECT_LT(axis("hips", {0, 1, 0}).y, 0.65f) << "it crouches, pushed to " << push.x << ", " << push.z;
        view->object().destroy();
        // Gives the animal time to disappear before the next one is made at the same place.
        run(0.1f);
    }
}

TEST_P(DeadAnimal, ComesToRestOnTheGroundInOnePiece) {
    make({0, 0.05f, 0}, "Run");
    const std::vector<Mat4> alive = view->nodeMatrices();
    const std::vector<NodeTransform> pose = view->pose();

    ASSERT_GT(ragdoll->bodies().size(), 10u);
    fall();
    // A single physics step, so a larger shift would come from the change to the bodies, not from
    // falling. Column 3 of a matrix is the position.
    world.frame(0.005);
    for (size_t i = 0; i < alive.size(); ++i)
        EXPECT_LT(glm::distance(view->nodeMatrices()[i][3], alive[i][3]), 0.02f) << "it jumps";

    RigidBody& torso = *ragdoll->bodies().front();
    torso.addVelocityAt({50, 0, 0}, torso.object().position());
    float seconds = 0;
    for (; seconds < 5 && !torso.isSleeping(); seconds += 0.1f) run(0.1f);
    EXPECT_LT(seconds, 5) << "it does not come to rest";
    for (size_t i = 0; i < pose.size(); ++i)
        if (view->model->nodes[i].parent > 0) {
            // Joints may turn but not shift, so the local positions stay exactly equal. Node 0 and
            // its direct children are left out of this.
            EXPECT_EQ(view->pose()[i].position, pose[i].position) << "a stretched bone";
        }
    for (size_t i = 0; i < ragdoll->bodies().size(); ++i) {
        const SceneObject& body = ragdoll->bodies()[i]->object();
        const Vec3 at = body.position();
        EXPECT_GT(at.y, heightAt(at.x, at.z) - 0.05f) << "below the ground";
        EXPECT_LT(at.y, heightAt(at.x, at.z) + 0.8f) << "in the air";
        EXPECT_LT(glm::length(at), 5) << "too far away";
    }
}

// The last argument ends each test's name with the animal instead of a number.
INSTANTIATE_TEST_SUITE_P(Ragdoll, DeadAnimal, testing::Values("Deer", "Rabbit", "Raccoon", "Duck", "Bear", "Moose"),
                         [](const auto& info) { return std::string(info.param); });

}  // namespace
