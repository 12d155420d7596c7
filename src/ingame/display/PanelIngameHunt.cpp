/*
 * Adds to the radar display what solo hunt and duel need around a shot: stepping aside, marks for
 * animals out of sight, the warning with its clock, and the fading of the whole panel. The
 * overrides pass their call on to PanelIngameRadar and add their own part before or after it.
 * m_ShotStep steers the rest: a walk starts in None, the search for animals runs in Ready, and the
 * panel fades out in Shot and ArrowFly. Work that spans frames lives in routine slots, which OnIn
 * clears, since the last hunt may have left them busy.
 */
#include "ingame/display/PanelIngameHunt.h"

#include "core/AudioManager.h"
#include "core/GameObjectUtility.h"
#include "core/TimeHelper.h"
#include "hunt/EventManager.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/round/RoundManager.h"
#include "hunt/shots/PlayerManager.h"
#include "ingame/display/PanelInGameProfile.h"
#include "ui/controls/Motion.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

using GameObjectUtility::SafeSetActive;

void PanelIngameHunt::OnAwake() {
    PanelIngameRadar::OnAwake();
    // The lambda copies `arrow`, because the list that the loop runs over is gone by the time a
    // button is pressed.
    for (const auto& arrow : {m_btnArrowRight, m_btnArrowLeft})
        GameObjectUtility::SafeSetPressEvent(
            arrow, [this, arrow](bool isPressed) { OnPressFunction(arrow.get(), isPressed); });
}

void PanelIngameHunt::OnIn(bool isFirstCall) {
    PanelIngameRadar::OnIn(isFirstCall);
    // Calls the virtual HideWarning, so the version of a subclass runs as well.
    PlayerManager::Instance()->OnLastShot.add(whileOpen(), [this] { HideWarning(); });
    StopAnimalFindUpdateCoroutine();
    clearWarning();
    resetSideMove();
    SafeSetActive(m_objCameraRotClickArea, true);  // the last hunt may have ended with the bow drawn
    SetVisibleBesideAim(true);
}

void PanelIngameHunt::OnOut() {
    PanelIngameRadar::OnOut();
    // The sound belongs to the AudioManager and could otherwise be heard after the panel has
    // closed.
    AudioManager::Instance()->StopAudioClip(m_clipWarning, AudioType::Effect);
}

void PanelIngameHunt::OnUpdate() {
    PanelIngameRadar::OnUpdate();
    if (!IsInOrOutAnimationPlaying()) fade();
}

// Moves alpha a little per frame instead of starting an animation, so a change of mind halfway
// turns back from the current value. At 6 per second a full fade takes about 0.17 s; a frame of
// 0.05 s changes alpha by 0.3.
void PanelIngameHunt::fade() {
    constexpr float FadesPerSecond = 6;
    const auto* marks = PrefabManager::panel<PanelInGameProfile>();
    // When the game has ended without a kill, the display stays visible or comes back, even if the
    // step is still Shot or ArrowFly.
    const bool isLost = PlayerManager::Instance()->IsGameEndCheck() && !AnimalManager::Instance()->CheckAnimalDie();
    const bool isArrowSeen = !isLost && (m_ShotStep == ShotSteps::Shot || m_ShotStep == ShotSteps::ArrowFly);
    const bool isAway = isArrowSeen || (marks && marks->IsKillShown());
    const float change = FadesPerSecond * TimeHelper::CheckDeltaTime();
    float& alpha = MainPanel()->alpha;
    alpha = std::clamp(alpha + (isAway ? -change : change), 0.f, 1.f);
}

void PanelIngameHunt::AskToGiveUp(const std::string& question, std::function<void()> giveUp) {
    const std::string giveUpText = LocalizeUtility::Localize("Hunt_GiveUp");
    UIPopupPanelManager::Instance()->SetNoticePopup(
        LocalizeUtility::Localize(question), giveUpText, NoticeType::None, NoticeButtonType::CancelOk,
        {PlayerManager::Instance()->whileHunting(), std::move(giveUp)}, {}, giveUpText, UIPopupLevel::Top);
}

// --- steps aside ---

bool PanelIngameHunt::OnPressFunction(SceneObject* touched, bool isPressed) {
    const bool isRight = touched && touched == m_btnArrowRight, isLeft = touched && touched == m_btnArrowLeft;
    // Must come before the base class is asked, since a false from there would end the method and
    // leave m_isSideMove set.
    if (m_isSideMove && !isPressed && (isRight || isLeft)) {  // even with touches off, or the archer walks on
        stopWalking();
        return false;
    }
    if (!PanelIngameRadar::OnPressFunction(touched, isPressed)) return false;
    // True hands the touch on to a subclass. A walk starts only from step None, and a second arrow
    // pressed during a walk changes nothing.
    if (!isPressed || m_isSideMove || !(isRight || isLeft) || m_ShotStep != ShotSteps::None) return true;
    // The radar's turn would otherwise go on turning the archer while he walks.
    StopRaderAnimalCoroutine();
    m_isSideMove = true;
    m_PressMoveButtonCoroutine.play(this, stepAside(isRight ? 10 : -10));
    return false;
}

// Repeats the event in each frame until the flag falls or the slot is cleared. The sign gives the
// direction: 10 for the right arrow, -10 for the left.
Routine PanelIngameHunt::stepAside(float metres) {
    while (m_isSideMove) {
        EventManager::ExcuteEvent_MovePlayer({metres, 0});
        co_await nextFrame();
    }
}

// Ends the walk and sends a zero movement. resetSideMove alone just forgets the walk, which suits
// OnIn and a change of step, where no stop event is sent from here. Without a walk this does
// nothing, so it may be called twice.
void PanelIngameHunt::stopWalking() {
    if (!m_isSideMove) return;
    resetSideMove();
    EventManager::ExcuteEvent_MovePlayer(Vec2(0));
}

void PanelIngameHunt::resetSideMove() {
    m_isSideMove = false;
    m_PressMoveButtonCoroutine.clear();
}

// --- steps of the shot ---

void PanelIngameHunt::SetShotStep(ShotSteps step, bool isEvent) {
    // Compared before the base call, while m_ShotStep still holds the old step. A repeated step
    // leaves a walk alone.
    if (step != m_ShotStep) resetSideMove();
    PanelIngameRadar::SetShotStep(step, isEvent);
}

void PanelIngameHunt::SetShotStepNone(bool isEvent) {
    PanelIngameRadar::SetShotStepNone(isEvent);
    StopAnimalFindUpdateCoroutine();
    SetVisibleBesideAim(true);
}

void PanelIngameHunt::SetShotStepReady() {
    PanelIngameRadar::SetShotStepReady();
    SetVisibleBesideAim(false);
    m_AnimalFindUpdateCoroutine.play(this, showAnimals());
}

// The parts in m_listHiddenInAim stay hidden here; they return with step None.
void PanelIngameHunt::SetShotStepShot() {
    PanelIngameRadar::SetShotStepShot();
    StopAnimalFindUpdateCoroutine();
}

void PanelIngameHunt::SetVisibleBesideAim(bool isVisible) {
    for (const auto& part : m_listHiddenInAim) SafeSetActive(part, isVisible);
}

// --- animals beyond the edges ---

void PanelIngameHunt::StopAnimalFindUpdateCoroutine() {
    SafeSetActive(m_AnimalFindL, false);
    SafeSetActive(m_AnimalFindR, false);
    m_AnimalFindUpdateCoroutine.clear();
}

void PanelIngameHunt::findAnimals(std::vector<Vec3>& offScreen) {
    AnimalManager::Instance()->GetAnimalOutViewport(offScreen);
}

// Counts the animals on both sides ten times a second while the bow is drawn. When the loop ends
// by itself, the marks keep their last state until StopAnimalFindUpdateCoroutine hides them.
Routine PanelIngameHunt::showAnimals() {
    if (!PlayerManager::Instance()->m_MyCharacter) co_return;
    const auto show = [](const Ref<UIAnimalFind>& finder, size_t count) {
        if (count == 0)
            SafeSetActive(finder, false);
        else if (finder)
            finder->SetVisibleCount(static_cast<int>(count));
    };
    for (std::vector<Vec3> places; m_AnimalFindL && m_AnimalFindR && !PlayerManager::Instance()->IsGameEndCheck();) {
        findAnimals(places);
        // Whatever is not at or beyond the left edge counts as right, even an animal above or
        // below the screen. With x at -0.2, 0.5 and 1.3, the left mark shows 1 and the right one
        // 2.
        const auto left = static_cast<size_t>(std::ranges::count_if(places, [](Vec3 place) { return place.x <= 0; }));
        show(m_AnimalFindL, left);
        show(m_AnimalFindR, places.size() - left);
        co_await seconds(0.1f);
    }
}

// --- the warning ---

void PanelIngameHunt::clearWarning() {
    m_WarningAniCoroutine.clear();
    m_SecondTimeUpdateCoroutine.clear();
    // HideWarning switches this object off and showWarning does not switch it on, so the next
    // warning depends on this line.
    SafeSetActive(m_aniWarning, true);
    UIUtility::InitAnimation(m_aniWarning, -1);
    SafeSetActive(m_objWarning, false);
    SafeSetActive(m_sprSecondTimeOut, false);
}

// The two routines run side by side: the clock can already be visible while the warning still
// waits for the hit to be seen.
void PanelIngameHunt::TimeOutWarning() {
    m_WarningAniCoroutine.play(this, showWarning());
    m_SecondTimeUpdateCoroutine.play(this, showTimeOut());
}

// Waits first, so that the player sees the hit of the arrow that has alarmed the animals.
Routine PanelIngameHunt::showWarning() {
    constexpr float HitIsSeen = 1.3f;
    co_await realSeconds(HitIsSeen);
    SafeSetActive(m_objWarning, true);
    AudioManager::Instance()->PlayAudioClip(m_clipWarning, AudioType::Effect);
    if (!m_aniWarning || !m_aniWarning->clip) co_return;
    Routine shown = Utility::AnimationPlay(m_aniWarning, std::string(m_aniWarning->clip->clipName()));
    co_await std::move(shown);
}

// The end time is read anew in each frame, so the clock follows if it moves. With a duration of 20
// s and 5 s left, the sprite is filled to 0.25. A duration of 0 gives an empty clock and ends the
// loop at once instead of dividing by zero.
Routine PanelIngameHunt::showTimeOut() {
    const auto end = [] { return AnimalManager::Instance()->ExcapeEndTime(); };
    while (end() == 0) co_await nextFrame();  // 0: the animals do not flee yet
    SafeSetActive(m_sprSecondTimeOut, true);
    const float duration = RoundManager::Instance()->TimeOutDuration();
    while (m_sprSecondTimeOut) {
        const float rest = end() - TimeHelper::realtimeSinceStartup();
        m_sprSecondTimeOut->fillAmount = duration > 0 ? std::clamp(rest / duration, 0.0f, 1.0f) : 0;
        if (m_sprSecondTimeOut->fillAmount <= 0) break;
        co_await nextFrame();
    }
}

void PanelIngameHunt::HideWarning() {
    SafeSetActive(m_sprSecondTimeOut, false);
    SafeSetActive(m_aniWarning, false);
    AudioManager::Instance()->StopAudioClip(m_clipWarning, AudioType::Effect);
    // A warning still in its first wait would otherwise appear and sound after it was called off.
    m_WarningAniCoroutine.clear();
    m_SecondTimeUpdateCoroutine.clear();
}

}  // namespace archery
