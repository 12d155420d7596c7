#pragma once

// What a *.navmesh holds: the land's outline as convex polygons seen from above, and its faces for the height.

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

struct NavMeshData {
    static constexpr int MostCorners = 6;  // of a polygon
    static constexpr uint16_t None = 0xffff;

    struct Polygon {
        uint16_t corners[MostCorners];     // None after the last
        uint16_t neighbours[MostCorners];  // beyond the edge that starts at the corner; None: the land ends
    };
    struct Face {
        uint32_t corners[3];
    };

    Vec3 low{0}, high{0};
    float cell = 1;                 // metres; corners lie on a grid that starts at `low`
    std::vector<uint16_t> corners;  // x and z of each
    std::vector<Polygon> polygons;
    std::vector<Vec3> places;
    std::vector<Face> faces;

    std::string bytes() const;
    // Every index and size in the answer is sound. Raises std::runtime_error otherwise.
    static NavMeshData parse(const std::string& bytes);
};

}  // namespace engine
