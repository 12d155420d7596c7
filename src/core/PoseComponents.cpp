/*
 * Recomputes the position, rotation, scale or visibility of objects every frame, often from the
 * distance to a target. Starting values are taken in awake() or start() and later results are
 * derived from them, so errors do not add up. Two components turn a distance into a share from 0
 * to 1 with shareOf() and use it to blend between their near and far state. Without a target,
 * update() leaves the object as it is.
 */
#include "core/PoseComponents.h"

#include <algorithm>

#include "core/ArrayUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UIScrollView.h"

namespace archery {

REGISTER_COMPONENT(FixedLocalRotation).forBundles();
REGISTER_COMPONENT(FixedWorldRotation).forBundles();
REGISTER_COMPONENT(FixedWorldRotation2).forBundles();
REGISTER_COMPONENT(FixedWorldDirection).forBundles();
REGISTER_COMPONENT(FixedTargetPosition).forBundles();
REGISTER_COMPONENT(LookAt).forBundles();
REGISTER_COMPONENT(RotateObject).forBundles();
REGISTER_COMPONENT(FollowObject).forBundles();
REGISTER_COMPONENT(ActiveObjectFromDistance).forBundles();
REGISTER_COMPONENT(RotationObjectFromDistance).forBundles();
REGISTER_COMPONENT(ScaleObjectFromDistance).forBundles();

void RotateObject::update() {
    // A zero axis cannot be normalized and would fill the rotation with NaN, so it means no
    // turning.
    if (m_rotAxis == Vec3(0)) return;
    const float angle = glm::radians(m_rotateSpeed * gameClock().deltaTime);
    const Quat turn = glm::angleAxis(angle, glm::normalize(m_rotAxis));
    // Multiplying on the right turns about the object's own axes, on the left about those of the
    // world. The result is normalized because rounding errors would otherwise grow with each
    // frame.
    if (m_spaceRotate == Space::Self)
        object().setLocalRotation(glm::normalize(object().localRotation() * turn));
    else
        object().setRotation(glm::normalize(turn * object().rotation()));
}

void FollowObject::start() {
    if (!followObject) return;
    if (IsStartPos) startVertor = object().position() - followObject->position();
    // A difference, not a ratio: an object of scale 3 beside one of scale 2 becomes 5 when the
    // other grows to 4.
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
    // The limit is tighter when the target is lower than the object: with no difference in z, a
    // target 0.8 below counts as far, but one 0.8 above as near.
    const float threshold = away.y < 0 ? 0.7f : 1.0f;
    const bool isFar = glm::length(Vec2(away.y, away.z)) >= threshold;
    // The objects are switched only when the state changes, not in every frame.
    if (isFar == m_isHidden) return;
    m_isHidden = isFar;
    ArrayUtility::SetActives(m_ActiveObj, !isFar);
}

// The position of `distance` between min and max, from 0 to 1.
static float shareOf(float distance, float min, float max) {
    // An empty range works as a step at min and avoids a division by zero. Otherwise the share is
    // linear: 25 between 0 and 100 gives 0.25.
    if (max <= min) return distance < min ? 0.0f : 1.0f;
    return std::clamp((distance - min) / (max - min), 0.0f, 1.0f);
}

void RotationObjectFromDistance::awake() {
    constexpr float Beyond = 150;
    // The full height and tilt are reached 150 units beyond the screen's width: a width of 1280
    // gives 1430.
    maxDistance = UIRoot::screenSize().x + Beyond;
}

void RotationObjectFromDistance::update() {
    if (!targetTransform || !m_MoveObject) return;
    // The list scrolls by moving itself, so its middle lies at its negated position in the items'
    // coordinates. With the list at x = -300, the item at x = 300 has distance 0.
    const Vec3 away = -targetTransform->localPosition() - object().localPosition();
    const float share = shareOf(glm::length(Vec2(away.x, away.z)), minDistance, maxDistance);
    Vec3 place = m_MoveObject->localPosition(), turn = m_MoveObject->localEulerAngles();
    place.y = share * m_yPos;
    // The tilt is mirrored at x = 0 of the world, so parts on the left and right lean in opposite
    // directions.
    turn.z = share * (m_MoveObject->position().x < 0 ? m_zRotate : -m_zRotate);
    m_MoveObject->setLocalPosition(place);
    m_MoveObject->setLocalEulerAngles(turn);
}

void ScaleObjectFromDistance::awake() {
    if (m_defaultScale == Vec3(0)) m_defaultScale = object().localScale();
    // Taken before update() changes the collider; later sizes are computed from this one.
    if (boxCollider) m_ColliderSize = {boxCollider->area().width, boxCollider->area().height};
    const auto* scroll = targetTransform ? targetTransform->getComponent<UIScrollView>() : nullptr;
    if (!checkDistanceDirection || !scroll) return;
    // Horizontal wins if the view scrolls both ways; if it scrolls neither way, the movement set
    // in the content stays.
    if (scroll->canMoveHorizontally())
        movement = Movement::Horizontal;
    else if (scroll->canMoveVertically())
        movement = Movement::Vertical;
}

void ScaleObjectFromDistance::onEnable() {
    object().setLocalScale(Vec3(farScale));
    if (boxCollider) boxCollider->size = m_ColliderSize;
}

float ScaleObjectFromDistance::distance() const {
    const Vec3 away = isParentTarget ? -targetTransform->localPosition() - object().localPosition()
                                     : targetTransform->position() - object().position();
    if (movement == Movement::Horizontal) return std::abs(away.x);
    if (movement == Movement::Vertical) return std::abs(away.y);
    return glm::length(away);
}

void ScaleObjectFromDistance::update() {
    if (!targetTransform) return;
    const float scale = glm::mix(targetScale, farScale, shareOf(distance(), minDistance, maxDistance));
    object().setLocalScale(m_defaultScale * Vec3(scale, scale, 1));
    // The collider shrinks with its object, so its size is raised in return: at scale 0.8 it is
    // multiplied by 1.2, which leaves 0.96 of the original width.
    if (autoColliderKeep && boxCollider) boxCollider->size = m_ColliderSize * (2 - scale);
}

}  // namespace archery
