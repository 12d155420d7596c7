#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace archery {

// How a motion gets from its start to its end: In begins gently, Out ends so, InOut both, OutIn rests in the middle.
ENUM(EaseType, uint8_t, Linear = 0, EaseInQuad, EaseOutQuad, EaseInOutQuad, EaseOutInQuad, EaseInCubic, EaseOutCubic,
     EaseInOutCubic, EaseOutInCubic, EaseInQuart, EaseOutQuart, EaseInOutQuart, EaseOutInQuart, EaseInQuint,
     EaseOutQuint, EaseInOutQuint, EaseOutInQuint, EaseInSine, EaseOutSine, EaseInOutSine, EaseOutInSine, EaseInExpo,
     EaseOutExpo, EaseInOutExpo, EaseOutInExpo, EaseInCirc, EaseOutCirc, EaseInOutCirc, EaseOutInCirc, EaseInElastic,
     EaseOutElastic, EaseInOutElastic, EaseOutInElastic, EaseInBack, EaseOutBack, EaseInOutBack, EaseOutInBack,
     EaseInBounce, EaseOutBounce, EaseInOutBounce, EaseOutInBounce)

// How far it has come after this share of its time. Elastic and Back leave the way from 0 to 1 for a moment.
float ease(EaseType type, float t);

}  // namespace archery
