/*
 * Places an arrow in the world and attaches it to parents.
 */
#include "hunt/ArrowObject.h"

#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(ArrowObject);

void ArrowObject::SetPos(Vec3 point, bool isOffset) {
    // With a front offset of 0.5 and the arrow facing +z, a point at z 10 puts the origin at 10.5.
    object().setPosition(isOffset ? point + object().forward() * FrontOffset() : point);
}
void ArrowObject::ShowEffect(bool) {}
void ArrowObject::ShowTrailEffect() {}
void ArrowObject::SetOutLine(bool) {}
void ArrowObject::SetActive(bool state) {
    MonoBehaviourObject::SetActive(state);
}
void ArrowObject::SetParent(Transform* parent) {
    object().setParent(parent, true);
}

}  // namespace archery
