/*
 * Answers whether a world point lies in an object's touch box, and keeps the collider in its
 * panel's list while it is enabled. The panel is looked up in onEnable() and kept, so a new parent
 * requires a new lookup.
 */
#include "engine/ui/UICollider.h"

#include <algorithm>

#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"
#include "engine/ui/UIPanel.h"
#include "engine/ui/UIWidget.h"

namespace engine {

REGISTER_COMPONENT(UICollider);

UICollider::~UICollider() {
    onDisable();
}

void UICollider::onEnable() {
    m_enabledTime = world().clock().realTime;
    m_panel = object().getComponentInParent<UIPanel>();
    if (m_panel) m_panel->m_colliders.push_back(this);
}

void UICollider::onDisable() {
    if (m_panel) std::erase(m_panel->m_colliders, this);
    m_panel = nullptr;
}

void UICollider::onParentChanged() {
    // Leaving comes first, while m_panel still names the old panel. Enabling again also restarts
    // enabledTime().
    onDisable();
    onEnable();
}

Rect UICollider::area() const {
    // Both sides must be positive: a size of (50, 0) still uses the widget.
    if (size.x > 0 && size.y > 0) return {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y};
    const auto* widget = object().getComponent<UIWidget>();
    return widget ? widget->localRect() : Rect{};
}

bool UICollider::contains(Vec3 worldPoint) const {
    return area().contains(Vec2(object().inverseTransformPoint(worldPoint)));
}

const UIWidget* UICollider::widget() const {
    if (const auto* own = object().getComponent<UIWidget>()) return own;
    const auto below = object().getComponentsInChildren<UIWidget>();
    // Among equal depths the first one found wins.
    const auto lowest = std::min_element(below.begin(), below.end(),
                                         [](const UIWidget* a, const UIWidget* b) { return a->depth < b->depth; });
    return lowest == below.end() ? nullptr : *lowest;
}

}  // namespace engine
