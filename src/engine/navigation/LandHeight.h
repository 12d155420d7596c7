#pragma once

// How high the land is at a place, exactly as its faces lie. Faces are kept by squares, a few in each.

#include <vector>

#include "engine/navigation/NavMeshData.h"

namespace engine {

class LandHeight {
public:
    explicit LandHeight(const NavMeshData& land);

    float at(float x, float z) const;
    Vec3 normal(float x, float z) const;

private:
    static constexpr float Margin = 0.7f;  // a face also serves places that are this far beside it

    struct Plane {
        Vec2 corners[3];  // x and z
        Vec3 normal;      // y is above 0
        float level;      // height = level - (normal.x * x + normal.z * z) / normal.y
        Vec2 nearest(Vec2 at) const;
    };
    struct Range {
        int left, right, near, far;  // squares
    };
    Range squares(const Plane& plane) const;
    template <class Value, class Ask>
    Value mean(Vec2 at, Value otherwise, const Ask& ask) const;

    Vec3 m_low, m_high;
    float m_square;
    int m_columns, m_rows;
    std::vector<Plane> m_planes;
    std::vector<uint32_t> m_starts;  // where the list of each square begins, and the end of the last
    std::vector<uint32_t> m_lists;
};

}  // namespace engine
