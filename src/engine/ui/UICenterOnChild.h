#pragma once

// Centres one child of its object in the scroll view around it: after a drag the nearest child, otherwise the one
// passed to CenterOn().

#include "engine/object/Component.h"
#include "engine/object/SceneObject.h"

namespace engine {

class UIScrollView;

class UICenterOnChild : public Component {
public:
    float springStrength = 8;
    FIELDS(UICenterOnChild, springStrength)

    std::function<void()> onFinished;
    std::function<void(SceneObject*)> onCenter;

    void onEnable() override;
    void onDisable() override;
    void start() override { Recenter(); }

    SceneObject* centeredObject() const { return m_centered.get(); }

    void Recenter();
    // Moves smoothly, or at once if `isForce`. With a null target no child counts as centred any more.
    void CenterOn(SceneObject* target, bool isForce = false);

private:
    Vec3 viewCenter() const;

    Ref<UIScrollView> m_scroll;
    Ref<SceneObject> m_centered;
};

}  // namespace engine
