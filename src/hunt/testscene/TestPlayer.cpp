/*
 * Turns the input axes into a ground direction seen from the camera, and drives the walk animation
 * from the body's real speed without moving the body itself.
 */
#include "hunt/testscene/TestPlayer.h"

#include "engine/object/ComponentRegistry.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Camera.h"
#include "ui/panels/InputHelper.h"

namespace archery {

REGISTER_COMPONENT(TestPlayer);

void TestPlayer::update() {
    const Vec2 axes = InputHelper::Axes();
    const Camera* const camera = Camera::main();
    Vec3 forward = camera ? camera->object().forward() * Vec3(1, 0, 1) : Vec3(0);
    // Stays zero without a camera or when it looks straight down, since normalizing a zero vector
    // would give NaN.
    if (forward != Vec3(0)) forward = glm::normalize(forward);
    const Vec3 right(forward.z, 0, -forward.x);
    m_inputVec = axes.x * right + axes.y * forward;

    if (!m_Animator) return;
    const bool isMoving = axes != Vec2(0);
    m_Animator->SetInteger("WalkDirection", static_cast<int>(axes.x));
    m_Animator->SetBool("IsMoving", isMoving);
    if (isMoving) m_Animator->SetBool("IsWalkValue", true);
}

void TestPlayer::lateUpdate() {
    constexpr float FullWalk = 8, AtRest = 0.005f;
    const auto* const body = object().getComponent<RigidBody>();
    if (!m_Animator || !body) return;
    // A speed of 4 gives 0.5; 8 or more gives 1.
    const float walk = std::min(glm::length(body->velocity()) / FullWalk, 1.0f);
    // Replaces what update set earlier in the frame.
    m_Animator->SetBool("IsWalkValue", walk > AtRest);
    m_Animator->SetFloat("WalkValue", walk);
}

}  // namespace archery
