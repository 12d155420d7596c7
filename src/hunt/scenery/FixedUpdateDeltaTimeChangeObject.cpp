#include "hunt/scenery/FixedUpdateDeltaTimeChangeObject.h"

#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"

namespace archery {

void FixedUpdateDeltaTimeChangeObject::awake() {
    m_Before = world().clock().fixedStep();
    world().clock().setFixedStep(changeTime);
}

void FixedUpdateDeltaTimeChangeObject::onDestroy() {
    world().clock().setFixedStep(m_Before);
}

REGISTER_COMPONENT(FixedUpdateDeltaTimeChangeObject);

}  // namespace archery
