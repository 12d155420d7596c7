/*
 * Casts rays and balls at cubes whose hits can be worked out by hand, then at shipped models. The
 * fixture owns the world and one cube model that its colliders share, and the casts go through the
 * single Physics instance. A cast picks its colliders by a mask of layers, so a test can ask for
 * one of several overlapping cubes. Fields of a collider are set first and taken over by refresh,
 * while moving, scaling or switching its object needs no such call.
 */
#include <gtest/gtest.h>

#include <random>

#include "engine/base/Letters.h"
#include "engine/model/ModelView.h"
#include "engine/object/Layers.h"
#include "engine/object/World.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

using namespace engine;

namespace {

constexpr Vec3 Ahead{0, 0, 1}, Down{0, -1, 0};
constexpr float Far = Physics::Unlimited;

std::shared_ptr<Model> shipped(const std::string& file) {
    return Model::parse(readFile(fs::path(SOURCE_DIR) / "content/bundles" / file).value(), file);
}

// A cube from -1 to 1.
std::shared_ptr<Model> cube() {
    // Twelve separate triangles without shared vertices, two for each side.
    auto model = std::make_shared<Model>();
    ModelMesh& mesh = model->meshes.emplace_back();
    for (int axis = 0; axis < 3; ++axis)
        for (const float side : {-1.0f, 1.0f}) {
            const auto corner = [&](float u, float v) {
                Vec3 at;
                // Multiplying u by side mirrors the negative sides, so that the corners of each
                // triangle run counter-clockwise seen from outside. Without it three sides would
                // face inwards, and casts that hit only fronts would miss them.
                at[axis] = side, at[(axis + 1) % 3] = u * side, at[(axis + 2) % 3] = v;
                mesh.vertices.push_back({.position = at});
            };
            corner(-1, -1), corner(1, -1), corner(1, 1);
            corner(-1, -1), corner(1, 1), corner(-1, 1);
        }
    return model;
}

class PhysicsTest : public testing::Test {
protected:
    MeshCollider* addCube(Vec3 position, bool isConvex = true) {
        SceneObject* object = SceneObject::create("cube");
        object->setPosition(position);
        auto* collider = object->addComponent<MeshCollider>();
        collider->model = model;
        collider->isConvex = isConvex;
        collider->refresh();
        return collider;
    }

    // Declared before the other members, so the world exists before the physics are asked for and
    // outlives the shared model.
    World world;
    Physics& physics = Physics::Instance();
    std::shared_ptr<Model> model = cube();
};

void expectNear(Vec3 a, Vec3 b, float tolerance = 1e-4f) {
    EXPECT_LT(glm::distance(a, b), tolerance)
        << a.x << ' ' << a.y << ' ' << a.z << ", not " << b.x << ' ' << b.y << ' ' << b.z;
}

TEST_F(PhysicsTest, CastsHitTheNearestColliderOnTheirLayers) {
    MeshCollider* behind = addCube({0, 0, 20});
    MeshCollider* before = addCube({0, 0, 10});
    const int wall = layerNumber("Wall"), leaf = layerNumber("Leaf");
    before->object().setLayer(leaf);
    before->isTrigger = true;
    before->refresh();
    behind->object().setLayer(wall);

    // The direction has length 3, yet the distance is in world units: the cube around z = 10
    // begins at 9. The collider is a trigger, so casts report triggers as well.
    const PhysicsHit hit = physics.raycast(Vec3(0), Ahead * 3.0f, Far, ~0u);
    EXPECT_EQ(hit.collider, before);
    EXPECT_FLOAT_EQ(hit.distance, 9);
    expectNear(hit.point, {0, 0, 9});
    expectNear(hit.normal, -Ahead);
    EXPECT_EQ(physics.sphereCast(Vec3(0), 0.01f, Ahead, Far, layerMask("Wall")).collider, behind);
    // The front of the farther cube is at 19, just out of reach.
    EXPECT_FALSE(physics.raycast(Vec3(0), Ahead, 18.9f, layerMask("Wall")));
    EXPECT_FALSE(physics.raycast(Vec3(0), Ahead, Far, layerMask("Water")));
    // A direction of length zero hits nothing instead of giving an undefined distance.
    EXPECT_FALSE(physics.raycast(Vec3(0), Vec3(0), Far, ~0u));

    // Past the cube's edge and past its corner.
    const PhysicsHit edge = physics.sphereCast({1.3f, 0, 0}, 0.5f, Ahead, Far, ~0u);
    // The ball's centre passes the edge at 1.3 - 1 = 0.3. With a radius of 0.5 it touches when it
    // is still sqrt(0.25 - 0.09) = 0.4 before the front at 9.
    EXPECT_NEAR(edge.distance, 9 - 0.4f, 1e-4f);
    expectNear(edge.point, {1, 0, 9});
    // The centre is 0.4 off in both directions, so the corner is 0.57 away, more than the radius.
    EXPECT_FALSE(physics.sphereCast({1.4f, 1.4f, 0}, 0.5f, Ahead, Far, ~0u));
    // Exact over long distances, too.
    EXPECT_NEAR(physics.sphereCast({1.009f, 0, -3000}, 0.01f, Ahead, Far, ~0u).distance, 3009, 0.006f);
    // The cube ends at x = 1. The ball above overlaps it by 0.001 and hits; this one misses it by
    // 0.001.
    EXPECT_FALSE(physics.sphereCast({1.011f, 0, -3000}, 0.01f, Ahead, Far, ~0u));

    const auto& all = physics.sphereCastAll(Vec3(0), 1, Ahead, Far, ~0u);
    ASSERT_EQ(all.size(), 2u);
    // The hits are ordered by distance, not by creation, as the farther cube was added first.
    EXPECT_EQ(all[0].collider, before);
    EXPECT_EQ(all[1].collider, behind);
}

TEST_F(PhysicsTest, CollidersFollowTheirObjectsAndLeaveWithThem) {
    MeshCollider* box = addCube({0, 0, 10});
    SceneObject* cart = SceneObject::create("cart");
    box->object().setParent(cart);
    EXPECT_FLOAT_EQ(physics.raycast(Vec3(0), Ahead, Far, ~0u).distance, 9);
    cart->setPosition({0, 0, 5});
    cart->setLocalScale(Vec3(1, 1, 0.5f));
    // The cart puts the cube's centre at 5 + 0.5 * 10 = 10 and halves its depth, so its front is
    // at 9.5.
    EXPECT_FLOAT_EQ(physics.raycast(Vec3(0), Ahead, Far, ~0u).distance, 9.5f);
    box->setEnabled(false);
    EXPECT_FALSE(physics.raycast(Vec3(0), Ahead, Far, ~0u));
    box->setEnabled(true);
    EXPECT_TRUE(physics.raycast(Vec3(0), Ahead, Far, ~0u));
    cart->destroyNow();
    EXPECT_FALSE(physics.raycast(Vec3(0), Ahead, Far, ~0u));
}

// Both cubes contain the start, so distance cannot decide between them, and the order of enabling
// does. The hit point is then the start itself.
TEST_F(PhysicsTest, CastsFromInsideHitTheColliderEnabledFirstAtDistanceZero) {
    MeshCollider* first = addCube({0, 0, 0.5f});
    MeshCollider* second = addCube(Vec3(0));
    for (int round = 0; round < 2; ++round) {
        for (const float radius : {0.0f, 0.3f}) {
            const PhysicsHit hit = physics.sphereCast({0.1f, 0, 0}, radius, Ahead, 5, ~0u);
            EXPECT_EQ(hit.collider, round == 0 ? first : second);
            EXPECT_EQ(hit.distance, 0);
            expectNear(hit.point, {0.1f, 0, 0});
        }
        first->setEnabled(false);  // now it is the one switched on last
        first->setEnabled(true);
    }
    // Only the ball's rim is inside the cube, not its centre.
    EXPECT_EQ(physics.sphereCast({0, 1.2f, 0}, 0.3f, Ahead, 5, ~0u).distance, 0);
}

TEST_F(PhysicsTest, SurfacesAreHitOnlyFromTheirFrontUnlessAskedOtherwise) {
    MeshCollider* shell = addCube(Vec3(0), false);
    // From inside, a surface shows only the backs of its faces, so the ray passes through. A
    // convex cube would give a hit at distance 0 here.
    EXPECT_FALSE(physics.raycast(Vec3(0), Ahead, Far, ~0u));
    EXPECT_FLOAT_EQ(physics.raycast(Vec3(0), Ahead, Far, ~0u, Physics::Faces::Both).distance, 1);
    EXPECT_EQ(physics.raycast({0, 5, 0}, Down, Far, ~0u).collider, shell);
}

// Both must give the same result, although the faces of a hull are tested one by one and those of a surface by a tree.
TEST_F(PhysicsTest, ConvexHullsAndSurfacesGiveTheSameHits) {
    MeshCollider* hull = addCube(Vec3(0));
    MeshCollider* surface = addCube(Vec3(0), false);
    // Both boxes fill the same space, so each gets a layer of its own and is cast at separately.
    hull->object().setLayer(1);
    surface->object().setLayer(2);
    // A fixed seed repeats the same sequence in each run, so the round printed on a failure can be
    // found again.
    std::mt19937 chance(3);
    const auto random = [&] { return std::uniform_real_distribution<float>(-1, 1)(chance); };
    int hits = 0;
    for (int i = 0; i < 2000; ++i) {
        for (MeshCollider* box : {hull, surface}) {
            box->object().setRotation(fromEuler(Vec3(i, 2 * i, 3 * i)));
            box->object().setLocalScale(Vec3(1, 0.2f + i % 7, 3));
        }
        const Vec3 from = Vec3(random(), random(), random()) * 30.0f;
        // Aims from somewhere within 30 units at a point within 4 units of the centre on each
        // axis, so that many casts hit. The length of the direction varies, too.
        const Vec3 towards = Vec3(random(), random(), random()) * 4.0f - from;
        // Every third round is a plain ray.
        const float radius = i % 3 == 0 ? 0 : std::abs(random());
        const PhysicsHit a = physics.sphereCast(from, radius, towards, 100, 1 << 1);
        const PhysicsHit b = physics.sphereCast(from, radius, towards, 100, 1 << 2);
        if (a && a.distance == 0) continue;  // the ball starts inside, and only a hull has an inside
        ASSERT_EQ(bool(a), bool(b)) << i;
        if (!a) continue;
        ++hits;
        ASSERT_NEAR(a.distance, b.distance, 1e-3f) << i;
        // At this distance the ball just touches the point.
        EXPECT_NEAR(glm::distance(from + glm::normalize(towards) * a.distance, a.point), radius, 1e-3f) << i;
    }
    // Guards against a test that passes because nearly all rounds were skipped.
    EXPECT_GT(hits, 500);
}

TEST_F(PhysicsTest, AnArrowGoesThroughTheDeersChestIntoItsHeart) {
    SceneObject* deer = SceneObject::create("deer");
    // The deer stays inactive until its model and position are set, so that activation finds both
    // in place.
    deer->setActive(false);
    ModelView* view = deer->addComponent<ModelView>();
    view->model = shipped("deer/Deer.glb");
    deer->addComponent<ModelColliders>();
    deer->setPosition({0, 0, 30});
    deer->setActive(true);
    const SceneObject& heart = *view->nodeObject("Heart");
    const auto mesh = static_cast<size_t>(heart.getComponent<MeshCollider>()->mesh);
    // The centre is given in the space of the mesh, so the heart's node has to carry it into the
    // world.
    const Vec3 at = heart.transformPoint(view->model->meshes.at(mesh).center);
    std::string tags;
    for (const PhysicsHit& hit : physics.sphereCastAll({-20, at.y, at.z}, 0.01f, {1, 0, 0}, 40, ~0u))
        tags += hit.collider->object().tag + ' ';
    // The hits come nearest first, so the chest must be the first thing met. The space after each
    // tag keeps a longer tag that merely begins with Chest from matching.
    EXPECT_TRUE(tags.starts_with("Chest ")) << tags;
    EXPECT_NE(tags.find("Heart"), std::string::npos) << tags;
}

TEST_F(PhysicsTest, EveryGroundCarriesTheArcherAndStopsArrows) {
    for (const char* name : {"Canyon", "Forest", "Lake", "Meadow", "Mountain", "Snowfield"}) {
        SCOPED_TRACE(name);
        const std::string map = std::string("Map") + name;
        SceneObject* ground = SceneObject::create(map);
        ground->setActive(false);
        ground->addComponent<ModelView>()->model = shipped(lowerCase(map) + "/" + map + "_hunt.glb");
        ground->addComponent<ModelColliders>();
        ground->setActive(true);
        // Only the layer of the ground is asked, so nothing on other layers can stop the ray on
        // its way down.
        const PhysicsHit below = physics.raycast({0, 100, 0}, Down, Far, layerMask("GroundObject"));
        ASSERT_TRUE(below);
        EXPECT_EQ(below.collider->object().tag, "Ground");
        // A convex hull would fill the valleys, and the archer would stand above them.
        EXPECT_FALSE(static_cast<MeshCollider*>(below.collider)->isConvex);
        // A normal with y above 0.7 means a slope of less than about 46 degrees.
        EXPECT_GT(below.normal.y, 0.7f);
        // The ground is a surface seen from behind here, so it must not stop the ray.
        EXPECT_FALSE(physics.raycast({0, -100, 0}, -Down, Far, layerMask("GroundObject")));
        int leaves = 0;
        for (const MeshCollider* collider : ground->getComponentsInChildren<MeshCollider>()) {
            leaves += collider->isTrigger;
            EXPECT_EQ(collider->isTrigger, collider->object().tag == "Leaf");
        }
        EXPECT_GT(leaves, 0);
        // The next ground takes the same place, and this one would get in the way of its casts.
        ground->destroyNow();
    }
}

}  // namespace
