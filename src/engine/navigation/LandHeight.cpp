/*
 * Turns the faces of the land into planes once, then answers look-ups from them. The constructor
 * drops faces that are too steep and stores, for each square of a grid, the indices of the planes
 * near it, all in one array. at() and normal() share valueAt(), which picks the square and asks
 * the planes in its list.
 */
#include "engine/navigation/LandHeight.h"

#include <algorithm>
#include <stdexcept>

namespace engine {

// Positive if b points to the same side of a as the second axis does of the first. nearest() uses
// the sign to tell the inner side of an edge.
static float cross(Vec2 a, Vec2 b) {
    return a.x * b.y - a.y * b.x;
}

LandHeight::LandHeight(const NavMeshData& land) : m_low(land.low), m_high(land.high) {
    const Vec3 size = m_high - m_low;
    // Squares are at least 2 m wide, and wider on large land, so that there are at most 257 along
    // each side: 1024 m gives squares of 4 m.
    m_square = std::max(2.0f, std::max(size.x, size.z) / 256);
    m_columns = static_cast<int>(size.x / m_square) + 1;
    m_rows = static_cast<int>(size.z / m_square) + 1;

    for (const NavMeshData::Face& face : land.faces) {
        const Vec3 a = land.places[face.corners[0]], b = land.places[face.corners[1]], c = land.places[face.corners[2]];
        Vec3 normal = glm::cross(b - a, c - a);
        const float length = glm::length(normal);
        // Drops faces steeper than about 84 degrees, where the division by normal.y would blow up
        // small errors. Written with a negation, the test also drops faces whose normal is not a
        // number.
        if (!(std::abs(normal.y) > 0.1f * length) || length < 1e-8f) continue;  // walls and empty faces have no height
        normal *= (normal.y < 0 ? -1 : 1) / length;
        // The level is the plane's height at x = z = 0. A slope that rises 1 m for each metre of x
        // and passes through (3, 3, 0) has the level 0.
        m_planes.push_back({{{a.x, a.z}, {b.x, b.z}, {c.x, c.z}}, normal, glm::dot(normal, a) / normal.y});
    }

    // Counts the entries before any list is allocated, since one face can lie in very many
    // squares.
    size_t places = 0;
    for (const Plane& plane : m_planes) {
        const Range range = squares(plane);
        places += static_cast<size_t>(std::max(range.far - range.near + 1, 0)) *
                  static_cast<size_t>(std::max(range.right - range.left + 1, 0));
        if (places > 10'000'000) throw std::runtime_error("the land has too many large faces");
    }

    // The lists are built in two passes: the first counts the planes of each square, the second
    // fills them in. Counts of 2, 0 and 3 become the starts 0, 2, 2, 5. Both passes must visit the
    // same squares, or the lists would overlap.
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
    // With squares of 2 m and the land beginning at 0, a face from x = 3 to 5 covers 2.3 to 5.7
    // with its margin, hence columns 1 to 2.
    const Vec2 low = (glm::min(a, glm::min(b, c)) - Margin - origin) / m_square;
    const Vec2 high = (glm::max(a, glm::max(b, c)) + Margin - origin) / m_square;
    return {std::max(static_cast<int>(low.x), 0), std::min(static_cast<int>(high.x), m_columns - 1),
            std::max(static_cast<int>(low.y), 0), std::min(static_cast<int>(high.y), m_rows - 1)};
}

// The nearest place on the face, seen from above.
Vec2 LandHeight::Plane::nearest(Vec2 at) const {
    // Corners may run either way round; the sign makes the inner side positive for both.
    const float turn = cross(corners[1] - corners[0], corners[2] - corners[0]) < 0 ? -1.0f : 1.0f;
    Vec2 best = at;
    float least = 1e9f;
    bool isInside = true;
    for (int i = 0; i < 3; ++i) {
        const Vec2 from = corners[i], edge = corners[(i + 1) % 3] - from;
        if (turn * cross(edge, at - from) >= 0) continue;
        isInside = false;
        const Vec2 place = from + edge * std::clamp(glm::dot(at - from, edge) / glm::dot(edge, edge), 0.0f, 1.0f);
        if (glm::distance(place, at) < least) least = glm::distance(place, at), best = place;
    }
    return isInside ? at : best;
}

// The value that `ask` returns for the face at a place. Between faces, as in the narrow gaps that steep ones leave, it
// is the mean of the faces around; nearer ones count more.
template <class Value, class Ask>
Value LandHeight::valueAt(Vec2 at, Value otherwise, const Ask& ask) const {
    // A place outside the land is looked up in the nearest square at the border.
    const int column = std::clamp(static_cast<int>((at.x - m_low.x) / m_square), 0, m_columns - 1);
    const int row = std::clamp(static_cast<int>((at.y - m_low.z) / m_square), 0, m_rows - 1);
    const auto square = static_cast<size_t>(row * m_columns + column);
    Value sum(0);
    float weights = 0;
    for (uint32_t i = m_starts[square]; i < m_starts[square + 1]; ++i) {
        const Plane& plane = m_planes[m_lists[i]];
        const Vec2 place = plane.nearest(at);
        const float gap = glm::distance(place, at);
        // On a face its own value is exact, and returning here keeps the gap from being a divisor
        // near 0. Otherwise, heights of 2 and 4 at gaps of 0.1 and 0.2 weigh 100 and 25, which
        // gives 2.4.
        if (gap < 1e-4f) return ask(plane, place);
        sum += ask(plane, place) / (gap * gap);
        weights += 1 / (gap * gap);
    }
    return weights > 0 ? sum / weights : otherwise;
}

float LandHeight::at(float x, float z) const {
    return valueAt(Vec2(x, z), m_low.y, [](const Plane& plane, Vec2 place) {
        return plane.level - (plane.normal.x * place.x + plane.normal.z * place.y) / plane.normal.y;
    });
}

Vec3 LandHeight::normal(float x, float z) const {
    // All the normals point up, so their mean cannot be zero and can be normalised.
    return glm::normalize(valueAt(Vec2(x, z), Vec3(0, 1, 0), [](const Plane& plane, Vec2) { return plane.normal; }));
}

}  // namespace engine
