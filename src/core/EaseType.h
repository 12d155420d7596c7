#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace archery {

// The speed of a motion over its time: In starts slowly, Out ends slowly, InOut does both, OutIn is slow in the middle.
ENUM(EaseType, uint8_t, Linear = 0, EaseInQuad, EaseOutQuad, EaseInOutQuad, EaseOutInQuad, EaseInCubic, EaseOutCubic,
     EaseInOutCubic, EaseOutInCubic, EaseInQuart, EaseOutQuart, EaseInOutQuart, EaseOutInQuart, EaseInQuint,
     EaseOutQuint, EaseInOutQuint, EaseOutInQuint, EaseInSine, EaseOutSine, EaseInOutSine, EaseOutInSine, EaseInExpo,
     EaseOutExpo, EaseInOutExpo, EaseOutInExpo, EaseInCirc, EaseOutCirc, EaseInOutCirc, EaseOutInCirc, EaseInElastic,
     EaseOutElastic, EaseInOutElastic, EaseOutInElastic, EaseInBack, EaseOutBack, EaseInOutBack, EaseOutInBack,
     EaseInBounce, EaseOutBounce, EaseInOutBounce, EaseOutInBounce)

// The progress of the motion at time t, both from 0 to 1. Elastic and Back exceed this range for a moment.
float ease(EaseType type, float t);

}  // namespace archery
