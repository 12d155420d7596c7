#pragma once

// Moves its object smoothly to a local position and then disables itself. SpringPosition moves any object; SpringPanel
// moves a panel and keeps its clip region in place.

#include <functional>

#include "engine/object/Component.h"
#include "engine/object/SceneObject.h"

namespace engine {

class Spring : public Component {
public:
    Vec3 target{0};
    float strength = 10;  // 63% of the remaining way takes 1 / strength seconds
    FIELDS(Spring, target, strength)

    std::function<void()> onFinished;  // called once

    void update() override;

protected:
    virtual void moveTo(Vec3 position) { object().setLocalPosition(position); }

    // Restarts the object's spring of this kind (adds one if it has none) and drops its previous callback.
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
