#pragma once

#include "engine/base/Math.h"

namespace engine {

// An axis-aligned box.
struct Bounds {
    Vec3 center{0};
    Vec3 extents{0};  // half its size

    Vec3 size() const { return extents * 2.0f; }
    bool contains(Vec3 point) const { return glm::all(glm::lessThanEqual(glm::abs(point - center), extents)); }
    bool operator==(const Bounds&) const = default;
    FIELDS(Bounds, center, extents)
};

}  // namespace engine
