#include "engine/physics/Ragdoll.h"

#include "engine/object/ComponentRegistry.h"
#include "engine/physics/RigidBody.h"

namespace engine {

struct Ragdoll::Joints {};
void Ragdoll::awake() {}
void Ragdoll::lateUpdate() {}
void Ragdoll::takePose() {}

REGISTER_COMPONENT(Ragdoll);

}  // namespace engine
