/*
 * Overrides the world's fixed time step while the object exists.
 */
#include "hunt/scenery/FixedUpdateDeltaTimeChangeObject.h"

#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"
#include "hunt/scenery/BorrowedSetting.h"

namespace archery {

// Shared by all instances: if one sets 0.01 and a later one 0.005, destroying the first leaves
// 0.005 in force.
static BorrowedSetting<float> s_step;

void FixedUpdateDeltaTimeChangeObject::awake() {
    world().clock().setFixedStep(s_step.setOverride(this, world().clock().fixedStep(), changeTime));
}

void FixedUpdateDeltaTimeChangeObject::onDestroy() {
    world().clock().setFixedStep(s_step.removeOverride(this));
}

REGISTER_COMPONENT(FixedUpdateDeltaTimeChangeObject).forBundles();

}  // namespace archery
