/*
 * Moves a speech bubble sideways over a target and sets its tail to point there. Point() runs
 * pointAt() for the tails found below the bubble, and pointAt() does its sums in the x coordinates
 * of the current UIRoot.
 */
#include "ui/controls/BubbleTail.h"

#include <algorithm>

#include "engine/object/ComponentRegistry.h"
#include "engine/ui/UIRoot.h"

namespace archery {

REGISTER_COMPONENT(BubbleTail);

void BubbleTail::Point(const SceneObject& bubble, const SceneObject& target) {
    for (BubbleTail* tail : bubble.getComponentsInChildren<BubbleTail>(true)) tail->pointAt(target);
}

void BubbleTail::pointAt(const SceneObject& target) {
    constexpr float Margin = 8, Corner = 36;
    const UIRoot* root = UIRoot::current();
    if (!root) return;
    const auto place = [&](const SceneObject& shown) {
        return root->object().inverseTransformPoint(shown.position()).x;
    };
    SceneObject& bubble = *object().parent();
    // With the default width of 356, reach is 178 - 36 = 142. On a root 640 wide, room would be
    // 134, so a target at 200 puts the bubble at 134 and the tail at 66. The clamps need limits
    // that aren't negative: a bubble at least 72 wide, and at least 16 narrower than the root.
    const float room = (UIRoot::Width - bubbleWidth) / 2 - Margin, reach = bubbleWidth / 2 - Corner;
    const float aim = place(target), middle = std::clamp(aim, -room, room);
    // Adds only the difference to where the bubble is now, since place() measures from the root
    // but the position is local to the bubble's parent.
    bubble.setLocalPosition(bubble.localPosition() + Vec3(middle - place(bubble), 0, 0));
    const Vec3 own = object().localPosition();
    object().setLocalPosition({std::clamp(aim - middle, -reach, reach), own.y, own.z});
}

}  // namespace archery
