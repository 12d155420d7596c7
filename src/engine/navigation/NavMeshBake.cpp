// Bakes a navigation mesh. Steep faces are left out. Recast turns the others into cells, removes those too near to an
// edge and draws polygons around the rest.

#include <Recast.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <tuple>

#include "engine/base/Need.h"
#include "engine/navigation/NavMesh.h"
#include "engine/navigation/NavMeshData.h"

namespace engine {

namespace {

// In metres: width and height of a cell, headroom, highest step, distance to keep from edges.
constexpr float Cell = 0.3f, CellHeight = 0.1f, Headroom = 1.5f, Step = 0.5f, Radius = 0.5f;
constexpr float Steep = 0.7f;                // y of the normal at 45 degrees
constexpr int Smallest = 400, Joined = 400;  // cells: smaller islands are removed, smaller regions joined
constexpr float Straightened = 1.3f;         // cells by which a simplified outline may deviate
constexpr int LongestEdge = 40;              // cells

template <auto Free>
struct Freed {
    void operator()(auto* p) const { Free(p); }
};

// Adds the faces that are not too steep. Corners at the same place become one.
void addLand(const Model& model, NavMeshData& land) {
    std::map<std::tuple<float, float, float>, uint32_t> known;
    std::vector<Mat4> places;
    for (const ModelNode& node : model.nodes) {
        places.push_back(node.parent < 0 ? node.rest.matrix()
                                         : places[static_cast<size_t>(node.parent)] * node.rest.matrix());
        if (node.area.empty() || node.mesh < 0) continue;
        const auto& corners = model.meshes[static_cast<size_t>(node.mesh)].vertices;
        for (size_t i = 0; i + 2 < corners.size(); i += 3) {
            NavMeshData::Face face;
            for (size_t k = 0; k < 3; ++k) {
                const Vec3 at(places.back() * Vec4(corners[i + k].position, 1));
                const auto [entry, isNew] =
                    known.try_emplace({at.x, at.y, at.z}, static_cast<uint32_t>(land.places.size()));
                if (isNew) land.places.push_back(at);
                face.corners[k] = entry->second;
            }
            // Recast itself would take the undersides of faces for land, because the game's axes are left-handed. So
            // the slope is checked here; nothing else that Recast does depends on the axes.
            const auto& [a, b, c] = face.corners;
            const Vec3 normal = glm::cross(land.places[b] - land.places[a], land.places[c] - land.places[a]);
            if (normal.y > Steep * glm::length(normal)) land.faces.push_back(face);
        }
    }
}

}  // namespace

std::string NavMesh::bake(const Model& model) {
    NavMeshData land;
    addLand(model, land);
    need(!land.faces.empty(), "there is no land to walk on: no node with an \"area\"");
    const float* const places = &land.places[0].x;
    const int placeCount = static_cast<int>(land.places.size()), faceCount = static_cast<int>(land.faces.size());
    std::vector<int> corners;
    for (const NavMeshData::Face& face : land.faces) corners.insert(corners.end(), face.corners, face.corners + 3);
    rcCalcBounds(places, placeCount, &land.low.x, &land.high.x);
    land.cell = Cell;

    int width = 0, height = 0;
    rcCalcGridSize(&land.low.x, &land.high.x, Cell, &width, &height);
    need(width < 8192 && height < 8192, "the land is too wide");
    rcContext context(false);
    const std::unique_ptr<rcHeightfield, Freed<rcFreeHeightField>> field{rcAllocHeightfield()};
    const std::unique_ptr<rcCompactHeightfield, Freed<rcFreeCompactHeightfield>> open{rcAllocCompactHeightfield()};
    const std::unique_ptr<rcContourSet, Freed<rcFreeContourSet>> outlines{rcAllocContourSet()};
    const std::unique_ptr<rcPolyMesh, Freed<rcFreePolyMesh>> mesh{rcAllocPolyMesh()};
    const int room = static_cast<int>(std::ceil(Headroom / CellHeight)), step = static_cast<int>(Step / CellHeight),
              radius = static_cast<int>(std::ceil(Radius / Cell));
    const std::vector<unsigned char> areas(land.faces.size(), RC_WALKABLE_AREA);
    need(
        rcCreateHeightfield(&context, *field, width, height, &land.low.x, &land.high.x, Cell, CellHeight) &&
            rcRasterizeTriangles(&context, places, placeCount, corners.data(), areas.data(), faceCount, *field, step) &&
            rcBuildCompactHeightfield(&context, room, step, *field, *open) &&
            rcErodeWalkableArea(&context, radius, *open) && rcBuildDistanceField(&context, *open) &&
            rcBuildRegions(&context, *open, 0, Smallest, Joined) &&
            rcBuildContours(&context, *open, Straightened, LongestEdge, *outlines) &&
            rcBuildPolyMesh(&context, *outlines, NavMeshData::MostCorners, *mesh) && mesh->npolys > 0,
        "the land cannot be baked: it may be too small");

    for (int i = 0; i < mesh->nverts; ++i) {
        land.corners.push_back(mesh->verts[i * 3]);
        land.corners.push_back(mesh->verts[i * 3 + 2]);
    }
    static_assert(NavMeshData::None == RC_MESH_NULL_IDX);
    for (int i = 0; i < mesh->npolys; ++i) {
        const uint16_t* const from = mesh->polys + i * 2 * NavMeshData::MostCorners;
        NavMeshData::Polygon& polygon = land.polygons.emplace_back();
        std::copy_n(from, NavMeshData::MostCorners, polygon.corners);
        std::copy_n(from + NavMeshData::MostCorners, NavMeshData::MostCorners, polygon.neighbours);
    }
    std::string bytes = land.bytes();
    NavMeshData::parse(bytes);
    return bytes;
}

}  // namespace engine
