#pragma once

// The solid shape of an object, on the object's layer. A trigger is met by casts but stops no body.

#include "engine/model/Model.h"
#include "engine/object/Component.h"

namespace engine {

class Collider : public Component {
public:
    bool isTrigger = false;

    void onEnable() override;
    void onDisable() override;
    Collider();
    ~Collider() override;
    FIELDS(Collider, isTrigger)

protected:
    friend class Physics;
    friend class RigidBody;
    struct Shape;
    virtual std::shared_ptr<Shape> makeShape() = 0;

private:
    struct Solid;
    std::unique_ptr<Solid> m_solid;
};

// A mesh of a model: a hull round its corners, or the surface itself.
class MeshCollider : public Collider {
public:
    std::shared_ptr<Model> model;
    int mesh = 0;
    bool isConvex = true;
    FIELDS_DERIVED(MeshCollider, Collider, model, mesh, isConvex)

protected:
    std::shared_ptr<Shape> makeShape() override;
};

// A cylinder with round ends, standing along the object's y axis.
class CapsuleCollider : public Collider {
public:
    Vec3 center{0};
    float radius = 0.5f;
    float height = 2;  // from end to end
    FIELDS_DERIVED(CapsuleCollider, Collider, center, radius, height)

protected:
    std::shared_ptr<Shape> makeShape() override;
};

// Gives each object that a ModelView makes for a node with a mesh and a tag its MeshCollider.
class ModelColliders : public Component {
public:
    void awake() override;
};

}  // namespace engine
