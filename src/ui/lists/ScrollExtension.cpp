/*
 * Converts a world position or a transform into an offset from the middle of the panel's clip
 * area, and moves the scroll view by it. SetCenter() and SetTop() end in MoveScroll(), which stops
 * a running spring and momentum before it moves at once or starts a new spring. Move() instead
 * computes a target position itself and hands it to a spring.
 */
#include "ui/lists/ScrollExtension.h"

#include "engine/ui/SpringPanel.h"

namespace archery::ScrollExtension {

static Vec2 inPanel(const UIScrollView& scroll, Vec3 world) {
    return Vec2(scroll.object().inverseTransformPoint(world));
}

// The offset without the directions in which the view cannot scroll.
static Vec2 scrollablePart(const UIScrollView& scroll, Vec2 offset) {
    return {scroll.canMoveHorizontally() ? offset.x : 0, scroll.canMoveVertically() ? offset.y : 0};
}

void MoveScroll(UIScrollView* scroll, Vec2 offset, bool instant) {
    if (!scroll || !scroll->panel()) return;
    scroll->DisableSpring();
    scroll->currentMomentum = {0, 0};
    if (instant) {
        // The offset says how far the view travels over the content, so the content moves the
        // opposite way.
        scroll->MoveRelative(-offset);
        scroll->UpdateScrollbars(false);
    } else {
        const Vec3 target = scroll->object().localPosition() - Vec3(offset, 0);
        SpringPanel::Begin(scroll->object(), glm::roundEven(target), SPRING_STRENGTH);
    }
}

void SetCenter(UIScrollView* scroll, const Transform* trans, bool instant) {
    if (!scroll || !scroll->panel() || !trans) return;
    const Vec2 offset = inPanel(*scroll, trans->position()) - scroll->panel()->clipCenter();
    MoveScroll(scroll, scrollablePart(*scroll, offset), instant);
}

// Unlike the overload for a transform, this one passes on the offset in both directions without
// scrollablePart().
void SetCenter(UIScrollView* scroll, Vec3 world_position, bool instant) {
    if (!scroll || !scroll->panel()) return;
    MoveScroll(scroll, inPanel(*scroll, world_position) - scroll->panel()->clipCenter(), instant);
}

void SetTop(UIScrollView* scroll, const Transform* target, bool instant) {
    if (!scroll || !scroll->panel() || !target) return;
    const UIPanel& panel = *scroll->panel();
    // Centring the point half a view below the target puts the target at the top: with a height of
    // 400 and a target at -300, the point is -500 and the view covers -700 to -300.
    const Vec3 middle = target->transformPoint({0, -panel.clipSize().y / 2, 0});
    Vec2 offset = scrollablePart(*scroll, inPanel(*scroll, middle) - panel.clipCenter());
    // Does not scroll past the end of the content.
    scroll->InvalidateBounds();
    UIBounds content = scroll->bounds();
    if (scroll->restrictWithinPanel && !content.isEmpty()) {
        // Tries the move on the bounds first. If content from -600 to 200 moves by 500, its low
        // end is at -100, above the view's at -200; a correction of -100 turns the offset from
        // -500 into -400.
        content = {content.min - offset, content.max - offset};
        offset -= scrollablePart(*scroll, panel.constrainOffset(content));
    }
    MoveScroll(scroll, offset, instant);
}

// The position plus the clip offset is where the view stands unscrolled, and the result is never
// below that. With a position of 300 and a clip offset of -300, a point at -250 gives 250, and one
// at 50 gives 0. The panel must exist.
Vec3 GetScrollMoveTargetLocalPos(const UIScrollView& scroll, Vec3 world_position) {
    const Vec3 wanted = -scroll.object().inverseTransformPoint(world_position), now = scroll.object().localPosition();
    const Vec2 start = Vec2(now) + scroll.panel()->clipOffset();
    return {std::max(scroll.canMoveHorizontally() ? wanted.x : now.x, start.x),
            std::max(scroll.canMoveVertically() ? wanted.y : now.y, start.y), wanted.z};
}

void Move(UIScrollView* scroll, Vec3 world_position, float strength, std::function<void()> callback) {
    if (!scroll || !scroll->panel()) return;
    const Vec3 target = GetScrollMoveTargetLocalPos(*scroll, world_position);
    SpringPanel::Begin(scroll->object(), target, strength)->onFinished = [callback, view = Ref(scroll)] {
        // Comes before the callback, which therefore runs after the correction.
        if (view) view->RestrictWithinBounds(true);
        if (callback) callback();
    };
}

float GetTempMaxScrollPosY(const UIScrollView& scroll, float target_pos, int item_count, int item_size) {
    const auto size = static_cast<float>(item_size);
    // With 10 items of size 100 and clipRegion.y 0, the limit is 50 - 900 = -850, so a target of
    // -1000 becomes -850.
    return std::max(target_pos, size * 0.5f - scroll.panel()->clipRegion.y + static_cast<float>(1 - item_count) * size);
}

}  // namespace archery::ScrollExtension
