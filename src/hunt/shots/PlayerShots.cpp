/*
 * Carries a shot from the released string to its result. SetShotInfo makes the arrow, aims it,
 * computes the path and, if that ends at an animal, decides the damage; SetArrowMove then starts
 * one of two flights. A known hit is replayed along the path while the animals stand still,
 * otherwise the arrow checks for hits as it flies. Both flights normally end in
 * SetArrowMoveFinish, which applies the damage. They hold the Shot through a ShotPointer, so it
 * outlives ClearArrowInfo, and isCurrent guards what belongs to the present shot alone.
 */
#include "hunt/shots/PlayerShots.h"

#include "assets/ResourceManager.h"
#include "core/AudioManager.h"
#include "core/EffectManager.h"
#include "core/SettingManager.h"
#include "core/TimeHelper.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/object/Layers.h"
#include "hunt/EventManager.h"
#include "hunt/TempInfoManager.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/camera/CameraManager.h"
#include "net/game/C2GSProtocolData.h"
#include "player/account/AccountManager.h"

namespace archery {

using CamType = PlayerShots::ShotCamMovingType;
using SoundTypes = CommonDefine::SoundTypes;

static constexpr float ShownFlightSpeed = 2.5f;  // arrows are shown flying this much faster than computed

static void playSound(SoundTypes type) {
    AudioManager::Instance()->PlaySound(type, false, 1);
}

// --- the sight ---

// The sight is wider than an arrow. So the arrow's direction is turned a little towards what the sight touches.
PlayerShots::Aim PlayerShots::TakeAim() const {
    Aim aim{nullptr, Vec3(0), Vec3(0, 0, 1)};
    const Camera* camera = CameraManager::Instance()->MainCamera();
    if (!camera) return aim;
    aim.way = camera->object().forward();
    Animal* seen = AnimalManager::Instance()->CheckAnimalAim(aim.point, IsXRayItemUse());
    const auto way = seen ? ArrowPath::WayTo(*seen, aim.point, camera->object().position(), aim.way) : std::nullopt;
    // If something blocks the way to the animal, the aim keeps the camera's direction and names no
    // animal.
    return way ? Aim{seen, aim.point, *way} : aim;
}

// --- the string is released ---

ArrowObject* PlayerShots::makeArrow() {
    constexpr const char* DefaultArrow = "BowShort_arrow";
    if (!m_MyCharacter) return nullptr;
    SceneObject* made = ResourceManager::GetArrowInstantiate(m_MyCharacter->ArrowAssetID());
    // An arrow that cannot be made is replaced by the default one, so the shot fails only if that
    // is missing too.
    if (!made) made = ResourceManager::GetArrowInstantiate(DefaultArrow);
    if (!made) return nullptr;
    // GetHitInfo skips this layer, so the arrow's own parts do not stop it.
    made->eachInTree([](SceneObject& part) { part.setLayer(layerNumber(CommonDefine::Layer_MoveArrow)); });
    auto* arrow = made->getComponent<ArrowObject>();
    if (!arrow) made->destroy();
    return arrow;
}

void PlayerShots::placeAtBow(ArrowObject& arrow) const {
    const Transform* held = m_MyCharacter->GetTransformArrow();
    if (!held) held = &m_MyCharacter->object();
    arrow.SetPos(held->position());
    arrow.object().setRotation(held->rotation());
}

int32_t PlayerShots::rollDamage(const Shot& shot) const {
    if (!m_MyCharacter) return 0;
    return m_MyCharacter->GetDamage(shot.hit.result, glm::distance(shot.archer, shot.hit.point), shot.isPerfect);
}

void PlayerShots::decideHit(Shot& shot) const {
    shot.damage = rollDamage(shot);
    shot.isLastShot = AnimalManager::Instance()->CheckHitLastDie(shot.hit.collider.get(), shot.damage);
}

// In the tutorial and in the last seconds the camera always follows the arrow.
CamType PlayerShots::SetShotCamMovingType() const {
    if (AccountManager::Instance().ValidCheckTutorial(ETutorialStep::Championship, false) ||
        PlayerRemainTime() <= tuning().FollowHitLastTimeCheck)
        return CamType::ChaseAndSlowHitCam;
    // With HitZoomCamRate 0.3 and HitCamRate 0.5, 30% of these shots get HitCam, 35% None and 35%
    // ChaseAndSlowHitCam, as the second draw only splits the remaining 70%.
    if (randomRange(0.0f, 1.0f) < tuning().HitZoomCamRate) return CamType::HitCam;
    return randomRange(0.0f, 1.0f) < tuning().HitCamRate ? CamType::None : CamType::ChaseAndSlowHitCam;
}

// Cancels a shot that cannot go on, once all handlers of the present step have been called.
static Routine cancelShot() {
    co_await nextFrame();
    EventManager::ExcuteEvent_ShotStep(CommonDefine::ShotSteps::None, true);
}

void PlayerShots::SetShotInfo() {
    ClearArrowInfo();
    const Camera* camera = CameraManager::Instance()->MainCamera();
    // makeArrow gives null without an archer, so m_MyCharacter is set beyond the check below.
    ArrowObject* arrow = camera ? makeArrow() : nullptr;
    if (!arrow) {
        log::error("no arrow or no camera for the shot");
        return m_ArrowMoveCoroutine.play(this, cancelShot());
    }
    // Kept for ClearArrow: ClearArrowInfo forgets the shot but leaves its arrow in the scene.
    m_listArrows.push_back(arrow);
    m_isShot = true;
    m_shot = std::make_shared<Shot>();
    m_shot->arrow = arrow;
    m_shot->isPerfect = IsAimBonus;
    // Stored at the release, so that distance and detection are judged from here even if the
    // archer moves during the flight.
    m_shot->archer = m_MyCharacter->object().position();
    arrow->ShowEffect(IsAimBonus);

    // The arrow takes the bow's rotation, which Calculate reads, but then the camera's position,
    // so that the path starts at the eye. SetArrowMove puts it back at the bow.
    placeAtBow(*arrow);
    arrow->SetPos(camera->object().position());
    m_shot->path = ArrowPath::Calculate(*arrow, camera->object().position(), TakeAim().way, m_shot->hit);
    if (m_shot->hit.isAnimal()) decideHit(*m_shot);
    m_isLastShot = m_shot->isLastShot;
    m_shot->cam = SetShotCamMovingType();
    showRelease(*m_shot);
    m_MyCharacter->PlayAnimationShot();
    startRoutine(releaseAfterTimeout(m_shot));
}

// Normally an event in the archer's animation releases the arrow. This does it if the event is missing or the animation
// is interrupted.
Routine PlayerShots::releaseAfterTimeout(ShotPointer shot) {
    constexpr float LongestClip = 4;
    // Real time, since showRelease may slow the game. By the end of the wait another shot may be
    // running or this arrow may already fly, hence the checks.
    co_await realSeconds(LongestClip);
    if (isCurrent(shot) && !m_isArrowFly) EventManager::ExcuteEvent_ShotStep(CommonDefine::ShotSteps::ArrowFly, true);
}

// If the arrow will hit an animal, all animals stand still until then.
void PlayerShots::showRelease(const Shot& shot) {
    const bool isChased = shot.isLastShot && shot.cam == CamType::ChaseAndSlowHitCam;
    CameraManager::Instance()->StartCameraShotView(isChased);
    TimeHelper::SlowTime(isChased ? 1 : tuning().NormalShotTimeScale, 0, 1);
    // The path was computed against the present places of the animals, so a target that moved
    // would no longer be where it ends.
    AnimalManager::Instance()->SetSlowAnimals(shot.hit.isAnimal() ? 0 : tuning().NormalShotAnimalSlowSpeed);
    // replay() plays the flight sounds of such a shot itself, so FlyArrow is left out here.
    if (shot.isLastShot && shot.cam != CamType::None) {
        playSound(SoundTypes::BowLastShoot);
    } else {
        playSound(SoundTypes::BowShot);
        playSound(SoundTypes::FlyArrow);
    }
    if (shot.isLastShot) OnLastShot();
}

// --- the arrow leaves the bow ---

static Routine ArrowMoveUpdateCoroutine() {
    // Does nothing but occupy m_ArrowMoveCoroutine for the reload time, while the flight runs
    // apart from it and may outlast it.
    co_await seconds(tuning().ReloadAfterShotTime);
}

void PlayerShots::SetArrowMove() {
    // A running flight or a pending cancelShot takes precedence over a second release.
    if (m_ArrowMoveCoroutine.isRunning()) return;
    if (!m_shot) return m_ArrowMoveCoroutine.play(this, cancelShot());
    m_isArrowFly = true;
    ArrowObject* arrow = m_shot->arrow.get();
    if (!arrow) return;  // it has been destroyed, which ends the shot
    if (m_MyCharacter) {
        placeAtBow(*arrow);
        arrow->SetActive(true);
    }
    m_shot->start = arrow->object().position();
    m_shot->end = m_shot->path.points.back();
    if (m_shot->hit.isAnimal()) return m_ArrowMoveCoroutine.play(this, ShotHitAnimalArrowMoveCoroutine(m_shot));
    // Started outside the slot, so that clearing the slot for the next shot does not stop this
    // arrow.
    startRoutine(ShotRealTimeArrowMoveCoroutine(m_shot));
    m_ArrowMoveCoroutine.play(this, ArrowMoveUpdateCoroutine());
}

// Moves the arrow to its position at this time of the flight, facing its direction.
static void place(const PlayerShots::Shot& shot, float time) {
    const Vec3 point = shot.path.at(time), way = shot.path.next(time) - point;
    // At the end of the path next() and at() give the same point. A zero way has no direction, so
    // the arrow keeps its rotation.
    if (way != Vec3(0)) shot.arrow->object().setRotation(lookRotation(way));
    shot.arrow->SetPos(point);
}

// --- the arrow hits ---

static Vec3 flightDirection(const PlayerShots::Shot& shot) {
    // Normalizing a zero vector would give NaN.
    return shot.end == shot.start ? Vec3(0) : glm::normalize(shot.end - shot.start);
}

static void PlayHitEffect(const PlayerShots::Shot& shot) {
    const TempInfoManager& tuning = *TempInfoManager::Instance();
    AudioManager::Instance()->PlayAnimalHitSound(
        shot.start, shot.end, shot.isLastShot,
        {tuning.HitSoundDistanceMin, tuning.HitSoundDistanceMax, tuning.HitSoundLongSoundMax});
    Transform* const parent = shot.hit.parent();
    if (!parent) return;
    using Effects = EffectManager::EffectTypes;
    EffectManager& effects = *EffectManager::Instance();
    // The effects hang on the part that was hit, so they need its local coordinates. The decal
    // also gets the inverse scale: a part scaled by 2 gives 0.5, which cancels to 1, and a scale
    // of 0 gives 0 instead of a division by it.
    const Vec3 place = parent->inverseTransformPoint(shot.hit.point), size = parent->lossyScale();
    const auto inverse = [](float scale) { return scale == 0 ? 0 : 1 / scale; };
    if (auto* decal = effects.ShowEffect(Effects::DecalHitBlood, parent, place,
                                         {inverse(size.x), inverse(size.y), inverse(size.z)}, Vec3(0)))
        decal->object().setRotation(lookRotation(flightDirection(shot)));
    const bool isRed = SettingManager::Instance()->IsBloodEffect();
    effects.ShowEffect(isRed ? Effects::AnimalHitRed : Effects::AnimalHit, parent, place, Vec3(1), Vec3(0));
}

// The arrow stays in what it has hit. If it has hit nothing, it vanishes.
static void stick(const PlayerShots::Shot& shot) {
    if (!shot.arrow) return;
    shot.arrow->SetParent(shot.hit.parent());
    if (!shot.hit.parent()) shot.arrow->SetActive(false);
}

static void strike(const PlayerShots::Shot& shot) {
    shot.arrow->SetPos(shot.end + shot.arrow->object().forward() * tuning().ArrowMoveInLength);
    stick(shot);
    PlayHitEffect(shot);
}

// Like strike(), but the arrow visibly sinks in, in real time.
static Routine MoveArrowInnerCoroutine(const PlayerShots::Shot& shot) {
    PlayHitEffect(shot);
    const Vec3 way = shot.arrow->object().forward() * tuning().ArrowMoveInLength;
    const float duration = tuning().ArrowMoveInPlayTime;
    for (float time = 0; time < duration && shot.arrow; time += gameClock().unscaledDeltaTime) {
        shot.arrow->SetPos(shot.end + way * ease(tuning().ArrowMoveEaseType, time / duration));
        co_await nextFrame();
    }
    // The loop ends before it shows the final position, and with a duration of 0 it shows none.
    if (shot.arrow) shot.arrow->SetPos(shot.end + way);
    stick(shot);
}

static Routine showKill(const PlayerShots::Shot& shot) {
    constexpr float FakeShowTime = 3;
    CameraManager& camera = *CameraManager::Instance();
    if (shot.cam == CamType::ChaseAndSlowHitCam) {
        co_await MoveArrowInnerCoroutine(shot);
        camera.StartCameraArrowFinish(shot.end);
    } else {
        strike(shot);
        if (shot.cam == CamType::HitCam)
            camera.StartRealTimeLastShot(shot.end, &shot.hit.animal->object());
        else
            camera.StartFakeLastShot(FakeShowTime);
        co_await nextFrame();
    }
}

// After a kill the other animals flee at once.
static bool scatterAfterKill() {
    // Has to run after SetArrowMoveFinish, which applies the damage that CheckAnimalDie looks for.
    // The result tells the caller whether to skip the reload wait.
    AnimalManager& animals = *AnimalManager::Instance();
    if (!animals.CheckAnimalDie()) return false;
    animals.GameEndExcape(false);
    animals.ClearAimAnimals(true);
    return true;
}

// --- a flight that will hit an animal ---

static Routine replay(const PlayerShots::Shot& shot) {
    constexpr float ZoomShare = 0.3f, ShortestZoom = 0.1f, ZoomTimeScale = 0.2f;
    CameraManager& camera = *CameraManager::Instance();
    const bool isChaseCam = shot.cam == CamType::ChaseAndSlowHitCam, isChased = isChaseCam && shot.isLastShot;
    if (isChaseCam)
        camera.StartCameraArrowFlyView(&shot.arrow->object(), &shot.hit.animal->object(), shot.isLastShot, true);
    bool isFirstFlightSound = shot.isLastShot && shot.cam != CamType::None;
    if (isFirstFlightSound) {
        AudioManager::Instance()->StopPlaySound(SoundTypes::BowLastArrow);
        playSound(SoundTypes::BowLastArrow);
    }
    place(shot, 0);
    shot.arrow->ShowTrailEffect();

    // One interval longer than the path, so the arrow rests briefly at its end: at() returns the
    // last point for later times.
    const float pointTime = shot.path.pointTime, total = shot.path.duration() + pointTime;
    // A total of 1 s starts the zoom at 0.7 s, one of 0.2 s at 0.1 s, as the zoom takes at least
    // 0.1 s. For a total below that the start is negative, and the zoom begins at once.
    const float zoomStart = total - std::max(ShortestZoom, ZoomShare * total);
    bool isZooming = false;
    for (float time = shot.isLastShot ? pointTime / 2 : 0; time < total && shot.arrow;
         time += TimeHelper::updateDeltaTime() * (isChased ? 1 : ShownFlightSpeed)) {
        if (isFirstFlightSound && time / total > tuning().ArrowFlySlow_End) {
            isFirstFlightSound = false;
            AudioManager::Instance()->FadeOutSound(SoundTypes::BowLastArrow);
            playSound(SoundTypes::BowLastFly);
        }
        place(shot, time);
        if (isChased && time < zoomStart) {
            camera.UpdateArrowFly();
        } else if (isChased && !std::exchange(isZooming, true)) {
            TimeHelper::SlowTime(ZoomTimeScale, 0, 1);
            camera.StartCameraHitInterpolationView(total - time, shot.end);
        }
        co_await nextFrame();
    }
}

// Takes the pointer by value: the coroutine keeps the shot alive for replay() and showKill(),
// which hold just references to it.
Routine PlayerShots::ShotHitAnimalArrowMoveCoroutine(ShotPointer shot) {
    // The damage is already known. But the opponent's game draws another shared random number here, so this one must,
    // too.
    rollDamage(*shot);
    if (shot->hit.animal) co_await replay(*shot);
    // Either may have vanished during the replay; an arrow that is left then sticks or is hidden,
    // without a hit effect.
    if (!shot->arrow || !shot->hit.animal) {
        stick(*shot);
    } else if (shot->isLastShot) {
        co_await showKill(*shot);
    } else {
        strike(*shot);
        CameraManager::Instance()->SeeHit();
        co_await seconds(tuning().HitPauseTime);
    }
    SetArrowMoveFinish(shot);
    // After an ordinary hit the two waits add up to ReloadAfterShotTime: with 2 s and a pause of
    // 0.5 s, 1.5 s remain.
    if (!scatterAfterKill()) co_await seconds(tuning().ReloadAfterShotTime - tuning().HitPauseTime);
}

// --- a flight that may still meet something ---

// Checks everything up to the next point of the path, so that nothing is skipped in long frames.
static Routine fly(PlayerShots::Shot& shot) {
    // The casts start at the arrow's position, so they are lengthened by this offset, and the
    // arrow stops that much before the hit: with 0.5, a hit 20 ahead ends the flight at 19.5.
    const float offset = shot.arrow->FrontOffset();
    place(shot, 0);
    shot.arrow->ShowTrailEffect();
    for (float time = 0; shot.arrow; time += TimeHelper::updateDeltaTime() * ShownFlightSpeed) {
        // With points 0.02 s apart, the check at 0.05 s reaches points[3], though the arrow is
        // then placed only halfway between points[2] and points[3].
        const Vec3 from = shot.arrow->object().position(), way = shot.path.next(time) - from;
        if (const auto hit = ArrowPath::Strike(from, way, glm::length(way) + offset)) {
            shot.hit = *hit;
            shot.end = hit->point - glm::normalize(way) * offset;
            shot.arrow->SetPos(shot.end);
            co_return;
        }
        place(shot, time);
        if (time >= shot.path.duration()) co_return;
        co_await nextFrame();
    }
}

Routine PlayerShots::ShotRealTimeArrowMoveCoroutine(ShotPointer shot) {
    constexpr float NeedShotDistance = 15;  // the camera does not show closer kills specially
    co_await fly(*shot);
    if (!shot->arrow) co_return;
    if (shot->hit.isAnimal()) {
        decideHit(*shot);
        strike(*shot);
        // A newer shot may own the camera and the animals' speed by now; this arrow then only has
        // its own effects and damage.
        if (isCurrent(shot)) {
            m_isLastShot = shot->isLastShot;
            AnimalManager::Instance()->SetSlowAnimals(0);
            if (shot->isLastShot && glm::distance(shot->start, shot->end) >= NeedShotDistance)
                CameraManager::Instance()->StartRealTimeLastShot(shot->end, &shot->hit.animal->object());
        }
        co_await seconds(tuning().HitPauseTime);
    } else {
        stick(*shot);
    }
    SetArrowMoveFinish(shot);
    if (shot->hit.isAnimal()) scatterAfterKill();
}

// --- the result of the shot ---

void PlayerShots::SetArrowMoveFinish(const ShotPointer& shot) {
    AnimalManager& animals = *AnimalManager::Instance();
    if (isCurrent(shot)) {
        // With the slow-motion booster, an ordinary shot leaves the time scale alone; the None
        // step restores it.
        if (shot->isLastShot || !IsSlowItemUse()) TimeHelper::NormalTime();
        animals.SetSlowAnimals(1);
    }
    if (!shot->arrow) return;
    const ArrowHit& hit = shot->hit;
    if (!hit.isAnimal()) {
        // Only an obstacle, with result -1, makes a sound, but CheckDetect is called for a plain
        // miss as well.
        if (hit.result < 0) AudioManager::Instance()->PlaySound3D(SoundTypes::ComHit, shot->end, 1, 250, 1, 1, false);
        return animals.CheckDetect(shot->start, shot->end, shot->archer);
    }
    if (!hit.animal || hit.animal->IsDie()) return;
    // Read before OnHit, after which the animal may be gone; OnDamage is therefore guarded by
    // another check.
    const int16_t spawnID = hit.animal->SpawnID();
    const float distance = glm::distance(shot->archer, hit.animal->object().position());
    if (animals.OnHit(hit.animal.get(), hit.result, shot->isPerfect, shot->damage, shot->end, flightDirection(*shot)))
        EndRound({spawnID, CommonDefine::GetKillHitServerType(hit.result), shot->damage, distance});
    if (hit.animal) OnDamage(hit.animal.get(), hit.result, shot->isPerfect);
}

// --- clearing ---

void PlayerShots::ClearArrowInfo() {
    // A flight outside the slot goes on with its own pointer to the shot.
    m_shot = nullptr;
    m_isShot = m_isArrowFly = m_isLastShot = false;
    m_ArrowMoveCoroutine.clear();
}

void PlayerShots::ClearArrow() {
    ClearArrowInfo();
    for (const auto& arrow : std::exchange(m_listArrows, {}))
        if (arrow) arrow->object().destroy();
}

}  // namespace archery
