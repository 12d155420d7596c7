#pragma once

// Pages are made for every shape from the longest phone to an upright tablet, 9:21 to 3:4. A window of
// another shape shows them in its middle, with bars beside or above and below.

#include "engine/base/Math.h"

namespace engine {

// The largest part of the frame that has such a shape, on whole pixels.
Rect screenWithin(Vec2 frame);

// The wanted size, made smaller in its own shape until it fits into the room.
Vec2 sizeWithin(Vec2 wanted, Vec2 room);

}  // namespace engine
