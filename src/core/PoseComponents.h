#pragma once

// Small components that control the position, rotation or scale of an object. They are meant for content; no code
// refers to them. The Fixed...Rotation components keep the rotation that their object had when it was first active.

#include "core/MonoBehaviourObject.h"
#include "engine/base/Enum.h"
#include "engine/ui/UICollider.h"

namespace archery {

class FixedLocalRotation : public Component {
public:
    void awake() override { m_fixedLocalRotation = object().localRotation(); }
    void update() override { object().setLocalRotation(m_fixedLocalRotation); }

private:
    Quat m_fixedLocalRotation{1, 0, 0, 0};
};

class FixedWorldRotation : public Component {
public:
    void awake() override { m_fixedWorldRotation = object().rotation(); }
    void update() override { object().setRotation(m_fixedWorldRotation); }

private:
    Quat m_fixedWorldRotation{1, 0, 0, 0};
};

// Like FixedWorldRotation, but also overrides what animations changed in this frame.
class FixedWorldRotation2 : public Component {
public:
    void awake() override { m_fixedWorldRotation = object().rotation(); }
    void lateUpdate() override { object().setRotation(m_fixedWorldRotation); }

private:
    Quat m_fixedWorldRotation{1, 0, 0, 0};
};

class FixedWorldDirection : public Component {
public:
    void lateUpdate() override { object().setRotation(lookRotation(m_vec3Direction)); }
    FIELDS(FixedWorldDirection, m_vec3Direction)

private:
    Vec3 m_vec3Direction{0};
};

class FixedTargetPosition : public Component {
public:
    void update() override {
        if (m_Target) object().setPosition(m_Target->position() + m_Offset);
    }
    FIELDS(FixedTargetPosition, m_Target, m_Offset)

private:
    Ref<Transform> m_Target;
    Vec3 m_Offset{0};
};

class LookAt : public Component {
public:
    void update() override {
        if (target) object().lookAt(target->position());
    }
    FIELDS(LookAt, target)

private:
    Ref<Transform> target;
};

class RotateObject : public Component {
public:
    NESTED_ENUM(Space, int32_t, World = 0, Self)

    void update() override;
    FIELDS(RotateObject, m_spaceRotate, m_rotateSpeed, m_rotAxis)

private:
    Space m_spaceRotate = Space::Self;
    float m_rotateSpeed = 10;  // degrees a second
    Vec3 m_rotAxis{0, 1, 0};
};

// Follows another object, with the offset and the difference in scale that both had at the start.
class FollowObject : public MonoBehaviourObject {
public:
    void start() override;
    void lateUpdate() override;
    FIELDS(FollowObject, followObject, isScaleCheck, IsStartPos)

private:
    Ref<Transform> followObject;
    bool isScaleCheck = true;
    bool IsStartPos = true;  // false: moves exactly to the other object
    Vec3 startVertor{0};
    Vec3 startScaleVector{0};
};

// Shows objects while its own object is near the target, measured in y and z, and hides them otherwise.
class ActiveObjectFromDistance : public MonoBehaviourObject {
public:
    void update() override;
    FIELDS(ActiveObjectFromDistance, targetTransform, m_ActiveObj)

private:
    Ref<Transform> targetTransform;
    std::vector<Ref<SceneObject>> m_ActiveObj;
    bool m_isHidden = false;
};

// Raises and tilts a part of a list item, depending on the item's distance from the middle of the list.
class RotationObjectFromDistance : public MonoBehaviourObject {
public:
    void awake() override;
    void update() override;
    FIELDS(RotationObjectFromDistance, targetTransform, m_MoveObject, minDistance, m_yPos, m_zRotate)

private:
    Ref<Transform> targetTransform;  // the list that contains the item
    Ref<Transform> m_MoveObject;
    float minDistance = 0;
    float maxDistance = 100;  // set by the screen's width
    float m_yPos = 0;         // height at maxDistance
    float m_zRotate = 0;
};

// Scales an object by its distance from another one. With autoColliderKeep, the touch area is scaled inversely.
class ScaleObjectFromDistance : public MonoBehaviourObject {
public:
    NESTED_ENUM(Movement, int32_t, Horizontal = 0, Vertical, Unrestricted, Custom)

    void awake() override;
    void onEnable() override;
    void update() override;
    FIELDS(ScaleObjectFromDistance, targetTransform, isParentTarget, minDistance, maxDistance, targetScale, farScale,
           boxCollider, autoColliderKeep, checkDistanceDirection, movement, m_defaultScale)

private:
    float distance() const;

    Ref<Transform> targetTransform;
    bool isParentTarget = false;  // the target is the list that contains the object
    float minDistance = 0;
    float maxDistance = 100;
    float targetScale = 1;  // at minDistance or nearer
    float farScale = 1;     // at maxDistance or farther
    Ref<UICollider> boxCollider;
    bool autoColliderKeep = false;
    bool checkDistanceDirection = true;    // measure in the target's scroll direction
    Movement movement = Movement::Custom;  // the direction that is measured
    Vec3 m_defaultScale{0};                // zero: the object's own scale
    Vec2 m_ColliderSize{0};
};

}  // namespace archery
