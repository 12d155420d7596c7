/*
 * Turns the shown bow or character and places the camera for it. SetVisibleBow picks one of the
 * two and resets the turn, StartRotation lets it turn by itself, and a drag ends that. The bow has
 * two nested transforms: drags turn the outer one, while its own rotation turns the inner one. The
 * camera checks every frame which of them is active.
 */
#include "backdrop/EquipLobbyInfo.h"

#include <algorithm>

#include "core/TimeHelper.h"
#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(EquipLobbyInfo);

static void turn(const Ref<Transform>& place, float degrees) {
    if (place) place->setLocalRotation(place->localRotation() * fromEuler({0, degrees, 0}));
}

void EquipLobbyInfo::SetVisibleBow(bool isVisibleBow) {
    StopRotation(true);
    if (m_BowPos) m_BowPos->setActive(isVisibleBow);
    if (m_CharacterPos) m_CharacterPos->setActive(!isVisibleBow);
}

void EquipLobbyInfo::StopRotation(bool isInit) {
    m_turning = nullptr;
    if (!isInit) return;
    for (const auto& place : {m_BowPos, m_CharacterPos})
        if (place) place->setLocalRotation(Quat(1, 0, 0, 0));
}

void EquipLobbyInfo::StartRotation(bool isBow) {
    m_turning = isBow ? m_BowRotPos : m_CharacterPos;
}

void EquipLobbyInfo::update() {
    // A full turn takes 36 seconds. Nothing happens while m_turning is empty.
    constexpr float DegreesASecond = 10;
    turn(m_turning, TimeHelper::CheckDeltaTime() * DegreesASecond);
}

void EquipLobbyInfo::RotationBow(float degrees) {
    // Passing false keeps the angle reached so far, so the drag goes on from there without a jump.
    StopRotation(false);
    turn(m_BowPos, degrees);
}

void EquipLobbyInfo::RotationCharacter(float degrees) {
    StopRotation(false);
    turn(m_CharacterPos, degrees);
}

void EquipLobbyInfo::InitBowRotPos() {
    if (m_BowRotPos) m_BowRotPos->setLocalPosition(Vec3(0));
}

void EquipLobbyInfo::SetBowRotPos(Vec3 middle, float reach, Transform& bow) {
    if (!m_BowRotPos) return;
    m_BowReach = reach;
    // The pivot moves before the bow becomes its child; the other way round, it would carry the
    // bow along.
    m_BowRotPos->setPosition(middle);
    bow.setParent(m_BowRotPos.get(), true);
}

// The camera steps back on wide screens, where there is less room above the page's lists, and on tall ones, where there
// is less room beside the bow, also beside one in a character's hand.
void EquipLobbyInfo::cameraUpdate() {
    if (!m_camera) return;
    constexpr float Upright = 9.0f / 16, Slender = 9.0f / 18;
    const bool isBow = m_BowPos && m_BowPos->activeSelf();
    const float shape = Camera::s_screenAspect / Upright;
    // At 9:16 room is 1. At 3:4 shape is 1.33 and so is room; at 9:20 shape is 0.8, but Slender /
    // 0.45 gives 1.11.
    const float room = std::max({shape, 1.0f, Slender / Camera::s_screenAspect});
    m_camera->fieldOfView = isBow ? m_BowFOV : m_CharacterFOV;
    m_camera->object().setLocalRotation(fromEuler({m_Pitch, 0, 0}));
    // The bow's distance grows with its reach and as soon as the screen differs from 9:16: at 9:20
    // by 1 / 0.8 = 1.25. For a character, only x and z grow, so the camera keeps its height.
    const Vec3 &person = m_CharacterCamPos, bow = m_BowCamPos * m_BowReach * std::max(shape, 1 / shape);
    if (isBow)
        m_camera->object().setPosition(m_BowPos->position() + bow);
    else
        m_camera->object().setLocalPosition({person.x * room, person.y, person.z * room});
}

}  // namespace archery
