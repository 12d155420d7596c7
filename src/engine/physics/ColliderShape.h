#pragma once

// The form of a collider, in its object's own space. Colliders of the same mesh share one.

#include <memory>

#include "engine/model/Model.h"
#include "engine/physics/Sweep.h"

class btCollisionShape;

namespace engine {

struct ColliderShape {
    virtual ~ColliderShape() = default;

    // Lets the sweep meet it, placed there.
    virtual void meet(Sweep& sweep, const Mat4& place) const = 0;
    // For bodies that fall; its origin is center().
    virtual std::unique_ptr<btCollisionShape> makeSolid() const = 0;
    Vec3 center{0};                // of its mass
    std::shared_ptr<Model> model;  // that it comes from, if any

    // None for a mesh without faces.
    static std::shared_ptr<ColliderShape> ofMesh(const std::shared_ptr<Model>& model, int mesh, bool isConvex);
    static std::shared_ptr<ColliderShape> capsule(Vec3 center, float radius, float height);
};

}  // namespace engine
