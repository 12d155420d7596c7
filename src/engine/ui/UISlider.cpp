/*
 * Turns the finger's position into a value by way of the foreground's own space and a share of its
 * track.
 */
#include "engine/ui/UISlider.h"

#include "engine/object/ComponentRegistry.h"
#include "engine/ui/UIRoot.h"

namespace engine {

REGISTER_COMPONENT(UISlider);

void UISlider::followFinger() {
    const UIRoot* root = UIRoot::current();
    if (!root || !foreground) return;
    const Vec2 point(
        foreground->object().inverseTransformPoint(root->worldPoint(UIEvents::Instance().lastTouchPosition())));
    const Rect track = foreground->localRect();
    if (track.width <= 0 || track.height <= 0) return;
    const float share = isUpright() ? (point.y - track.y) / track.height : (point.x - track.x) / track.width;
    // From right to left, a touch a quarter in from the left gives 0.75. Shares beyond the track's
    // ends are clamped in setValue().
    setValue(valueAt(isReversed() ? 1 - share : share));
}

}  // namespace engine
