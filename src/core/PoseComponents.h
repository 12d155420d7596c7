#pragma once

// Small components that tie an object's place to something else. Content hangs them on objects; no
// code refers to them. Those that hold something fixed remember what it was when they were created.

#include "core/MonoBehaviourObject.h"
#include "engine/base/Enum.h"
#include "engine/ui/UICollider.h"

namespace archery {

class FixedLocalRotation : public Component {
public:
    void awake() override { m_fixedWorldRotation = object().localRotation(); }
    void update() override { object().setLocalRotation(m_fixedWorldRotation); }

private:
    Quat m_fixedWorldRotation{1, 0, 0, 0};
};

class FixedWorldRotation : public Component {
public:
    void awake() override { m_fixedWorldRotation = object().rotation(); }
    void update() override { object().setRotation(m_fixedWorldRotation); }

private:
    Quat m_fixedWorldRotation{1, 0, 0, 0};
};

// The same, also against what animations have moved this frame.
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

// Keeps the distance and the difference in scale that it had to another object at its start.
class FollowObject : public MonoBehaviourObject {
public:
    void start() override;
    void lateUpdate() override;
    FIELDS(FollowObject, followObject, isScaleCheck, IsStartPos)

private:
    Ref<Transform> followObject;
    bool isScaleCheck = true;
    bool IsStartPos = true;  // otherwise it goes exactly where the other object is
    Vec3 startVertor{0};
    Vec3 startScaleVector{0};
};

// Shows objects while its own one is near another in height and depth, and hides them beyond that.
class ActiveObjectFromDistance : public MonoBehaviourObject {
public:
    void update() override;
    FIELDS(ActiveObjectFromDistance, targetTransform, m_ActiveObj)

private:
    Ref<Transform> targetTransform;
    std::vector<Ref<SceneObject>> m_ActiveObj;
    bool m_isActive = false;  // they are hidden
};

// Raises and tilts a part of a list's item by the item's distance from the middle of the list.
class RotationObjectFromDistance : public MonoBehaviourObject {
public:
    void awake() override;
    void update() override;
    FIELDS(RotationObjectFromDistance, targetTransform, m_MoveObject, minDistance, m_yPos, m_zRotate)

private:
    Ref<Transform> targetTransform;  // the list; the item lies in it
    Ref<Transform> m_MoveObject;
    float minDistance = 0;
    float maxDistance = 100;  // follows the screen
    float m_yPos = 0;         // at full distance
    float m_zRotate = 0;
};

// Scales an object, and if asked for its touch area against that, by the distance from another one.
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
    bool isParentTarget = false;  // the target is the list that the object lies in
    float minDistance = 0;
    float maxDistance = 100;
    float targetScale = 1;  // at minDistance or nearer
    float farScale = 1;     // at maxDistance or farther
    Ref<UICollider> boxCollider;
    bool autoColliderKeep = false;
    bool checkDistanceDirection = true;    // measures as the target scrolls
    Movement movement = Movement::Custom;  // the direction that is measured
    Vec3 m_defaultScale{0};                // zero: the object's own
    Vec2 m_ColliderSize{0};
};

}  // namespace archery
