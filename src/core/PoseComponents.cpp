#include "core/PoseComponents.h"

#include "core/ArrayUtility.h"
#include "engine/object/World.h"

namespace archery {

void RotateObject::update() {
    if (m_rotAxis == Vec3(0)) return;
    const float angle = glm::radians(m_rotateSpeed * gameClock().deltaTime);
    const Quat turn = glm::angleAxis(angle, glm::normalize(m_rotAxis));
    if (m_spaceRotate == Space::Self)
        object().setLocalRotation(glm::normalize(object().localRotation() * turn));
    else
        object().setRotation(glm::normalize(turn * object().rotation()));
}

void FollowObject::start() {
    if (!followObject) return;
    if (IsStartPos) startVertor = object().position() - followObject->position();
    if (isScaleCheck) startScaleVector = object().localScale() - followObject->localScale();
}

void FollowObject::lateUpdate() {
    if (!followObject) return;
    object().setPosition(followObject->position() + startVertor);
    if (isScaleCheck) object().setLocalScale(followObject->localScale() + startScaleVector);
}

void ActiveObjectFromDistance::update() {
    if (!targetTransform || m_ActiveObj.empty()) return;
    const Vec3 away = targetTransform->position() - object().position();
    const float threshold = away.y < 0 ? 0.7f : 1.0f;
    const bool isFar = glm::length(Vec2(away.y, away.z)) >= threshold;
    if (isFar == m_isActive) return;
    m_isActive = isFar;
    ArrayUtility::SetActives(m_ActiveObj, !isFar);
}

}  // namespace archery
