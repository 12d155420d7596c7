#pragma once

// Moves its object softly to a local position and then switches itself off. SpringPosition does so
// with any object; SpringPanel keeps a panel's clip region where it is.

#include <functional>

#include "engine/object/Component.h"
#include "engine/object/SceneObject.h"

namespace engine {

class Spring : public Component {
public:
    Vec3 target{0};
    float strength = 10;  // a share of 1 - 1/e of the way takes 1 / strength seconds
    FIELDS(Spring, target, strength)

    std::function<void()> onFinished;  // called once

    void update() override;

protected:
    virtual void moveTo(Vec3 position) { object().setLocalPosition(position); }

    // Starts the object's one spring of this kind anew, without the former callback.
    template <class Kind>
    static Kind* begin(SceneObject& object, Vec3 target, float strength) {
        auto* spring = object.getComponent<Kind>();
        if (!spring) spring = object.addComponent<Kind>();
        spring->target = target;
        spring->strength = strength;
        spring->onFinished = nullptr;
        spring->setEnabled(true);
        return spring;
    }
};

}  // namespace engine
