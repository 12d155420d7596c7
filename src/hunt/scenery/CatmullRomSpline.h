#pragma once

#include "engine/base/Math.h"

namespace archery::CatmullRomSpline {

// A point on the curve from p1 (t = 0) to p2 (t = 1). p0 and p3 are the points before and after them.
inline engine::Vec3 PointOnCurve(engine::Vec3 p0, engine::Vec3 p1, engine::Vec3 p2, engine::Vec3 p3, float t) {
    const float t2 = t * t, t3 = t2 * t;
    return 0.5f * ((-t3 + 2 * t2 - t) * p0 + (3 * t3 - 5 * t2 + 2) * p1 + (-3 * t3 + 4 * t2 + t) * p2 + (t3 - t2) * p3);
}

}  // namespace archery::CatmullRomSpline
