#pragma once

// The land on which animals can walk, baked from the nodes of a model that have an "area" (*.navmesh). An enabled
// NavMeshSurface makes its mesh the current one; without any, no path is found.
//
// The land has only one layer: places are found by x and z alone and get the height of the baked faces. So a place high
// above a slope leads to the ground right below it.

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/model/Model.h"
#include "engine/object/Component.h"
#include "engine/object/Resources.h"

namespace engine {

struct NavMeshPath {
    enum class Status { Invalid, Partial, Complete };
    Status status = Status::Invalid;
    std::vector<Vec3> corners;  // including start and end
};

class NavMesh : public Asset {
public:
    static constexpr bool IsPlainData = true;

    static constexpr float Unlimited = 1e9f;
    static constexpr uint32_t Walkable = 1, AllAreas = ~0u;

    // For the content tools: returns the content of a *.navmesh file. Throws std::runtime_error if the model has no
    // land.
    static std::string bake(const Model& model);
    // Throws std::runtime_error if the file is invalid.
    static std::shared_ptr<NavMesh> parse(const std::string& bytes, const std::string& name);

    // The mesh of the NavMeshSurface that was enabled last, or null.
    static NavMesh* current();

    // Finds the nearest place on the mesh, at most `reach` metres from `position`. Heights are ignored.
    bool samplePosition(Vec3 position, float reach, uint32_t areas, Vec3& found) const;
    // Writes to `path`, reusing its memory.
    void findPath(Vec3 from, Vec3 to, uint32_t areas, NavMeshPath& path) const;

    // --- for NavMeshAgent ---
    struct Spot {
        Vec3 place{0};
        uint32_t polygon = 0, mesh = 0;
    };
    bool isOwn(const Spot& spot) const { return spot.mesh == m_number; }
    bool findSpot(Vec3 position, Spot& spot) const;        // sets the spot to the nearest place; false: none
    void move(Spot& spot, Vec3 to) const;                  // stops at the edge of the land or slides along it
    float walkableShare(const Spot& from, Vec3 to) const;  // share of the straight line that lies on land, 0 to 1
    Vec3 normal(Vec3 place) const;

    ~NavMesh() override;

private:
    NavMesh();
    struct Impl;
    std::unique_ptr<Impl> m_impl;
    uint32_t m_number;
};

class NavMeshSurface : public Component {
public:
    std::shared_ptr<NavMesh> mesh;
    void onEnable() override;
    void onDisable() override;
    FIELDS(NavMeshSurface, mesh)
};

}  // namespace engine
