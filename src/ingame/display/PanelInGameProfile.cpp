/*
 * Hands out marks to animals and plays the banner after a kill. While the panel is open, events
 * for spawning, noticing and damage lead to the matching Set method, which finds the mark through
 * its target. A hit that the animal survives goes to its mark together with a hint; a deadly one
 * ends the mark and starts the banner. Marks are switched off and reused instead of being
 * destroyed, and a mark that is off has no target.
 */
#include "ingame/display/PanelInGameProfile.h"

#include <algorithm>

#include "core/CommonDefine.h"
#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/shots/PlayerManager.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelInGameProfile);

using GameObjectUtility::SafeSetActive;

void PanelInGameProfile::awake() {
    // The template itself stays hidden; only copies of it made by freeObject are shown.
    SafeSetActive(m_objBase, false);
    SafeSetActive(m_aniShotResult, false);
}

void PanelInGameProfile::OnIn(bool) {
    m_AnimaitonCoroutine.clear();
    AnimalManager& animals = *AnimalManager::Instance();
    animals.OnSpawn.add(whileOpen(), [this](Animal* animal) { SetAnimal(animal); });
    animals.OnNotice.add(whileOpen(), [this](Animal* animal) { SetDetect(animal); });
    PlayerManager::Instance()->OnDamage.add(whileOpen(), [this](Animal* animal, int32_t hitType, bool isCritical) {
        SetDamage(animal, hitType, isCritical);
    });
    // Catches up on animals that spawned before the panel listened. An animal that already has a
    // mark is skipped in SetAnimal, so none gets two.
    for (const auto& animal : animals.ListAnimals()) SetAnimal(animal.get());
}

void PanelInGameProfile::OnOut() {
    m_AnimaitonCoroutine.clear();
    SafeSetActive(m_aniShotResult, false);
    // Switching a mark off also drops its target, so after the next opening find() does not meet
    // marks of the last hunt.
    clearObjects();
}

// --- marks ---

PanelInGameProfileObject* PanelInGameProfile::find(const Animal* animal) const {
    // The test of animal matters: marks that are off have a null target and would otherwise match
    // a null argument.
    for (const auto& object : m_listObjects)
        if (animal && object && object->Target() == animal) return object.get();
    return nullptr;
}

PanelInGameProfileObject* PanelInGameProfile::freeObject() {
    // Entries whose object no longer exists are removed first, because the search below
    // dereferences each one.
    std::erase(m_listObjects, nullptr);
    const auto free = std::find_if(m_listObjects.rbegin(), m_listObjects.rend(),
                                   [](const auto& object) { return !object->activeSelf(); });
    if (free != m_listObjects.rend()) return free->get();
    auto* made = UIUtility::CreateObject<PanelInGameProfileObject>(m_objBase.get(), m_Parent.get());
    // A failed creation is not listed; the caller gets null and the animal stays without a mark.
    if (made) m_listObjects.push_back(made);
    return made;
}

void PanelInGameProfile::clearObjects() {
    std::erase(m_listObjects, nullptr);
    for (const auto& object : m_listObjects) object->SetActive(false);
}

void PanelInGameProfile::SetAnimal(Animal* animal) {
    if (!animal || find(animal)) return;
    PanelInGameProfileObject* object = freeObject();
    if (!object) return;
    object->SetActive(true);
    object->SetTarget(animal);
}

void PanelInGameProfile::SetDetect(Animal* animal) {
    if (auto* object = find(animal)) object->SetDetect();
}

void PanelInGameProfile::SetVisibleHP(bool isVisible) {
    for (const auto& object : m_listObjects)
        if (object && object->Target()) object->SetVisibleHP(isVisible);
}

void PanelInGameProfile::SetVisibleHPAimTarget(Animal* animal, bool isVisible) {
    if (auto* object = find(animal)) object->SetVisibleHP(isVisible);
}

// The hint after a hit that did not kill: what would have killed the animal.
static std::string clueFor(const Animal& animal, int32_t hitType) {
    // Distance outranks the part that was hit. With a range of 40, a heart hit from 55 away gives
    // the "far" hint, the same hit from 30 the "again" hint, and a hit elsewhere from 30 the
    // "heart" hint. Without an archer nothing counts as far.
    const ArcherPlayer* archer = PlayerManager::Instance()->m_MyCharacter.get();
    const bool isFar =
        archer && glm::distance(archer->object().position(), animal.object().position()) > archer->GetRange();
    const bool isHeart = CommonDefine::CheckHit(hitType, CommonDefine::HitTypes::Heart);
    return LocalizeUtility::Localize(isFar ? "Hunt_ClueFar" : isHeart ? "Hunt_ClueAgain" : "Hunt_ClueHeart");
}

void PanelInGameProfile::SetDamage(Animal* animal, int32_t hitType, bool isCritical) {
    PanelInGameProfileObject* object = find(animal);
    if (!object) return;
    if (!animal->IsDie()) return object->SetDamage(isCritical, clueFor(*animal, hitType));
    object->SetKill();
    showKill(hitType, isCritical);
}

// --- the banner ---

void PanelInGameProfile::showKill(int32_t hitType, bool isCritical) {
    using enum CommonDefine::HitTypes;
    // The hit is reduced to a single part, so at most one of the four part objects is on, and none
    // for a part not listed here.
    const auto part = CommonDefine::GetKillHitType(hitType);
    SafeSetActive(m_HeartShot, part == Heart);
    SafeSetActive(m_LungShot, part == Lung);
    SafeSetActive(m_HeadShot, part == Brain || part == Head);
    SafeSetActive(m_BodyShot, part == Leg || part == Chest);
    SafeSetActive(m_Critical, isCritical);
    // Switched off before the routine switches it on again, so that a second kill during a running
    // banner shows it from the start.
    SafeSetActive(m_aniShotResult, false);
    m_AnimaitonCoroutine.play(this, playShotResult());
}

Routine PanelInGameProfile::playShotResult() {
    // Nothing here calls play(): the animation is expected to start when its object is switched
    // on.
    if (!m_aniShotResult) co_return;
    SafeSetActive(m_aniShotResult, true);
    while (m_aniShotResult && m_aniShotResult->isPlaying()) co_await nextFrame();
    // IsKillShown reads this active state, so this line also ends what it reports.
    SafeSetActive(m_aniShotResult, false);
}

}  // namespace archery
