/*
 * Builds a world with a camera, a UI root, the panel factory and the panel manager, which tests
 * then drive step by step. Time passes only through world.frame, which run, tap and pressBack
 * call. In a frame onInput turns the injected touches and keys into UI events, and onDraw
 * refreshes the layout.
 */
#pragma once

// The game's interface with its real templates, without a window: touches and keys go in, panels react.

#include <gtest/gtest.h>

#include "engine/animation/Animation.h"
#include "engine/app/Input.h"
#include "engine/audio/AudioSource.h"
#include "engine/localization/Localization.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/Resources.h"
#include "engine/object/World.h"
#include "engine/render/Camera.h"
#include "engine/ui/UIEvents.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UIRoot.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

class InterfaceTest : public testing::Test {
protected:
    InterfaceTest() {
        resources().setFolder(fs::path(SOURCE_DIR) / "content/resources");
        Localization::Instance().import("common", *readFile(fs::path(SOURCE_DIR) / "content/terms/common.csv"));

        UIRoot::setScreenSize({640, 1280});
        SceneObject* root = SceneObject::create("Interface");
        root->addComponent<Camera>()->orthographic = true;
        root->addComponent<UIRoot>();
        factory = SceneObject::create("Factory")->addComponent<PrefabManager>();
        factory->UI2DCamera = root->getComponent<Camera>();
        factory->m_tfParent = SceneObject::create("Panels", root);
        // The manager comes last, when the factory already has its camera and the parent for its
        // panels.
        manager = UIPopupPanelManager::Instance();
        manager->Init();
        world.onInput = [this] {
            input.beginFrame();
            UIEvents::Instance().process(input);
        };
        world.onDraw = [] {
            // The root is looked up in each frame because a scene change can replace it or leave
            // none for a while.
            if (UIRoot* root = UIRoot::current()) root->refresh();
        };
    }
    ~InterfaceTest() override {
        // The singletons go first, while the world, a member, still exists.
        destroySingletons();
        resources().clear();
    }

    void run(double seconds) {
        // The 1e-9 absorbs rounding errors in the sum of the steps, which could otherwise add a
        // frame: 0.3 s are six frames of 0.05 s.
        for (double end = world.clock().realTime + seconds - 1e-9; world.clock().realTime < end;) world.frame(0.05);
    }
    void pressBack() {
        input.injectKey(Key::Escape);
        world.frame(0.01);
    }
    // Touches the middle of the object, as a finger would; whatever lies there reacts.
    void tap(SceneObject* object) {
        ASSERT_TRUE(object);
        // Worked out once for both phases, so the finger stays where it was even if the object
        // moves when pressed.
        const Vec2 pixel = UIRoot::current()->screenPoint(object->position());
        input.injectTouch(0, TouchPhase::Began, pixel);
        world.frame(0.01);
        input.injectTouch(0, TouchPhase::Ended, pixel);
        world.frame(0.01);
    }

    World world;
    Input input;
    PrefabManager* factory;
    UIPopupPanelManager* manager;
};

}  // namespace archery
