/*
 * Runs a single mark: it follows its animal's head, shows health and plays reactions, one at a
 * time, in one routine slot. SetTarget binds the animal, and overlayUpdate then sets scale, bar
 * and position in each frame of the hunt. When the animal dies or becomes inactive, the mark stays
 * in place until the current reaction has ended and then switches itself off. That clears the
 * target and the kill flag, which leaves it ready for another animal.
 */
#include "ingame/display/PanelInGameProfileObject.h"

#include <algorithm>

#include "backdrop/LobbyManager.h"
#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/ui/UIRoot.h"
#include "hunt/TempInfoManager.h"
#include "hunt/camera/CameraManager.h"
#include "hunt/shots/PlayerManager.h"
#include "ui/controls/UIUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelInGameProfileObject);

using GameObjectUtility::SafeSetActive;

void PanelInGameProfileObject::SetTarget(Animal* animal) {
    m_Target = animal;
    if (m_HP) m_HP->setValue(1);
    SetVisibleHP(false);
    object().setLocalScale(Vec3(1));
    moveToHead();
}

void PanelInGameProfileObject::SetActive(bool state) {
    MonoBehaviourObject::SetActive(state);
    if (state) {
        SetVisibleHP(false);
        stopReactions();
        m_Rate = 1 / tuning().MainCamFOVMax;
    } else {
        // A kill flag left set would keep SetVisibleHP from working for the next animal.
        m_Target = nullptr;
        m_isKillShot = false;
    }
}

// --- reactions ---

void PanelInGameProfileObject::SetDamage(bool isCritical, const std::string& clue) {
    GameObjectUtility::SafeText(m_labelClue, clue);
    play(isCritical ? m_DamageCritical : m_DamageHit, true);
}

void PanelInGameProfileObject::SetDetect() {
    play(m_TargetNotice, false);
}

void PanelInGameProfileObject::SetKill() {
    stopReactions();
    // Must precede the flag below, as SetVisibleHP does nothing once it is set.
    SetVisibleHP(false);
    m_isKillShot = true;
    // The last move: overlayUpdate no longer follows the animal after a kill and, with no reaction
    // running, switches the mark off.
    moveToHead();
}

void PanelInGameProfileObject::play(const Ref<Animation>& reaction, bool isHP) {
    stopReactions();
    m_AnimaitonCoroutine.play(this, showReaction(reaction, isHP));
}

// The bar is visible just as long as the reaction plays. If there is no animation, it is hidden
// again without waiting a frame.
Routine PanelInGameProfileObject::showReaction(Ref<Animation> reaction, bool isHP) {
    SetVisibleHP(isHP);
    if (reaction) {
        SafeSetActive(reaction, true);
        while (reaction && reaction->isPlaying()) co_await nextFrame();
        SafeSetActive(reaction, false);
    }
    SetVisibleHP(false);
}

// A routine stopped halfway does not reach the line that hides its animation, so all of them are
// switched off here.
void PanelInGameProfileObject::stopReactions() {
    m_AnimaitonCoroutine.clear();
    for (const auto& reaction : {m_TargetNotice, m_DamageHit, m_DamageCritical, m_DamageMiss})
        SafeSetActive(reaction, false);
}

void PanelInGameProfileObject::SetVisibleHP(bool isVisible) {
    if (m_isKillShot) return;
    // A request to show the bar is refused at full health: a rate of 1 keeps it hidden, 0.7 shows
    // it.
    const bool isUnhurt = m_Target && m_Target->RateHP() >= 1;
    SafeSetActive(m_HP, isVisible && !isUnhurt);
}

// --- every frame ---

void PanelInGameProfileObject::overlayUpdate() {
    if (LobbyManager::Instance()->GameState() != LobbyManager::GameStateTypes::InGame) return;
    if (!m_Target) return SetActive(false);
    // scale() reads the target without a test and so depends on the check above. The new scale is
    // also needed by keepClueInPicture further down.
    object().setLocalScale(Vec3(scale()));
    constexpr float VisibleRest = 0.12f;  // part of the bar that stays visible while the animal lives
    // A living animal at a rate of 0.05 is shown with 0.12, so an empty bar is left to the dead.
    if (m_HP) m_HP->setValue(m_Target->IsDie() ? 0 : std::max(m_Target->RateHP(), VisibleRest));
    if (!m_isKillShot && !m_Target->IsDie() && m_Target->activeSelf())
        moveToHead();
    else if (!m_AnimaitonCoroutine.isRunning())
        SetActive(false);
}

// Larger when the camera zooms in and, while a killing shot is shown, when the camera is close to the animal.
float PanelInGameProfileObject::scale() const {
    const Camera* camera = CameraManager::Instance()->MainCamera();
    if (!camera) return 1;
    // With limits of 30 and 60 degrees m_Rate is 1/60: the scale is 1 at 30 degrees and 0.5 at 60.
    const float scale = 1 - (camera->fieldOfView - tuning().MainCamFOVMin) * m_Rate;
    const float distance = glm::distance(m_Target->object().position(), camera->object().position());
    constexpr float Far = 100, Grows = 0.5f, Largest = 1.2f;
    // For a last shot seen from 40 away, a scale of 0.6 grows by 0.6 * 0.5 to 0.9. From 0 away,
    // 0.9 would become 1.4 and is held at 1.2.
    if (!PlayerManager::Instance()->IsLastShot() || scale >= 1 || distance >= Far) return scale;
    return std::min(scale + (1 - distance / Far) * Grows, Largest);
}

void PanelInGameProfileObject::moveToHead() {
    if (!m_Target) return;
    Vec3 place, seen;
    UIUtility::Get3DPostoWorldPoint2(m_Target->HeadPos(), place, seen);
    const bool isBehind = seen.z < 0;  // behind the camera, where the projection is wrong
    // Parked far outside the picture instead of being switched off, which would lose the target;
    // the mark returns when the animal is in front again.
    object().setPosition(isBehind ? Vec3(100000, 0, 0) : place);
    keepClueInPicture();
}

// Shifts the hint sideways so that it stays on the screen as long as the animal does.
void PanelInGameProfileObject::keepClueInPicture() {
    if (!m_DamageCritical || !m_labelClue) return;
    constexpr float Rim = 20;  // of the ribbon around the text
    const float half = (m_labelClue->width / 2 + Rim) * object().localScale().x;
    const float x = object().localPosition().x, room = UIRoot::Width / 2 - half;
    // With room 540 and half 100, a mark at 600 shifts its hint by -60, back to the rim. At 700 it
    // would take -160, but only -100 is allowed, so the hint leaves the screen along with the
    // animal.
    const float aside = std::clamp(std::clamp(x, -room, room) - x, -half, half);
    SceneObject& hit = m_DamageCritical->object();
    // The hint is a child of the scaled mark, so the shift is divided by that scale to come out at
    // the intended length.
    hit.setLocalPosition({aside / object().localScale().x, hit.localPosition().y, 0});
}

}  // namespace archery
