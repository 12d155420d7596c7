/*
 * Runs the effect manager on a tree with two switched-off templates, "Hit" and "Dust", and checks
 * how it copies, reuses and clears them. Sparks takes the place of a real particle system and only
 * records how often it was played and how many seconds it was moved by hand. Time passes only
 * through frames, in steps of 0.1 s, which the lifetimes are compared with. The last test stands
 * apart and checks that a particle emitter is drawn as widget geometry.
 */
#include <gtest/gtest.h>

#include "core/AudioManager.h"
#include "core/EffectManager.h"
#include "core/UIParticle.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/ObjectDocument.h"
#include "engine/object/World.h"

using namespace archery;
using Kind = CommonDefine::EffectTypes;

namespace {

class Sparks : public ParticleSystem {
public:
    void play(bool) override { ++played; }
    void stop(bool) override {}
    void clear(bool) override {}
    // Adds up the seconds handed in, so a test can tell whether somebody else drove the particles
    // and for how long.
    void simulate(float seconds) override { moved += seconds; }
    int played = 0;
    float moved = 0;
};

class EffectTest : public testing::Test {
protected:
    void SetUp() override {
        // Has to come before the document is built, because the document names this type.
        componentRegistry().add<Sparks>("Sparks");
        const ObjectDocument document(parseJson(R"({"format": 1, "components": [{"type": "EffectManager",
            "data": {"m_Effects": ["#Hit", "#Dust"]}}], "children": [
            {"name": "Hit", "active": false, "components": [{"type": "Sparks"},
                {"type": "EffectLifeTime", "data": {"m_LifeTime": 0.45}}]},
            {"name": "Dust", "active": false, "components": [{"type": "EffectLifeTime"}]}]})"),
                                      "Test");
        SceneObject* root = document.build(nullptr);
        root->setActive(true);
        manager = root->getComponent<EffectManager>();
    }
    void frames(int count) {
        for (int i = 0; i < count; ++i) world.frame(0.1);
    }

    World world;
    EffectManager* manager = nullptr;
};

}  // namespace

TEST_F(EffectTest, CopiesAreReusedAndDestroyedWithTheirParent) {
    SceneObject* animal = SceneObject::create("animal");
    EffectLifeTime* first = manager->ShowEffect(Kind::AnimalHit, animal);
    EffectLifeTime* second = manager->ShowEffect(Kind::AnimalHit, Vec3(1, 2, 3));
    EXPECT_NE(first, second);
    EXPECT_EQ(second->object().position(), Vec3(1, 2, 3));
    // 0.7 s is past the lifetime of 0.45 s, so both copies are idle, and the one given to the
    // animal is back under the manager.
    frames(7);
    EXPECT_FALSE(first->activeSelf());
    EXPECT_EQ(first->object().parent(), &manager->object());
    EXPECT_EQ(manager->ShowEffect(Kind::AnimalHit, animal), first);

    // The first copy hangs on the animal again and is destroyed with it. The manager must cope
    // with the lost copy and hand out the second one.
    animal->destroyNow();
    manager->DisableEffect(Kind::AnimalHit);
    EXPECT_EQ(manager->ShowEffect(Kind::AnimalHit, Vec3(0)), second);
    EXPECT_EQ(manager->ShowEffect(Kind::Shoot, Vec3(0)), nullptr) << "no template";
    EXPECT_EQ(manager->ShowEffect(Kind::None, Vec3(0)), nullptr);
}

TEST_F(EffectTest, EffectsKeepRunningWhileTheTimeScaleIsZero) {
    EffectLifeTime* effect = manager->ShowEffect(Kind::AnimalHit, Vec3(0));
    auto* sparks = effect->object().getComponent<Sparks>();
    frames(1);
    // At normal speed the particle system runs by itself; simulate is called only while the time
    // scale is zero, here for two frames of 0.1 s.
    EXPECT_EQ(sparks->moved, 0);
    world.clock().timeScale = 0;
    frames(2);
    EXPECT_FLOAT_EQ(sparks->moved, 0.2f);
    world.clock().timeScale = 1;
    frames(2);
    EXPECT_EQ(sparks->played, 1);
    world.clock().timeScale = 0;
    frames(2);
    // Seven frames are 0.7 real seconds but only 0.3 scaled ones, too few for the lifetime of 0.45
    // s.
    EXPECT_FALSE(effect->activeSelf()) << "its life counts real seconds";
}

TEST_F(EffectTest, WarmUpLeavesOneIdleCopyOfEachKind) {
    manager->PreLoadEffect();
    // Two templates and one copy of each; the copies follow the templates, so child 2 is the first
    // copy. It waits far below the scene, where its warm-up is out of view.
    EXPECT_EQ(manager->object().childCount(), 4);
    EXPECT_LT(manager->object().child(2)->position().y, -1000);
    frames(2);
    EXPECT_FALSE(manager->object().child(2)->activeSelf());
    Ref<EffectLifeTime> warm = manager->ShowEffect(Kind::AnimalHit, Vec3(0));
    EXPECT_EQ(manager->object().childCount(), 4);

    manager->Clear();
    frames(1);
    // Clear destroys the copies but keeps the two templates, so a new copy can still be made
    // afterwards.
    EXPECT_FALSE(warm);
    EXPECT_EQ(manager->object().childCount(), 2);
    EXPECT_TRUE(manager->ShowEffect(Kind::AnimalHit, Vec3(0)));
}

TEST(UIParticle, ShowsItsEmittersParticlesAmongTheWidgets) {
    struct Shown : UIParticle {
        using UIParticle::fill, UIParticle::appearanceHash;
    };
    World world;
    SceneObject* object = SceneObject::create("sparkles");
    // The object stays off until the burst is set, so the emitter starts with 7 particles.
    object->setActive(false);
    auto* emitter = object->addComponent<ParticleEmitter>();
    emitter->burst = 7;
    auto* widget = object->addComponent<Shown>();
    object->setActive(true);
    world.frame(0.01);
    const auto before = widget->appearanceHash();
    world.frame(0.01);
    EXPECT_NE(widget->appearanceHash(), before) << "the particles move";
    std::vector<QuadVertex> vertices;
    UICanvas canvas(vertices, Transform2D{}, 1);
    widget->fill(canvas);
    // Each particle is a quad of four vertices.
    EXPECT_EQ(vertices.size(), 7 * 4u);
}
