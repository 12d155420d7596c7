/*
 * Lets an arrow fly past and into tagged colliders, then checks which effects appear and whether
 * the arrow keeps its place in what it hit. The fixture creates an effect manager and one arrow.
 * Each test puts things on the z axis, moves the arrow along it with fly, and then attaches it
 * with SetParent.
 */
#include "assets/ResourceManager.h"
#include "core/EffectManager.h"
#include "engine/model/ModelView.h"
#include "engine/object/Layers.h"
#include "engine/physics/Collider.h"
#include "game/ui/InterfaceFixture.h"
#include "hunt/archer/ArrowObject.h"

using namespace archery;

namespace {

class Arrow : public InterfaceTest {
protected:
    Arrow() {
        SceneObject::instantiate(*world.prototype("Effect/EffectManager"))->setActive(true);
        arrow = ResourceManager::GetArrowInstantiate("BowShort_arrow")->getComponent<ArrowObject>();
    }

    static SceneObject* thing(const std::string& tag, float z, const char* layer) {
        SceneObject* const made = SceneObject::create(tag);
        made->tag = tag;
        made->setLayer(layerNumber(layer));
        made->setPosition({0, 0, z});
        made->addComponent<CapsuleCollider>();
        return made;
    }
    void fly(float to) {
        arrow->SetActive(true);
        // Steps of 2 per frame: for 19.5 the arrow stands at 0, 2, up to 18, so it passes the
        // leaves at 6 and 12. The last step then sets the tip, not the origin, at `to`.
        for (float z = 0; z < to; z += 2) {
            arrow->SetPos({0, 0, z});
            world.frame(1 / 60.0);
        }
        arrow->SetPos(arrow->GetCalculateOffsetPos({0, 0, to}, {0, 0, 1}));
    }
    std::multiset<std::string> effects() const {
        std::multiset<std::string> names;
        for (const EffectLifeTime* effect : world.findComponents<EffectLifeTime>()) names.insert(effect->object().name);
        return names;
    }

    ArrowObject* arrow;
};

TEST_F(Arrow, ShowsEffectsForLeavesAndForWhatStopsIt) {
    thing("Leaf", 6, "Leaf");
    thing("Leaf", 12, "Leaf");
    thing("Untagged", 15, "Wall");
    SceneObject* const wall = thing("Wall", 20, "Wall");
    thing("Ground", 20.4f, "GroundObject");
    fly(19.5f);
    arrow->SetParent(wall);
    run(0.1);
    // One effect for each leaf and one for the wall. The untagged collider at 15 adds none, nor
    // does the ground at 20.4 behind the wall.
    EXPECT_EQ(effects(), (std::multiset<std::string>{"LeafHit", "LeafHit", "StoneHit"}));
    EXPECT_NEAR(arrow->object().position().z + arrow->FrontOffset(), 19.5f, 1e-4f);
}

TEST_F(Arrow, StaysInAnAnimalThatRunsOn) {
    SceneObject* const bone = thing("Chest", 10, "Animal");
    bone->setLocalScale(Vec3(1.5f));
    bone->setRotation(fromEuler({0, 40, 0}));
    arrow->ShowEffect(true);
    arrow->ShowTrailEffect();
    fly(9.8f);
    EXPECT_TRUE(arrow->m_objEffect->activeInHierarchy());
    // Taken in the bone's own space before SetParent, with the bone scaled and turned, so
    // attaching must not shift the arrow either.
    const Vec3 place = bone->inverseTransformPoint(arrow->object().position());
    arrow->SetParent(bone);
    EXPECT_FALSE(arrow->m_objEffect->activeSelf());

    thing("Ground", 3, "GroundObject");
    // The bone runs from z = 10 to -19 and crosses the ground at 3 when i is 7. The arrow it
    // carries must show no effect there.
    for (int i = 0; i < 30; ++i) {
        bone->setPosition({0, 0, 10.0f - static_cast<float>(i)});
        bone->setRotation(fromEuler({static_cast<float>(i) * 5, 0, 0}));
        world.frame(1 / 60.0);
        EXPECT_LT(glm::distance(bone->inverseTransformPoint(arrow->object().position()), place), 1e-3f);
    }
    EXPECT_TRUE(effects().empty());
}

}  // namespace
