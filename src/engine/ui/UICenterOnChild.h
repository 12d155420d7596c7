#pragma once

// Keeps one child of its object in the middle of the scroll view around it: the nearest one after a
// drag, or the one that is asked for.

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
    // By a spring, or at once. Without a target nothing is in the centre any more.
    void CenterOn(SceneObject* target, bool isForce = false);

private:
    Vec3 viewCenter() const;

    Ref<UIScrollView> m_scroll;
    Ref<SceneObject> m_centered;
};

}  // namespace engine
