#pragma once

// The exact height and normal of the land at any x and z. Its faces are sorted into a grid of squares, so that a
// look-up only tests the few faces of one square.

#include <vector>

#include "engine/navigation/NavMeshData.h"

namespace engine {

class LandHeight {
public:
    explicit LandHeight(const NavMeshData& land);

    float at(float x, float z) const;
    Vec3 normal(float x, float z) const;

private:
    static constexpr float Margin = 0.7f;  // metres around a face in which it still counts

    struct Plane {
        Vec2 corners[3];  // x and z
        Vec3 normal;      // always points up
        float level;      // height = level - (normal.x * x + normal.z * z) / normal.y
        Vec2 nearest(Vec2 at) const;
    };
    struct Range {
        int left, right, near, far;  // the first and last columns and rows of squares
    };
    Range squares(const Plane& plane) const;
    template <class Value, class Ask>
    Value valueAt(Vec2 at, Value otherwise, const Ask& ask) const;

    Vec3 m_low, m_high;
    float m_square;
    int m_columns, m_rows;
    std::vector<Plane> m_planes;
    std::vector<uint32_t> m_starts;  // where the list of each square begins in m_lists; then the end of the last
    std::vector<uint32_t> m_lists;
};

}  // namespace engine
