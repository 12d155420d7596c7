#pragma once

// A rectangle of the interface: a widget or a panel. Its edges can be anchored to other rectangles, to the parent or to
// the screen, and then follow them.

#include <array>

#include "engine/object/Component.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/UIGeometry.h"

namespace engine {

ENUM(UIAnchorTo, uint8_t, None, Target, Parent, Screen)

// Places one edge at a relative position in another rectangle (0 left or bottom, 1 right or top) plus a distance.
struct UIAnchor {
    UIAnchorTo to = UIAnchorTo::None;
    Ref<SceneObject> target;  // if set, `to` is ignored
    float relative = 0;
    float absolute = 0;
    FIELDS(UIAnchor, to, target, relative, absolute)

    bool isSet() const { return to != UIAnchorTo::None || target; }
};

class UIRect : public Component {
public:
    UIAnchor leftAnchor, rightAnchor, bottomAnchor, topAnchor;
    FIELDS(UIRect, leftAnchor, rightAnchor, bottomAnchor, topAnchor)

    ~UIRect() override;
    void onEnable() override;
    void onDisable() override;

    virtual Rect localRect() const = 0;  // in the object's own space
    // Bottom left, top left, top right, bottom right.
    std::array<Vec3, 4> worldCorners() const;

    bool isAnchored() const;
    // Applies the anchors now. This also happens every frame and when the rectangle is enabled.
    void UpdateAnchors();
    static void updateAllAnchors();

    // Moves and resizes the rectangle to this area, given in the parent's space.
    virtual void setArea(const Rect& area) = 0;

private:
    struct Span {
        float min, max;
    };
    Span anchoredSpan(const UIAnchor& low, const UIAnchor& high, int axis, Span own) const;
    Span targetSpan(const UIAnchor& anchor, int axis) const;
};

}  // namespace engine
