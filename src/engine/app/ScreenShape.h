#pragma once

// Pages are made for every shape from the longest phone to an upright tablet, 9:21 to 3:4. A window of
// another shape shows them in its middle, with bars beside or above and below.

#include "engine/base/Math.h"

namespace engine {

// The largest part of the frame that has one of these shapes, on whole pixels.
Rect fitScreen(Vec2 frame);

// The wanted size, scaled down if necessary to fit into the room, with the same aspect ratio.
Vec2 fitSize(Vec2 wanted, Vec2 room);

}  // namespace engine
