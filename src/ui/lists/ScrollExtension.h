#pragma once

// Scrolls to a place in a scroll view, at once or animated by a spring.

#include "engine/ui/UIScrollView.h"

namespace archery::ScrollExtension {

using namespace engine;

inline constexpr float SPRING_STRENGTH = 8;

void SetTop(UIScrollView* scroll, const Transform* target, bool instant);
void SetCenter(UIScrollView* scroll, const Transform* trans, bool instant);
void SetCenter(UIScrollView* scroll, Vec3 world_position, bool instant);
void MoveScroll(UIScrollView* scroll, Vec2 offset, bool instant);  // in the panel's space

// The local position that the scroll view must have to show a point of the world at the start of the view.
Vec3 GetScrollMoveTargetLocalPos(const UIScrollView& scroll, Vec3 world_position);
void Move(UIScrollView* scroll, Vec3 world_position, float strength, std::function<void()> callback);
// Limits the target position of a vertical list, so that it does not scroll past its end.
float GetTempMaxScrollPosY(const UIScrollView& scroll, float target_pos, int item_count, int item_size);

}  // namespace archery::ScrollExtension
