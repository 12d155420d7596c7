#pragma once

// Where animals can walk, baked from a model's nodes that have an "area" (*.navmesh). The one that lies in
// the scene is switched on by a NavMeshSurface; without one there are no ways.
//
// The land is one layer: every place is found by x and z alone, its height is that of the baked faces. So a
// place high above a slope leads to the ground right below it.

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
    std::vector<Vec3> corners;  // with start and end
};

class NavMesh : public Asset {
public:
    static constexpr bool IsPlainData = true;

    static constexpr float Unlimited = 1e9f;
    static constexpr uint32_t Walkable = 1, AllAreas = ~0u;

    // For the content tools: the bytes of a *.navmesh. Raises std::runtime_error for a model without land.
    static std::string bake(const Model& model);
    // Raises std::runtime_error for anything that it cannot trust.
    static std::shared_ptr<NavMesh> parse(const std::string& bytes, const std::string& name);

    // The one in the scene, none without.
    static NavMesh* current();

    // The nearest place on the mesh, at most `reach` beside `position`; heights do not count.
    bool samplePosition(Vec3 position, float reach, uint32_t areas, Vec3& found) const;
    // Reuses the path's memory.
    void findPath(Vec3 from, Vec3 to, uint32_t areas, NavMeshPath& path) const;

    // --- for those who walk ---
    struct Spot {
        Vec3 place{0};
        uint32_t polygon = 0, mesh = 0;
    };
    bool isOwn(const Spot& spot) const { return spot.mesh == m_number; }
    bool stand(Vec3 position, Spot& spot) const;      // at the nearest place
    void move(Spot& spot, Vec3 to) const;             // as far as the land goes, and along its edge
    float freePart(const Spot& from, Vec3 to) const;  // of the straight line, before the land ends: from 0 to 1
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
