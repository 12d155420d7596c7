// Herds on the real hunting grounds, from their first walk to the end of their flight.

#include "engine/object/Layers.h"
#include "game/hunt/animals/HerdFixture.h"

using namespace archery;

namespace {

// Adds measurements to the fixture: where an animal stands, whether the herd has left and how near
// to the end of a course it is. makeWaterSolid() has to run after begin(), since it searches the
// models of the loaded ground.
struct Herd : HerdTest {
    // In the game, water has no colliders. These let look() measure its depth.
    void makeWaterSolid() {
        for (const ModelView* view : world.findComponents<ModelView>()) {
            for (size_t i = 0; view->model && i < view->model->nodes.size(); ++i) {
                const int mesh = view->model->nodes[i].mesh;
                // A negative index marks a node without a mesh, so it must be ruled out before the
                // lookup.
                if (mesh < 0 || view->model->meshes[static_cast<size_t>(mesh)].material != "water") continue;
                SceneObject* water = SceneObject::create("water");
                // Inactive until the collider knows its model and mesh.
                water->setActive(false);
                water->setLayer(layerNumber("Water"));
                // Column 3 of the matrix is the position of the node; its rotation and scale are
                // not taken over.
                water->setPosition(Vec3((view->object().worldMatrix() * view->nodeMatrices()[i])[3]));
                auto* surface = water->addComponent<MeshCollider>();
                surface->model = view->model;
                surface->mesh = mesh;
                // A convex hull would also span the land between the bends of a brook.
                surface->isConvex = false;
                water->setActive(true);
            }
        }
    }
    struct Stand {
        bool isOnGround;  // not in a tree or on a rock
        float above;      // height of the feet above the ground
        float depth;      // how deep the feet are in the water
    };
    static Stand look(const Animal& animal) {
        constexpr Vec3 Up(0, 1, 0);
        const Vec3 feet = animal.object().position();
        const auto down = [&](uint32_t layers) {
            // The ray starts 1 above the feet and is 3 long, so it ends 2 below them. Starting
            // higher lets it find ground that the feet have sunk into.
            return Physics::Instance().raycast(feet + Up * 1.0f, -Up, 3, layers, Physics::Faces::Both);
        };
        // Trees and walls are in the mask so that they can be hit first: an animal standing on a
        // rock then gets another layer than GroundObject, and isOnGround is false. Water that lies
        // 0.15 above the feet gives a depth of 0.15; no water gives 0.
        const PhysicsHit ground = down(layerMask("GroundObject", "Tree", "Wall")), water = down(layerMask("Water"));
        return {ground && ground.collider->object().layer() == layerNumber("GroundObject"), feet.y - ground.point.y,
                water ? water.point.y - feet.y : 0};
    }
    bool isGone() const {
        return std::ranges::none_of(animals, [](const auto& animal) { return animal->activeSelf(); });
    }
    // Distance to the nearest end of a course.
    float toEnd(const Animal& animal) const {
        // Without any course this value remains, and a check for a small distance fails.
        float nearest = 1e9f;
        for (CourseObject* course : world.findComponents<CourseObject>())
            nearest = std::min(nearest, groundDistance(course->ListCourse().back().m_vEnd, animal.object().position()));
        return nearest;
    }
};

// The parameter is the number of the stage to load.
struct EveryGround : Herd, testing::WithParamInterface<int> {};

}  // namespace

TEST_P(EveryGround, AHerdWandersOnDryLandAndLeavesAlongItsCourses) {
    begin(GetParam(), {Deer, Rabbit, Bear, Duck, Moose, Wolf, Boar});
    makeWaterSolid();
    std::vector<Vec3> homes;
    for (const auto& animal : animals) homes.push_back(animal->object().position());
    std::vector<float> farthest(animals.size());
    const auto hasWalked = [](float way) { return way > 0.3f; };
    // Some animals rest for a minute before they walk.
    for (int second = 0; second < 30 || (second < 600 && !std::ranges::all_of(farthest, hasWalked)); ++second) {
        run(1);
        for (const auto& animal : animals) {
            const Stand stand = look(*animal);
            EXPECT_TRUE(stand.isOnGround) << animal->object().name;
            EXPECT_NEAR(stand.above, 0, 0.05f) << animal->object().name;
            EXPECT_LT(stand.depth, 0.2f) << animal->object().name;
            const bool isResting = animal->State() == AnimalState::Idle;
            // An idle animal whose agent still has a path would slide along without moving its
            // legs.
            EXPECT_FALSE(isResting && animal->object().getComponent<NavMeshAgent>()->hasPath()) << "it glides on";
        }
        for (size_t i = 0; i < animals.size(); ++i)
            farthest[i] = std::max(farthest[i], glm::distance(homes[i], animals[i]->object().position()));
    }
    for (size_t i = 0; i < animals.size(); ++i) EXPECT_TRUE(hasWalked(farthest[i])) << animals[i]->object().name;

    EXPECT_FALSE(manager().CheckAnimalDieOrAllExcape());
    manager().GameEndExcape(true);
    EXPECT_TRUE(manager().IsAllDetect());
    // No frame has run since the order, so the whole herd must be alarmed at once.
    for (const auto& animal : animals) EXPECT_EQ(animal->State(), AnimalState::Detected);
    ASSERT_TRUE(runUntil(40, [&] { return isGone(); }));
    // Animals that have left are only inactive, so the place where they vanished can still be
    // read.
    for (const auto& animal : animals) EXPECT_LT(toEnd(*animal), 10) << animal->object().name;
    EXPECT_TRUE(manager().CheckAnimalDieOrAllExcape());
    EXPECT_FALSE(manager().CheckAnimalDie());
}
// The end of the range is excluded: stages 1 to 6.
INSTANTIATE_TEST_SUITE_P(All, EveryGround, testing::Range(1, 7));

TEST_F(Herd, TheSameSeedGivesTheSameTraceTwice) {
    const auto trace = [this] {
        std::vector<Vec3> places;
        for (int second = 0; second < 25; ++second) {
            // The rabbit loses 40 of its 100 health halfway, so the trace also covers a hit and
            // what follows from it.
            if (second == 12) manager().OnHit(animals[1].get(), 1, false, 40, animals[1]->HeadPos(), {0, 0, 1});
            run(1);
            for (const auto& animal : animals) places.push_back(animal->object().position());
        }
        return places;
    };
    begin(1, {Deer, Rabbit, Bear, Duck, Moose});
    const std::vector<Vec3> first = trace();
    // The ground stays loaded. spawn() sets the seed and the clock back, which is what makes the
    // second trace comparable; the places must match exactly.
    manager().Clear();
    spawn({Deer, Rabbit, Bear, Duck, Moose});
    EXPECT_EQ(first, trace());
}
