/*
 * Keeps anchored rectangles attached to what they follow. Enabling one puts it into the shared
 * list that updateAllAnchors() walks. UpdateAnchors() then works out a span for each axis in the
 * parent's space, using anchoredSpan() and targetSpan(), and passes a changed area to setArea().
 */
#include "engine/ui/UIRect.h"

#include <algorithm>

#include "engine/ui/UIRoot.h"

namespace engine {

namespace {

std::vector<UIRect*> s_anchored;  // enabled ones, parents before their children

// A null space leaves the corners in world coordinates, as for an object without a parent.
UIBounds boundsOf(const std::array<Vec3, 4>& corners, const SceneObject* space) {
    UIBounds bounds;
    for (const Vec3& corner : corners) bounds.add(Vec2(space ? space->inverseTransformPoint(corner) : corner));
    return bounds;
}

}  // namespace

UIRect::~UIRect() {
    std::erase(s_anchored, this);
}

void UIRect::onEnable() {
    // Anchors first set after this do not put the rectangle on the list; it then needs a direct
    // UpdateAnchors() or to be enabled again.
    if (!isAnchored()) return;
    s_anchored.push_back(this);
    UpdateAnchors();
}

void UIRect::onDisable() {
    std::erase(s_anchored, this);
}

void UIRect::updateAllAnchors() {
    // Goes by index, because iterators would not survive the list growing during an update.
    for (size_t i = 0; i < s_anchored.size(); ++i) s_anchored[i]->UpdateAnchors();
}

std::array<Vec3, 4> UIRect::worldCorners() const {
    const Rect area = localRect();
    const float right = area.x + area.width, top = area.y + area.height;
    const SceneObject& space = object();
    return {space.transformPoint({area.x, area.y, 0}), space.transformPoint({area.x, top, 0}),
            space.transformPoint({right, top, 0}), space.transformPoint({right, area.y, 0})};
}

bool UIRect::isAnchored() const {
    return leftAnchor.isSet() || rightAnchor.isSet() || bottomAnchor.isSet() || topAnchor.isSet();
}

void UIRect::UpdateAnchors() {
    if (!isAnchored()) return;
    const Transform2D place = transformToParent(object());
    const Rect own = localRect();
    UIBounds area;
    area.add(place * Vec2(own.x, own.y));
    area.add(place * Vec2(own.x + own.width, own.y + own.height));
    const Span x = anchoredSpan(leftAnchor, rightAnchor, 0, {area.min.x, area.max.x});
    const Span y = anchoredSpan(bottomAnchor, topAnchor, 1, {area.min.y, area.max.y});
    // Leaves a rectangle that is already in place untouched, so setArea() runs just for real
    // changes.
    if (Vec2(x.min, y.min) == area.min && Vec2(x.max, y.max) == area.max) return;
    setArea({x.min, y.min, x.max - x.min, y.max - y.min});
}

// With a target from 100 to 300, relative 0.5 and absolute 10 place an edge at 210. If that is the
// low edge alone, a length of 50 is kept and gives 210 to 260. With both edges set the length
// follows them, but never drops below 0.
UIRect::Span UIRect::anchoredSpan(const UIAnchor& low, const UIAnchor& high, int axis, Span own) const {
    const auto placed = [&](const UIAnchor& anchor) {
        const Span target = targetSpan(anchor, axis);
        return target.min + (target.max - target.min) * anchor.relative + anchor.absolute;
    };
    const float length = own.max - own.min;
    if (low.isSet() && high.isSet()) {
        const float min = placed(low);
        return {min, std::max(min, placed(high))};
    }
    if (low.isSet()) return {placed(low), placed(low) + length};
    if (high.isSet()) return {placed(high) - length, placed(high)};
    return own;
}

// The extent of the anchor's target along an axis, in the space of this object's parent.
UIRect::Span UIRect::targetSpan(const UIAnchor& anchor, int axis) const {
    const SceneObject* space = object().parent();
    UIBounds bounds;
    const SceneObject* target = anchor.target ? anchor.target.get() : nullptr;
    if (!target && anchor.to == UIAnchorTo::Parent) target = space;
    if (target) {
        // An explicit target must carry the UIRect itself, while for the parent the search goes on
        // upwards. Without a rectangle the target counts as a point, so `relative` has no effect.
        const auto* rect = anchor.target ? target->getComponent<UIRect>() : target->getComponentInParent<UIRect>();
        if (rect)
            bounds = boundsOf(rect->worldCorners(), space);
        else
            bounds.add(Vec2(space ? space->inverseTransformPoint(target->position()) : target->position()));
    } else {
        // Also reached by a Parent anchor on an object that has no parent.
        bounds = boundsOf(UIRoot::screenCorners(), space);
    }
    return {bounds.min[axis], bounds.max[axis]};
}

}  // namespace engine
