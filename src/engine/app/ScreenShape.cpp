/*
 * Fits sizes into the room there is: fitScreen() limits the proportions and centres the result,
 * fitSize() shrinks but never enlarges.
 */
#include "engine/app/ScreenShape.h"

#include <algorithm>
#include <glm/common.hpp>

namespace engine {

Rect fitScreen(Vec2 frame) {
    constexpr float Narrowest = 9.0f / 21, Widest = 3.0f / 4;  // width by height
    // A frame of 1920 by 1080 is too wide and gives 810 by 1080, with its corner at 555, 0.
    const Vec2 size = glm::min(frame, glm::round(Vec2(frame.y * Widest, frame.x / Narrowest)));
    const Vec2 corner = glm::floor((frame - size) * 0.5f);
    return {corner.x, corner.y, size.x, size.y};
}

Vec2 fitSize(Vec2 wanted, Vec2 room) {
    return glm::floor(wanted * std::min({1.0f, room.x / wanted.x, room.y / wanted.y}));
}

}  // namespace engine
