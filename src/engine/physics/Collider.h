#pragma once

// The collision shape of an object, on the object's layer. Casts hit a trigger, too, but bodies pass through it.

#include "engine/model/Model.h"
#include "engine/object/Component.h"

namespace engine {

struct ColliderShape;
struct Solid;

class Collider : public Component {
public:
    Collider();
    ~Collider() override;

    bool isTrigger = false;

    // To be called after changing the fields of an enabled collider.
    void refresh();
    void onEnable() override;
    void onDisable() override;
    void onFieldsChanged() override;

    Solid* solid() const { return m_solid.get(); }  // for the physics classes; null while disabled
    FIELDS(Collider, isTrigger)

protected:
    virtual std::shared_ptr<ColliderShape> makeShape() = 0;  // may return null

private:
    std::unique_ptr<Solid> m_solid;
};

// A mesh of a model: either its convex hull or its exact surface.
class MeshCollider : public Collider {
public:
    std::shared_ptr<Model> model;
    int mesh = 0;
    bool isConvex = true;
    FIELDS_DERIVED(MeshCollider, Collider, model, mesh, isConvex)

protected:
    std::shared_ptr<ColliderShape> makeShape() override;
};

// A cylinder with round ends, standing along the object's y axis.
class CapsuleCollider : public Collider {
public:
    Vec3 center{0};
    float radius = 0.5f;
    float height = 2;  // from end to end
    FIELDS_DERIVED(CapsuleCollider, Collider, center, radius, height)

protected:
    std::shared_ptr<ColliderShape> makeShape() override;
};

// Adds a MeshCollider to each object that the ModelView made for a node with a mesh and a tag. It must come after the
// ModelView on their object.
class ModelColliders : public Component {
public:
    void awake() override;
};

}  // namespace engine
