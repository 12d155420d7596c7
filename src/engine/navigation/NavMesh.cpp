/*
 * Finds paths and places on the land with Detour, which works on x and z alone. Positions go in
 * with the height 0, and the places that come back get their real height from LandHeight. A Spot
 * remembers its polygon, so move() and walkableShare() start there without a new search. Queries
 * share one dtNavMeshQuery and one path buffer even though the methods are const, so two threads
 * must not use the same NavMesh at once. Enabled surfaces form a list whose last entry supplies
 * current().
 */
#include "engine/navigation/NavMesh.h"

#include <DetourNavMesh.h>
#include <DetourNavMeshBuilder.h>
#include <DetourNavMeshQuery.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/navigation/LandHeight.h"
#include "engine/navigation/NavMeshData.h"
#include "engine/object/ComponentRegistry.h"

namespace engine {

static std::vector<NavMeshSurface*> s_surfaces;

// Detour gets the land flattened, with all heights at 0. LandHeight knows the real ones.
struct NavMesh::Impl {
    // Makes a deleter for std::unique_ptr out of one of Detour's free functions.
    template <auto Free>
    struct Freed {
        void operator()(auto* p) const { Free(p); }
    };

    explicit Impl(const NavMeshData& data) : land(data), low(data.low), high(data.high) {
        std::vector<uint16_t> corners;
        for (size_t i = 0; i < data.corners.size(); i += 2)
            corners.insert(corners.end(), {data.corners[i], 0, data.corners[i + 1]});
        // The default filter accepts only polygons that have some flag set, so each one gets
        // Walkable.
        const std::vector<uint16_t> flags(data.polygons.size(), Walkable);
        const std::vector<unsigned char> areas(data.polygons.size(), 0);
        dtNavMeshCreateParams params{};
        params.verts = corners.data();
        params.vertCount = static_cast<int>(corners.size() / 3);
        // Detour reads all polygons as one array of 16-bit numbers, for each its corners and then
        // its neighbours. The polygons must therefore lie without gaps, and there must be at least
        // one.
        params.polys = data.polygons[0].corners;
        params.polyFlags = flags.data();
        params.polyAreas = areas.data();
        params.polyCount = static_cast<int>(data.polygons.size());
        params.nvp = NavMeshData::MostCorners;
        params.bmin[0] = low.x, params.bmin[2] = low.z;
        params.bmax[0] = high.x, params.bmax[1] = 1, params.bmax[2] = high.z;
        // Corners are whole numbers of cells counted from bmin: with cells of 0.25 m and low.x =
        // -100, the corner 40 is at x = -90.
        params.cs = data.cell, params.ch = 1;
        params.walkableHeight = params.walkableClimb = 1;
        params.buildBvTree = true;

        unsigned char* tile = nullptr;
        int size = 0;
        if (!dtCreateNavMeshData(&params, &tile, &size)) throw std::runtime_error("invalid navigation mesh");
        // The tile belongs to the mesh only once init() has succeeded; until then it has to be
        // freed here.
        if (dtStatusFailed(mesh->init(tile, size, DT_TILE_FREE_DATA))) {
            dtFree(tile);
            throw std::runtime_error("invalid navigation mesh");
        }
        // 4096 is the number of nodes one search may use. A search that runs out of them returns
        // the way to the best polygon it has reached, which findPath() reports as Partial.
        if (dtStatusFailed(query->init(mesh.get(), 4096))) throw std::runtime_error("the navigation mesh is too large");
        // A way crosses no polygon twice, so this is room enough for the longest one.
        way.resize(data.polygons.size());
    }

    Vec3 lifted(Vec3 flat) const { return {flat.x, land.at(flat.x, flat.z), flat.z}; }

    // Returns the nearest polygon at most `reach` from the position, or 0. `found` is the nearest place on it, at
    // height 0.
    dtPolyRef find(Vec3 position, float reach, Vec3& found) const {
        // `found` means something only if the result is not 0: it may also have been written for a
        // polygon that was then refused.
        if (!std::isfinite(position.x) || !std::isfinite(position.z)) return 0;
        // Detour searches everything within reach, so a position far outside is first moved near to the land. From
        // there the same edge is the nearest.
        const Vec3 size = high - low;
        const Vec3 from(std::clamp(position.x, low.x - size.x, high.x + size.x), 0,
                        std::clamp(position.z, low.z - size.z, high.z + size.z));
        // The distance moved is taken off the reach. For land from x = 0 to 100, a position at 500
        // moves to 200; of a reach of 350, 50 is left, too little for the 100 to the edge.
        reach -= glm::distance(from, Vec3(position.x, 0, position.z));
        if (!(reach >= 0)) return 0;
        // The farthest corner of the land is at most 1.42 times the longer of the two axis
        // distances away, so a reach of 1.5 times covers everything. This also gives an unlimited
        // reach an end.
        const float farthest = std::max(std::max(std::abs(low.x - from.x), std::abs(high.x - from.x)),
                                        std::max(std::abs(low.z - from.z), std::abs(high.z - from.z)));
        reach = std::min(reach, farthest * 1.5f);
        // Tries small boxes first, as most of the cost lies in large ones: a reach of 10 is
        // searched with 1, 4 and 10. The last round uses the whole reach, which ends the loop.
        for (float around = std::min(reach, 1.0f);; around = std::min(around * 4, reach)) {
            const Vec3 box(around, 2, around);
            dtPolyRef polygon = 0;
            query->findNearestPoly(&from.x, &box.x, &filter, &polygon, &found.x);
            // A polygon found in a corner of the box may be farther away than one outside of the box.
            if (polygon && glm::distance(found, from) <= around) return polygon;
            if (around >= reach) return 0;
        }
    }

    // The shortest path touches the land's edge at every corner. Agents turn in a curve and need some room there, so
    // the corner is moved away from the edge.
    Vec3 clearOfEdge(Vec3 before, Vec3 corner, Vec3 after, dtPolyRef polygon) const {
        // The change of direction points to the inside of the bend, where the edge is. A path that
        // comes along x and turns to z has (-1, 0, 1) here, so the corner moves 0.35 m forward in
        // x and 0.35 m back in z.
        const Vec3 inwards = glm::normalize(after - corner) - glm::normalize(corner - before);
        // On an almost straight path there is no clear direction. The negation also catches two
        // equal corners, whose direction is not a number.
        if (!(glm::length(inwards) > 0.01f)) return corner;
        const Vec3 wanted = corner - glm::normalize(inwards) * Clear;
        Vec3 at = corner;
        dtPolyRef crossed[16];
        int count = 0;
        // Stops at the edges of the land, so in a narrow passage the corner moves less than Clear
        // and never leaves the mesh.
        query->moveAlongSurface(polygon, &corner.x, &wanted.x, &filter, &at.x, crossed, &count, 16);
        return at;
    }
    static constexpr float Clear = 0.5f;  // metres

    LandHeight land;
    Vec3 low, high;
    dtQueryFilter filter;
    // Declared before the query, which points to it, so that the query is destroyed first.
    std::unique_ptr<dtNavMesh, Freed<dtFreeNavMesh>> mesh{dtAllocNavMesh()};
    std::unique_ptr<dtNavMeshQuery, Freed<dtFreeNavMeshQuery>> query{dtAllocNavMeshQuery()};
    std::vector<dtPolyRef> way;  // the polygons that a path crosses
};

NavMesh::NavMesh() {
    // Numbers start at 1. Each Spot carries the number of its mesh, because a polygon reference
    // means nothing in another one.
    static uint32_t s_count = 0;
    m_number = ++s_count;
}
// Defined here because the unique_ptr can delete Impl only where that type is complete.
NavMesh::~NavMesh() = default;

std::shared_ptr<NavMesh> NavMesh::parse(const std::string& bytes, const std::string&) {
    std::shared_ptr<NavMesh> made(new NavMesh);
    made->m_impl = std::make_unique<Impl>(NavMeshData::parse(bytes));
    return made;
}

// The surface enabled last wins; when it is disabled, the one before it takes over. Null if no
// surface is enabled or the last one has no mesh.
NavMesh* NavMesh::current() {
    return s_surfaces.empty() ? nullptr : s_surfaces.back()->mesh.get();
}

// The reach is measured in x and z; the height of `position` is ignored. `found` stays unchanged
// if nothing is near enough.
bool NavMesh::samplePosition(Vec3 position, float reach, uint32_t areas, Vec3& found) const {
    Vec3 flat;
    if (!(areas & Walkable) || !m_impl->find(position, reach, flat)) return false;
    found = m_impl->lifted(flat);
    return true;
}

void NavMesh::findPath(Vec3 from, Vec3 to, uint32_t areas, NavMeshPath& path) const {
    constexpr int MostCorners = 128;
    // Set first, so that each early return leaves an invalid path without corners.
    path.status = NavMeshPath::Status::Invalid;
    path.corners.clear();
    Vec3 start, end;
    const dtPolyRef first = areas & Walkable ? m_impl->find(from, Unlimited, start) : 0;
    const dtPolyRef last = first ? m_impl->find(to, Unlimited, end) : 0;
    if (!last) return;

    std::vector<dtPolyRef>& way = m_impl->way;
    Vec3 corners[MostCorners];
    dtPolyRef places[MostCorners];
    int polygonCount = 0, count = 0;
    const dtNavMeshQuery& query = *m_impl->query;
    query.findPath(first, last, &start.x, &end.x, &m_impl->filter, way.data(), &polygonCount,
                   static_cast<int>(way.size()));
    if (!polygonCount) return;
    // If the goal cannot be reached, Detour returns the way to the polygon nearest to it, so the
    // last polygon tells whether the path is whole.
    const bool isWhole = way[static_cast<size_t>(polygonCount) - 1] == last;
    query.findStraightPath(&start.x, &end.x, way.data(), polygonCount, &corners[0].x, nullptr, places, &count,
                           MostCorners);
    path.corners.reserve(32);  // enough for most paths, so that walking allocates no memory
    for (int i = 0; i < count; ++i) {
        // Start and end stay where they are; only the corners between them are moved off the edge.
        const bool isBend = i > 0 && i + 1 < count;
        path.corners.push_back(m_impl->lifted(
            isBend ? m_impl->clearOfEdge(corners[i - 1], corners[i], corners[i + 1], places[i]) : corners[i]));
    }
    // A full list may have been cut off, so a path with exactly 128 corners also counts as
    // Partial.
    path.status = isWhole && count < MostCorners ? NavMeshPath::Status::Complete : NavMeshPath::Status::Partial;
}

bool NavMesh::findSpot(Vec3 position, Spot& spot) const {
    Vec3 flat;
    const dtPolyRef polygon = m_impl->find(position, Unlimited, flat);
    if (polygon) spot = {m_impl->lifted(flat), polygon, m_number};
    return polygon != 0;
}

// Slides along the edges of the land instead of leaving it. Steps should be short: at most 32
// crossed polygons are recorded, and the last one becomes the new polygon of the spot. If Detour
// reports none, the spot stays as it is.
void NavMesh::move(Spot& spot, Vec3 to) const {
    dtPolyRef crossed[32];
    int count = 0;
    const Vec3 from(spot.place.x, 0, spot.place.z), wanted(to.x, 0, to.z);
    Vec3 at = from;
    m_impl->query->moveAlongSurface(spot.polygon, &from.x, &wanted.x, &m_impl->filter, &at.x, crossed, &count, 32);
    if (count) spot = {m_impl->lifted(at), crossed[count - 1], m_number};
}

// The share of the straight line that can be walked before an edge stops it: 0.25 if it is hit
// after 3 of 12 metres. Detour gives a huge number when nothing is hit, which becomes 1. `wall`
// receives the direction of the edge's normal, not a place.
float NavMesh::walkableShare(const Spot& from, Vec3 to) const {
    const Vec3 start(from.place.x, 0, from.place.z), end(to.x, 0, to.z);
    Vec3 wall;
    float part = 0;
    int count = 0;
    m_impl->query->raycast(from.polygon, &start.x, &end.x, &m_impl->filter, &part, &wall.x, nullptr, &count, 0);
    return part > 0.999f ? 1 : part;
}

Vec3 NavMesh::normal(Vec3 place) const {
    return m_impl->land.normal(place.x, place.z);
}

// The order of enabling matters, since current() takes the last entry. The list holds plain
// pointers, so onDisable() has to remove them.
void NavMeshSurface::onEnable() {
    s_surfaces.push_back(this);
}
void NavMeshSurface::onDisable() {
    std::erase(s_surfaces, this);
}

static const AssetKind<NavMesh> s_meshes({".navmesh"}, &NavMesh::parse);
REGISTER_COMPONENT(NavMeshSurface).forBundles();

}  // namespace engine
