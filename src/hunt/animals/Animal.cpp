/*
 * Runs one animal from its spawn to its death as a state machine. SetSpawnData applies the table
 * row and the spawn info and sets it wandering; from then on PlayAnimation changes the state
 * together with speed, avoidance and animator trigger. In every frame lateUpdate moves a living
 * animal along m_Walk or m_Flight, as its state demands. Alarms and hits interrupt this, and the
 * end of their animations leads to SpawnMovePath and the flight. Damage that uses up the HP starts
 * the death coroutine instead.
 */
#include "hunt/animals/Animal.h"

#include "core/AudioManager.h"
#include "core/EffectManager.h"
#include "core/TimeHelper.h"
#include "core/TransformUtility.h"
#include "data/tables/AnimalTables.h"
#include "data/views/DataManager.h"
#include "engine/base/Random.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/Layers.h"
#include "engine/physics/Physics.h"
#include "hunt/TempInfoManager.h"
#include "hunt/animals/AnimalIdleSMB.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/ground/HuntingGround.h"

namespace archery {

REGISTER_COMPONENT(Animal)
    .operation("ShowEffectForelegLeft", &Animal::ShowEffectForelegLeft)
    .operation("ShowEffectForelegRight", &Animal::ShowEffectForelegRight)
    .operation("ShowEffectHindlegLeft", &Animal::ShowEffectHindlegLeft)
    .operation("ShowEffectHindlegRight", &Animal::ShowEffectHindlegRight);

// The tables store fractions as whole numbers: a speed of 45000 becomes 4.5, a share of 3000
// becomes 0.3.
static constexpr float TableScale = 10000;

// --- who it is ---

void Animal::SetSpawnData(const CRefAnimal* refAnimal, Vec3 pos, const CSpawnedAnimalInfo* info) {
    if (!refAnimal || !info) return;
    object().setPosition(pos);
    // Must come before InitData, which uses m_RefAnimal to choose between table speeds and
    // fallback speeds.
    SetRefData(refAnimal);
    InitData(false);
    object().setRotation(fromEuler({0, randomRange(0.0f, 360.0f), 0}));
    m_SpawnID = info->SpawnID;
    m_SlowSpeed = 1;
    // At least 1, so that an animal whose info says 0 HP still starts with some life.
    SetHPInfo(static_cast<float>(std::max(info->HP, 1)));
    SetWeight(static_cast<float>(info->Weight), info->WeightRank);
    SetFur(info->FurRank);
    m_Walk.m_OriPos = object().position();
    // Comes last because PlayAnimation works out the speed from m_SlowSpeed and the share of HP,
    // which must be those of this spawn.
    OnIdleWalk();
}

void Animal::SetLobbyAnimal(int32_t id) {
    SetRefData(DataManager::Instance().GetAnimalRef(id));
    InitData(true);
}

void Animal::SetRefData(const CRefAnimal* refAnimal) {
    m_RefAnimal = refAnimal;
    if (!refAnimal) return;
    m_CurrIdleWalkSpeed = static_cast<float>(refAnimal->IdleMoveSpeed) / TableScale;
    m_CurrExcapeRunSpeed = static_cast<float>(refAnimal->RunMoveSpeed) / TableScale;
    m_InjuredRunSpeed = static_cast<float>(refAnimal->RunInjuredMoveSpeed) / TableScale;
    m_InjuredRate = static_cast<float>(refAnimal->HPInjuredPercentage) / TableScale;
    m_CurrLobbyScale = static_cast<float>(refAnimal->CollectionMagnificationRatio) / TableScale;
}

void Animal::InitData(bool isAnimalBook) {
    m_isIdleMoveStop = m_DeadDirectEnd = m_isMove = false;
    m_isAnimalBook = isAnimalBook;
    m_AnimalState = AnimalState::Idle;
    m_Animator = object().getComponent<Animator>();
    m_IdleSMB = m_Animator ? m_Animator->GetBehaviour<AnimalIdleSMB>() : nullptr;
    if (m_IdleSMB) m_IdleSMB->m_Target = this;
    m_Head = TransformUtility::FindChildByTag(&object(), CommonDefine::tag_Head);
    m_Body.Init(object(), m_baseAnimal.get(), isAnimalBook);
    m_Steering.Init(m_baseAnimal ? m_baseAnimal->m_NavMeshAgent.get() : nullptr, !isAnimalBook);
    // Slot i belongs to the leg whose flag is 1 << i, so flag 4 is kept in slot 2. ShowStepEffect
    // turns the flag back into the slot.
    for (size_t i = 0; i < m_dicRunStep.size(); ++i)
        m_dicRunStep[i] = TransformUtility::FindChildByName(&object(), enumName(static_cast<AnimalRunStep>(1 << i)), 1);
    if (!m_RefAnimal) {
        m_CurrIdleWalkSpeed = m_baseAnimal ? m_baseAnimal->m_IdleWalkSpeed : 0.9375f;
        m_CurrExcapeRunSpeed = m_baseAnimal ? m_baseAnimal->m_ExcapeRunSpeed : 4.5f;
    }
    SetNavMeshSpeed();
    // Multiplies the model's own scale: at a ratio of 1.5 a model of scale 2 is shown at 3.
    if (isAnimalBook) object().setLocalScale(object().localScale() * (m_RefAnimal ? m_CurrLobbyScale : 1));
}

std::string Animal::AnimalName() const {
    return m_RefAnimal ? std::string(m_RefAnimal->Name) : std::string();
}
EAnimalRarity Animal::AnimalRarity() const {
    return m_RefAnimal ? static_cast<EAnimalRarity>(m_RefAnimal->Rarity) : EAnimalRarity::Common;
}
int32_t Animal::AnimalID() const {
    return m_RefAnimal ? m_RefAnimal->AnimalID : 0;
}

void Animal::SetHPInfo(float baseHP) {
    m_HP = m_MaxHP = baseHP;
    m_DeadDirectEnd = false;
}
void Animal::SetWeight(float weight, uint8_t rank) {
    m_Weight = weight;
    m_WeightRank = rank;
}

bool Animal::IsExcape() const {
    return m_AnimalState == AnimalState::ExcapeRun || m_AnimalState == AnimalState::ExcapeWalk ||
           m_AnimalState == AnimalState::ExcapeHurtWalk;
}

Transform* Animal::TransformHead() const {
    return m_Head ? m_Head.get() : &object();
}

// --- states ---

void Animal::PlayAnimation(AnimalState state) {
    const AnimalState previous = std::exchange(m_AnimalState, state);
    m_isMove = state == AnimalState::IdleWalk || state == AnimalState::ExcapeRun;
    // Has to follow the change of state above, since the speed depends on whether the new state
    // counts as running or idle.
    SetNavMeshSpeed();
    m_Steering.SetAvoidancePriority(m_isMove ? 0 : -10);  // moving animals give way to standing ones
    // Drops a flight that is still waiting for its delay, so that it cannot start in the middle of
    // the alarm or hit animation.
    if (state == AnimalState::Hit || state == AnimalState::Detected) ClearCoroutine();
    // Without this the agent would keep its old path and could walk on once it has speed again.
    if (state == AnimalState::Idle && m_Steering.agent()) m_Steering.agent()->resetPath();
    // CheckDetect refuses while this flag is set; playing the alarm makes the animal able to
    // notice something again later.
    if (state == AnimalState::Detected) m_isDected = false;
    if (!m_Animator) return;
    switch (state) {
        case AnimalState::Idle:
            // A trigger that was set but not yet used would pull the animator out of the idle
            // state right away.
            AniResetTrigger();
            m_Animator->CrossFade("Idle" + std::to_string(randomRange(1, (m_IdleSMB ? m_IdleSMB->m_IdleCount : 1) + 1)),
                                  0.2f);
            break;
        case AnimalState::IdleWalk:
            // A new walk that follows directly on another keeps the running animation; a second
            // trigger could stay pending and fire later.
            if (previous != AnimalState::IdleWalk) m_Animator->SetTrigger("Walk");
            break;
        case AnimalState::Hit:
            m_Animator->SetTrigger("Hit");
            break;
        case AnimalState::Detected:
            m_Animator->SetTrigger("Detect");
            break;
        case AnimalState::ExcapeRun:
            m_Animator->SetTrigger("Run");
            break;
        default:
            break;
    }
}

void Animal::AniResetTrigger() {
    for (const char* trigger : {"Hit", "Detect", "Death", "Death2", "Walk", "Run", "HurtWalk"})
        m_Animator->ResetTrigger(trigger);
}

void Animal::SetNavMeshSpeed() {
    // At a rate of 0.3, an animal with 0.25 of its HP runs at the injured speed, one with exactly
    // 0.3 does not. An injured speed of 0 in the table switches this off.
    const bool isInjured = m_InjuredRunSpeed > 0 && RateHP() < m_InjuredRate;
    const float runSpeed = isInjured ? m_InjuredRunSpeed : m_CurrExcapeRunSpeed;
    // A state that is neither running nor idle gets speed 0, so the animal stands still during it.
    m_Steering.SetSpeed(IsRun() ? runSpeed * m_SlowSpeed : IsIdleState() ? m_CurrIdleWalkSpeed * m_SlowSpeed : 0);
}

void Animal::ClearCoroutine() {
    m_DeathUpdateCorutine.clear();
    m_DelayMoveCoroutine.clear();
}

void Animal::SetSlow(float slow) {
    m_SlowSpeed = slow;
    SetNavMeshSpeed();
    // At 0 or below the animal is paused: lateUpdate holds it at m_PausePos, and a flight that is
    // due waits until the pause ends.
    m_isPause = slow <= 0;
    if (m_isPause) m_PausePos = object().position();
    if (m_Animator) m_Animator->speed = std::max(slow, 0.0f);
    m_Steering.SetStopped(m_isPause);
}

// --- wandering ---

// The animator of a resting animal starts the next idle state by itself.
void Animal::OnStateExit(bool isAnimator, bool isSpawnIdle) {
    // The animator may report the end of an idle clip after the animal has already been alarmed or
    // hit. Such a late report is ignored, unless the call is for a fresh spawn.
    if (IsDie() || (isAnimator && m_AnimalState != AnimalState::Idle && !isSpawnIdle)) return;
    // Animals in the book never set off here. A fresh spawn always does; others, unless stopped,
    // walk if IsZoneNew holds or by chance, 50 in 100 with the default setting.
    const bool isWalking =
        !m_isAnimalBook &&
        (isSpawnIdle || (!m_isIdleMoveStop && (m_Walk.IsZoneNew() || randomRange(0, 100) < tuning().IdleMovePercent)));
    if (isWalking)
        OnIdleWalk();
    else if (m_AnimalState != AnimalState::Idle)
        PlayAnimation(AnimalState::Idle);
}

// If no path is found, the animal rests and tries again later.
void Animal::OnIdleWalk() {
    PlayAnimation(AnimalState::IdleWalk);
    // Going back to Idle also resets the Walk trigger that was set a line earlier, so the animal
    // does not walk on the spot.
    if (!m_Walk.Start(object().position())) PlayAnimation(AnimalState::Idle);
}

void Animal::SetIdleMoveStop(bool isStop) {
    m_isIdleMoveStop = isStop;
    if (m_AnimalState == AnimalState::IdleWalk && !IsDie())
        m_IdleMoveCoroutine.play(this, idleMoveStop());
    else
        m_IdleMoveCoroutine.clear();
}

Routine Animal::idleMoveStop() {
    co_await seconds(tuning().IdleMoveStopTime);
    // The state is checked in each frame because an alarm or a hit can end the walk during the
    // wait; then nothing is left to stop.
    while (m_AnimalState == AnimalState::IdleWalk && !AnimalManager::Instance()->CheckFirstIDleIgnoreTime())
        co_await nextFrame();
    // With m_isIdleMoveStop set, OnStateExit cannot choose another walk, so the animal comes to
    // rest.
    if (m_AnimalState == AnimalState::IdleWalk) OnStateExit(false, false);
}

// --- alarm and flight ---

bool Animal::CheckDetect(float dis) {
    if (m_isDected || IsDie() || !IsIdleState()) return false;
    // Sets the flag and returns it, so an approach is reported once. With a range of 20, a
    // distance of 19.9 counts and 20 does not.
    return m_isDected = dis < DetectRange();
}

bool Animal::OnDetect() {
    if (IsDie() || !IsIdleState()) return false;
    PlayAnimation(AnimalState::Detected);
    return true;
}

void Animal::GameEndExcape() {
    // Passing true skips the check of the state, so an animal that is resting or walking flees
    // too. SpawnMovePath still leaves out dead ones.
    if (!IsRun()) OnDetectionStateExit(AnimalState::Detected, true);
}

void Animal::OnAnimalStateExit(bool isAnimator, const AnimatorStateInfo& info) {
    if (!isAnimator) return;
    if (info.IsName("Hit")) return OnDetectionStateExit(AnimalState::Hit, false);
    if (!info.IsName("Detect")) return;
    const bool isLesson = HuntingGround::current().IsTutorial() && AnimalManager::Instance()->ExcapeEndTime() == 0;
    if (!isLesson)
        OnDetectionStateExit(AnimalState::Detected, false);
    else if (m_AnimalState == AnimalState::Detected)  // it does not flee while the player learns to shoot
        OnStateExit(false, false);
}

// The end of an alarm or a hit only counts if nothing else has happened to the animal meanwhile.
void Animal::OnDetectionStateExit(AnimalState state, bool isGameEnd) {
    constexpr float HurtTime = 2;
    if (state == AnimalState::Detected && (m_AnimalState == state || isGameEnd)) SpawnMovePath(0, false);
    // The flight starts two seconds after the hit animation ends. Another hit in that time clears
    // the wait, and the count begins again after its own animation.
    if (state == AnimalState::Hit && m_AnimalState == state) SpawnMovePath(HurtTime, false);
}

void Animal::SpawnMovePath(float delay, bool isReset) {
    if (!IsDie()) m_DelayMoveCoroutine.play(this, startFlight(delay, isReset));
}

Routine Animal::startFlight(float delay, bool isReset) {
    if (delay > 0) co_await seconds(delay);
    while (m_isPause) co_await nextFrame();
    // Sets the running speed and m_isMove before the path starts, so that UpdateMove follows the
    // flight from the next frame on.
    PlayAnimation(AnimalState::ExcapeRun);
    m_Flight.Start(object().position(), isReset);
}

bool Animal::GetCurrHitPos(Vec3& curr) const {
    constexpr Vec3 Above(0, 10, 0);
    // The ray starts 10 above the given point and goes down: for a height of 3 it begins at 13, so
    // ground somewhat higher than the point is found too. If nothing is hit, the height becomes
    // the animal's own and the result is false; x and z stay as given.
    const PhysicsHit hit =
        Physics::Instance().raycast(curr + Above, Vec3(0, -1, 0), Physics::Unlimited,
                                    layerMask(CommonDefine::Layer_GroundObject, CommonDefine::Layer_GroundObjectHide,
                                              CommonDefine::Layer_Default, CommonDefine::Layer_Wall));
    curr.y = hit ? hit.point.y : object().position().y;
    return static_cast<bool>(hit);
}

// --- every frame ---

void Animal::lateUpdate() {
    if (IsDie()) return;
    if (m_isPause) {
        // Undoes whatever moved the animal during the pause, so that it stands exactly where it
        // stopped.
        object().setPosition(m_PausePos);
        return;
    }
    UpdateMove();
    m_PausePos = object().position();
    leanWithSlope();
    matchStepsToSpeed();
}

void Animal::UpdateMove() {
    if (!m_isMove) return;
    if (m_AnimalState == AnimalState::IdleWalk) {
        // False means that the walk is over; OnStateExit then chooses between another walk and a
        // rest.
        if (!m_Walk.Update()) OnStateExit(false, false);
    } else if (IsRun() && !m_Flight.Update()) {
        // The flight is over: the animal is taken out of the scene without dying. Clearing
        // m_isMove keeps UpdateMove from following the path any further.
        m_isMove = false;
        SetActive(false);
    }
}

// The agent turns the animal to the left or right. This function tilts it with the slope.
void Animal::leanWithSlope() {
    const NavMeshAgent* agent = m_Steering.agent();
    // Without velocity there is no direction to look along, so a standing animal keeps its tilt.
    if (!agent || agent->velocity() == Vec3(0)) return;
    const Quat now = object().rotation(), along = lookRotation(agent->velocity());
    // The elapsed time serves as the share of the turn: a frame of 0.02 seconds covers 2 percent
    // of what remains. The limit of 1 keeps a very long frame from overshooting.
    const float share = std::min(TimeHelper::updateDeltaTime(), 1.0f);
    // A quaternion and its negative are the same rotation; flipping the sign when the dot product
    // is negative blends along the shorter way. The weighted sum is not of unit length, hence the
    // normalizing.
    const Quat blend = glm::normalize(now * (1 - share) + (glm::dot(now, along) < 0 ? -along : along) * share);
    const Vec3 tilt = toEuler(blend);
    // Takes only the tilt from the blend and keeps the present heading, which belongs to the
    // agent.
    object().setRotation(fromEuler({tilt.x, toEuler(now).y, tilt.z}));
}

// Matches the steps to the animal's speed, so that its feet do not slide.
void Animal::matchStepsToSpeed() {
    const NavMeshAgent* agent = m_Steering.agent();
    const ModelClip* clip = m_Animator && agent && m_isMove ? m_Animator->GetCurrentClip() : nullptr;
    // An agent at 3 with a clip made for 1.5 plays its steps twice as fast. SetSlow already slows
    // the whole animator, so the slowing is divided out here: at 0.5 the agent moves at 1.5, and
    // 1.5 / (1.5 * 0.5) is again 2.
    if (clip && clip->speed > 0) m_Animator->SetFloat("WalkSpeed", agent->stepSpeed() / (clip->speed * m_SlowSpeed));
}

// --- hit and death ---

void Animal::OnHit(bool, bool, int32_t damage, Vec3 hit_pos, Vec3 dir) {
    if (IsDie()) return;
    // HP stops at 0: 50 damage to an animal with 30 leaves 0, not -20. The checks of IsDie below
    // therefore already see the result of this hit.
    m_HP = std::max(0.0f, m_HP - static_cast<float>(damage));
    PlayAnimalSound(IsDie() ? AnimalSoundTypes::Die : AnimalSoundTypes::Hit);
    if (!IsDie()) {
        PlayAnimation(AnimalState::Hit);
        return;
    }
    m_isMove = false;
    // Also clears the slot of the death coroutine, so it must come before the play below. The
    // state itself keeps its last value at death, which is why other methods ask IsDie first.
    ClearCoroutine();
    m_IdleMoveCoroutine.clear();
    m_DeathUpdateCorutine.play(this, DeathUpdateCorutine(hit_pos, dir));
}

Routine Animal::DeathUpdateCorutine(Vec3 hit_pos, Vec3 hit_dir) {
    constexpr float LongestFall = 5;
    if (!m_Animator) co_return;
    m_Body.Fall(hit_dir, hit_pos);
    if (!m_baseAnimal || !m_baseAnimal->m_Renderer) co_return;
    co_await seconds(0.1f);
    float time = 0;
    // Waits until the body has come to rest, but gives up after 5 seconds, so a body that keeps
    // sliding cannot delay m_DeadDirectEnd for ever.
    do {
        co_await nextFrame();
        time += TimeHelper::updateDeltaTime();
    } while (!m_Body.IsDeadEnd() && time < LongestFall);
    co_await seconds(0.5f);
    m_DeadDirectEnd = true;
}

void Animal::PlayAnimalSound(AnimalSoundTypes type) {
    const auto index = static_cast<size_t>(type);
    // The list is indexed by the sound's type; if it is too short or the entry is empty, the
    // animal stays silent.
    if (m_baseAnimal && index < m_baseAnimal->m_listAnimalSound.size() && m_baseAnimal->m_listAnimalSound[index])
        AudioManager::Instance()->PlayAudioClip3D(m_baseAnimal->m_listAnimalSound[index], object().position(), 1, 250,
                                                  1, 1, false);
}

void Animal::ShowStepEffect(AnimalRunStep leg) {
    // Expects exactly one flag: flag 8 has three zero bits below it and gives slot 3. A model
    // without that foot shows no dust.
    const auto& foot = m_dicRunStep[static_cast<size_t>(std::countr_zero(static_cast<uint32_t>(leg)))];
    if (foot) EffectManager::Instance()->ShowEffect(EffectManager::EffectTypes::AnimalStepDust, foot->position());
}

void Animal::CheckIKEnable(const Camera::Planes& cam_planes) {
    if (!m_baseAnimal || !m_baseAnimal->m_Renderer) return;
    // Tests the sphere around the model against the camera's planes, so that IK is switched on
    // just for animals in view.
    const auto seen = m_baseAnimal->m_Renderer->bounds();
    SetIKEnable(Camera::isInside(cam_planes, seen.center, seen.radius));
}

}  // namespace archery
