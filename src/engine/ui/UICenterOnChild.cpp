/*
 * Finds the child closest to the middle of the surrounding scroll view's panel and lets a spring
 * move the panel's object until that child lies there. Recenter() stops the momentum and chooses a
 * child, then hands it to CenterOn(), which moves, remembers the target and reports it through
 * onCenter. Both do nothing unless onEnable() has found a scroll view that has a panel.
 */
#include "engine/ui/UICenterOnChild.h"

#include "engine/object/ComponentRegistry.h"
#include "engine/ui/SpringPanel.h"
#include "engine/ui/UIPanel.h"
#include "engine/ui/UIScrollView.h"

namespace engine {

REGISTER_COMPONENT(UICenterOnChild);

void UICenterOnChild::onEnable() {
    m_scroll = object().getComponentInParent<UIScrollView>();
    if (m_scroll) m_scroll->centerOnChild = this;
}

void UICenterOnChild::onDisable() {
    // Another component may have registered itself since, so only our own entry is cleared.
    if (m_scroll && m_scroll->centerOnChild == this) m_scroll->centerOnChild = nullptr;
}

Vec3 UICenterOnChild::viewCenter() const {
    const auto corners = m_scroll->panel()->worldCorners();
    return (corners[0] + corners[2]) * 0.5f;
}

void UICenterOnChild::Recenter() {
    if (!m_scroll || !m_scroll->panel()) return;
    // Picks the child that would be nearest to the centre if the content came to rest by itself.
    constexpr float RunOut = 0.2f;
    const Vec2 momentum = m_scroll->currentMomentum;
    m_scroll->currentMomentum = {0, 0};
    // Content that still coasts by momentum * RunOut brings a child to the centre that is now that
    // far behind it. With a momentum of 500 the search point lies 100 units back.
    const Vec2 center = Vec2(m_scroll->object().inverseTransformPoint(viewCenter())) - momentum * RunOut;

    SceneObject* nearest = nullptr;
    float nearestDistance = 0;
    for (int i = 0; i < object().childCount(); ++i) {
        SceneObject* child = object().child(i);
        if (!child->activeInHierarchy()) continue;
        const float distance = glm::distance(Vec2(m_scroll->object().inverseTransformPoint(child->position())), center);
        // The first active child is taken at any distance; on a tie the earlier child stays.
        if (nearest && distance >= nearestDistance) continue;
        nearest = child;
        nearestDistance = distance;
    }
    // Without an active child this passes null, which clears the centred child and still calls
    // onCenter.
    CenterOn(nearest);
}

void UICenterOnChild::CenterOn(SceneObject* target, bool isForce) {
    UIPanel* panel = m_scroll ? m_scroll->panel() : nullptr;
    if (!panel) return;
    m_centered = target;
    if (target) {
        SceneObject& moved = panel->object();
        Vec3 offset = moved.inverseTransformPoint(target->position()) - moved.inverseTransformPoint(viewCenter());
        if (!m_scroll->canMoveHorizontally()) offset.x = 0;
        if (!m_scroll->canMoveVertically()) offset.y = 0;
        offset.z = 0;
        if (isForce) m_scroll->MoveRelative(-Vec2(offset));
        // A forced move has already shifted the object above, so `rest` would count the offset
        // twice; the spring then gets the current position as its target.
        const Vec3 rest = moved.localPosition() - offset;
        SpringPanel* spring =
            SpringPanel::Begin(moved, isForce ? moved.localPosition() : glm::roundEven(rest), springStrength);
        spring->onFinished = onFinished;
        // From the second call on, the end of the movement unlocks the scroll view: callers may have locked it.
        onFinished = [scroll = m_scroll] {
            if (scroll) scroll->setIsScroll(true);
        };
    }
    if (onCenter) onCenter(target);
}

}  // namespace engine
