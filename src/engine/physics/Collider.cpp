/*
 * Builds the physical counterpart of a collider component while it is enabled. onEnable() asks the
 * subclass for a shape and wraps it in a Solid, onDisable() destroys that, and refresh() does both
 * to apply changed fields. ModelColliders creates mesh colliders for a whole model in awake().
 */
#include "engine/physics/Collider.h"

#include <algorithm>

#include "engine/model/ModelView.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/Solid.h"

namespace engine {

Collider::Collider() = default;
Collider::~Collider() = default;

void Collider::onEnable() {
    // Without a shape, for example for a missing model, the collider stays enabled but solid()
    // returns null.
    if (auto shape = makeShape()) m_solid = std::make_unique<Solid>(*this, std::move(shape));
    if (RigidBody* body = object().getComponent<RigidBody>()) body->refresh();
}

void Collider::onDisable() {
    m_solid.reset();
}

void Collider::refresh() {
    if (!isActiveAndEnabled()) return;
    onDisable();
    onEnable();
}

void Collider::onFieldsChanged() {
    // Changes to a disabled collider wait for onEnable(), which reads the fields anew.
    if (m_solid) refresh();
}

std::shared_ptr<ColliderShape> MeshCollider::makeShape() {
    return ColliderShape::ofMesh(model, mesh, isConvex);
}

std::shared_ptr<ColliderShape> CapsuleCollider::makeShape() {
    return ColliderShape::capsule(center, radius, height);
}

// True if no corner lies in front of any face.
static bool isConvex(const ModelMesh& mesh) {
    const float tolerance = 0.01f * mesh.radius;
    for (size_t i = 0; i + 2 < mesh.vertices.size(); i += 3) {
        const Vec3 a = mesh.vertices[i].position;
        const Vec3 across = glm::cross(mesh.vertices[i + 1].position - a, mesh.vertices[i + 2].position - a);
        // The dot product below is the distance in front of the face times the length of `across`.
        // Scaling the limit likewise saves normalising, and a face without area never fails the
        // test.
        const float limit = tolerance * glm::length(across);
        for (const ModelVertex& corner : mesh.vertices)
            if (glm::dot(corner.position - a, across) > limit) return false;
    }
    return true;
}

void ModelColliders::awake() {
    const ModelView* view = object().getComponent<ModelView>();
    if (!view || !view->model) return;
    const Model& model = *view->model;
    // Nodes may share a mesh, and the check compares each face with every corner, so its result is
    // kept per mesh.
    std::vector<int> convex(model.meshes.size(), -1);  // -1: not checked yet
    for (size_t i = 0; i < model.nodes.size(); ++i) {
        const ModelNode& node = model.nodes[i];
        SceneObject* const at = view->nodeObject(static_cast<int>(i));
        // An object that already has a MeshCollider keeps it with its own settings.
        if (node.tag.empty() || node.mesh < 0 || !at || at->getComponent<MeshCollider>()) continue;
        int& isHull = convex[static_cast<size_t>(node.mesh)];
        if (isHull < 0) isHull = isConvex(model.meshes[static_cast<size_t>(node.mesh)]);
        MeshCollider* collider = at->addComponent<MeshCollider>();
        collider->model = view->model;
        collider->mesh = node.mesh;
        collider->isConvex = isHull;
        // Colliders that move with bones would fling away the bodies that they touch.
        collider->isTrigger = node.isTrigger || !model.joints.empty();
        // The fields were set after the component was added, so the shape has to be built from
        // them now.
        collider->refresh();
    }
}

REGISTER_COMPONENT(MeshCollider).forBundles();
REGISTER_COMPONENT(CapsuleCollider).forBundles();
REGISTER_COMPONENT(ModelColliders).forBundles();

}  // namespace engine
