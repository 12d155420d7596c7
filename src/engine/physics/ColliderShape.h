#pragma once

// The shape of a collider, in its object's own space. Colliders with the same mesh share one.

#include <memory>

#include "engine/model/Model.h"
#include "engine/physics/Sweep.h"

class btCollisionShape;

namespace engine {

struct ColliderShape {
    virtual ~ColliderShape() = default;

    // Tests the sweep against this shape, with `place` as its world matrix.
    virtual void testSweep(Sweep& sweep, const Mat4& place) const = 0;
    // Creates Bullet's version of the shape. Its origin is `center`.
    virtual std::unique_ptr<btCollisionShape> makeBulletShape() const = 0;
    Vec3 center{0};                // centre of mass
    std::shared_ptr<Model> model;  // the model that it was made from, if any

    // Null for a mesh without faces.
    static std::shared_ptr<ColliderShape> ofMesh(const std::shared_ptr<Model>& model, int mesh, bool isConvex);
    static std::shared_ptr<ColliderShape> capsule(Vec3 center, float radius, float height);
};

}  // namespace engine
