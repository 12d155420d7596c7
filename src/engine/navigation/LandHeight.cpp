#include "engine/navigation/LandHeight.h"

#include <algorithm>
#include <stdexcept>

namespace engine {

static float cross(Vec2 a, Vec2 b) {
    return a.x * b.y - a.y * b.x;
}

LandHeight::LandHeight(const NavMeshData& land) : m_low(land.low), m_high(land.high) {
    const Vec3 size = m_high - m_low;
    m_square = std::max(2.0f, std::max(size.x, size.z) / 256);
    m_columns = static_cast<int>(size.x / m_square) + 1;
    m_rows = static_cast<int>(size.z / m_square) + 1;

    for (const NavMeshData::Face& face : land.faces) {
        const Vec3 a = land.places[face.corners[0]], b = land.places[face.corners[1]], c = land.places[face.corners[2]];
        Vec3 normal = glm::cross(b - a, c - a);
        const float length = glm::length(normal);
        if (!(std::abs(normal.y) > 0.1f * length) || length < 1e-8f) continue;  // a wall or a line has no height
        normal *= (normal.y < 0 ? -1 : 1) / length;
        m_planes.push_back({{{a.x, a.z}, {b.x, b.z}, {c.x, c.z}}, normal, glm::dot(normal, a) / normal.y});
    }

    size_t places = 0;
    for (const Plane& plane : m_planes) {
        const Range range = squares(plane);
        places += static_cast<size_t>(std::max(range.far - range.near + 1, 0)) *
                  static_cast<size_t>(std::max(range.right - range.left + 1, 0));
        if (places > 10'000'000) throw std::runtime_error("land of too many large faces");
    }

    m_starts.assign(static_cast<size_t>(m_columns * m_rows) + 1, 0);
    const auto eachSquare = [&](const auto& visit) {
        for (uint32_t i = 0; i < m_planes.size(); ++i) {
            const Range range = squares(m_planes[i]);
            for (int row = range.near; row <= range.far; ++row)
                for (int column = range.left; column <= range.right; ++column)
                    visit(static_cast<size_t>(row * m_columns + column), i);
        }
    };
    eachSquare([&](size_t square, uint32_t) { ++m_starts[square + 1]; });
    for (size_t i = 1; i < m_starts.size(); ++i) m_starts[i] += m_starts[i - 1];
    m_lists.resize(m_starts.back());
    std::vector<uint32_t> next = m_starts;
    eachSquare([&](size_t square, uint32_t plane) { m_lists[next[square]++] = plane; });
}

LandHeight::Range LandHeight::squares(const Plane& plane) const {
    const auto& [a, b, c] = plane.corners;
    const Vec2 origin(m_low.x, m_low.z);
    const Vec2 low = (glm::min(a, glm::min(b, c)) - Margin - origin) / m_square;
    const Vec2 high = (glm::max(a, glm::max(b, c)) + Margin - origin) / m_square;
    return {std::max(static_cast<int>(low.x), 0), std::min(static_cast<int>(high.x), m_columns - 1),
            std::max(static_cast<int>(low.y), 0), std::min(static_cast<int>(high.y), m_rows - 1)};
}

const LandHeight::Plane* LandHeight::find(float x, float z) const {
    const int column = std::clamp(static_cast<int>((x - m_low.x) / m_square), 0, m_columns - 1);
    const int row = std::clamp(static_cast<int>((z - m_low.z) / m_square), 0, m_rows - 1);
    const size_t square = static_cast<size_t>(row * m_columns + column);
    const Vec2 at(x, z);
    const Plane* best = nullptr;
    float least = 1e9f;
    for (uint32_t i = m_starts[square]; i < m_starts[square + 1]; ++i) {
        const Plane& plane = m_planes[m_lists[i]];
        const auto& [a, b, c] = plane.corners;
        const float turn = cross(b - a, c - a) < 0 ? -1.0f : 1.0f;
        // How far outside of the face's edges, 0 or less inside.
        const auto beyond = [&](Vec2 from, Vec2 to) {
            return -turn * cross(to - from, at - from) / std::max(glm::length(to - from), 1e-6f);
        };
        const float gap = std::max({beyond(a, b), beyond(b, c), beyond(c, a)});
        if (gap <= 0) return &plane;
        if (gap < least) least = gap, best = &plane;
    }
    return best;
}

float LandHeight::at(float x, float z) const {
    const Plane* const plane = find(x, z);
    return plane ? std::clamp(plane->height(x, z), m_low.y, m_high.y) : m_low.y;
}

Vec3 LandHeight::normal(float x, float z) const {
    const Plane* const plane = find(x, z);
    return plane ? plane->normal : Vec3(0, 1, 0);
}

}  // namespace engine
