#pragma once

// The content of a *.navmesh file: the land as convex polygons seen from above, and its faces for the height.

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

struct NavMeshData {
    static constexpr int MostCorners = 6;  // of a polygon
    static constexpr uint16_t None = 0xffff;

    struct Polygon {
        uint16_t corners[MostCorners];     // indices; None after the last
        uint16_t neighbours[MostCorners];  // polygon across the edge that starts at each corner; None: the land ends
    };
    struct Face {
        uint32_t corners[3];
    };

    Vec3 low{0}, high{0};
    float cell = 1;                 // metres; corners lie on a grid that starts at `low`
    std::vector<uint16_t> corners;  // x and z of each
    std::vector<Polygon> polygons;
    std::vector<Vec3> places;  // corners of the faces
    std::vector<Face> faces;

    std::string bytes() const;
    // Checks every index and size. Throws std::runtime_error if the data is invalid.
    static NavMeshData parse(const std::string& bytes);
};

}  // namespace engine
