/*
 * Replaces the world's gravity from awake until onDestroy; all objects of this type share one
 * BorrowedSetting, in which each registers its value under its own address.
 */
#include "hunt/scenery/GravityChangeObject.h"

#include "engine/object/ComponentRegistry.h"
#include "engine/physics/Physics.h"
#include "hunt/scenery/BorrowedSetting.h"

namespace archery {

static BorrowedSetting<Vec3> s_gravity;

void GravityChangeObject::awake() {
    Vec3& gravity = Physics::Instance().gravity;
    gravity = s_gravity.setOverride(this, gravity, changeGravity);
}

void GravityChangeObject::onDestroy() {
    Physics::Instance().gravity = s_gravity.removeOverride(this);
}

REGISTER_COMPONENT(GravityChangeObject).forBundles();

}  // namespace archery
