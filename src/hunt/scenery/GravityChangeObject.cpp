#include "hunt/scenery/GravityChangeObject.h"

#include "engine/object/ComponentRegistry.h"
#include "engine/physics/Physics.h"

namespace archery {

void GravityChangeObject::awake() {
    m_Before = std::exchange(Physics::Instance().gravity, changeGravity);
}

void GravityChangeObject::onDestroy() {
    Physics::Instance().gravity = m_Before;
}

REGISTER_COMPONENT(GravityChangeObject);

}  // namespace archery
