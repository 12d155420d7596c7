#pragma once

// A world with a user interface, on a screen of 640 x 960 pixels: one unit is one pixel.

#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"
#include "engine/ui/UICollider.h"
#include "engine/ui/UIEvents.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UIPanel.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UISprite.h"
#include "engine/ui/UITexture.h"

namespace engine {

struct UIFixture : testing::Test {
    World world;
    SceneObject* rootObject = nullptr;
    UIRoot* root = nullptr;
    Input input;

    UIFixture() {
        resources().setFolder(SOURCE_DIR "/content/resources");
        Font::setFallbacks({resources().load<Font>("Font/Text"), resources().load<Font>("Font/Korean")});
        UIRoot::setScreenSize({640, 960});
        rootObject = SceneObject::create("UI Root");
        root = rootObject->addComponent<UIRoot>();
        rootObject->addComponent<UIPanel>();
        world.onInput = [this] {
            input.beginFrame();
            UIEvents::Instance().process(input);
        };
    }
    ~UIFixture() override { destroySingletons(); }

    template <class T>
    T* make(const std::string& name, SceneObject* parent = nullptr, Vec2 position = {0, 0}) {
        SceneObject* object = SceneObject::create(name, parent ? parent : rootObject);
        object->setLocalPosition(Vec3(position, 0));
        return object->addComponent<T>();
    }
    // A touchable white area.
    UITexture* makeArea(const std::string& name, Vec2 position, Vec2 size, SceneObject* parent = nullptr) {
        auto* area = make<UITexture>(name, parent, position);
        area->mainTexture = Texture::white();
        area->width = size.x;
        area->height = size.y;
        area->object().addComponent<UICollider>();
        return area;
    }

    // Touches in units from the middle of the screen.
    void touch(TouchPhase phase, Vec2 position) {
        input.injectTouch(1, phase, position + Vec2(320, 480));
        frame();
    }
    void tap(Vec2 position) {
        touch(TouchPhase::Began, position);
        touch(TouchPhase::Ended, position);
        frame();
    }
    void drag(Vec2 from, Vec2 to, int steps = 10) {
        touch(TouchPhase::Began, from);
        for (int i = 1; i <= steps; ++i) touch(TouchPhase::Moved, glm::mix(from, to, float(i) / float(steps)));
        touch(TouchPhase::Ended, to);
        frame();
    }

    void frame(double seconds = 1 / 60.0) {
        world.frame(seconds);
        root->refresh();
    }
};

}  // namespace engine
