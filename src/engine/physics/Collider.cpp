#include "engine/physics/Collider.h"

#include "engine/object/ComponentRegistry.h"

namespace engine {

struct Collider::Shape {};
struct Collider::Solid {};
Collider::Collider() = default;
Collider::~Collider() = default;
void Collider::onEnable() {}
void Collider::onDisable() {}
std::shared_ptr<Collider::Shape> MeshCollider::makeShape() {
    return nullptr;
}
std::shared_ptr<Collider::Shape> CapsuleCollider::makeShape() {
    return nullptr;
}
void ModelColliders::awake() {}

REGISTER_COMPONENT(MeshCollider);
REGISTER_COMPONENT(CapsuleCollider);
REGISTER_COMPONENT(ModelColliders);

}  // namespace engine
