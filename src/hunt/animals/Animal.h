#pragma once

// An animal of the hunt, or one shown in the lobby. It wanders and rests in the area of its spawn point until an arrow
// alarms or hits it. Then it flees along a course of the ground. At the end of the course it has escaped and is
// deactivated. A dead animal falls and no longer reacts.

#include <array>

#include "engine/render/Camera.h"
#include "hunt/animals/AnimalBody.h"
#include "hunt/animals/AnimalFlight.h"
#include "hunt/animals/AnimalSteering.h"
#include "hunt/animals/AnimalTypes.h"
#include "hunt/animals/AnimalWalk.h"
#include "hunt/animals/BaseAnimal.h"
#include "net/game/FieldInfos.h"
#include "net/game/ProtocolEnums.h"

namespace archery {

class AnimalIdleSMB;
struct CRefAnimal;

class Animal : public MonoBehaviourObject {
public:
    // --- setup: the AnimalManager calls these in this order ---
    void SetBaseAnimalInfo(BaseAnimal* info) { m_baseAnimal = info; }
    BaseAnimal* BaseAnimalInfo() const { return m_baseAnimal.get(); }
    void SetSpawnPointInfo(SpawnInfo* info) { m_Walk.SetSpawnPointInfo(info); }
    void SetSpawnData(const CRefAnimal* refAnimal, Vec3 pos, const CSpawnedAnimalInfo* info);
    void SetLobbyAnimal(int32_t id);

    // --- who it is ---
    const CRefAnimal* RefAnimal() const { return m_RefAnimal; }
    std::string AnimalName() const;  // a term for Localize()
    EAnimalRarity AnimalRarity() const;
    int32_t AnimalID() const;
    int16_t SpawnID() const { return m_SpawnID; }
    float Weight() const { return m_Weight / 100; }  // kilograms
    uint8_t WeightRank() const { return m_WeightRank; }
    uint8_t FurRank() const { return m_FurRank; }
    float HP() const { return m_HP; }
    float MaxHP() const { return m_MaxHP; }
    float RateHP() const { return m_MaxHP > 0 ? m_HP / m_MaxHP : 0; }
    float DetectRange() const { return m_baseAnimal ? m_baseAnimal->m_DetectRange : 10; }
    void SetHPInfo(float baseHP);
    void SetWeight(float weight, uint8_t rank);
    void SetFur(uint8_t rank) { m_FurRank = rank; }

    // --- how it is ---
    AnimalState State() const { return m_AnimalState; }
    bool IsDie() const { return m_HP <= 0; }
    bool IsIdleState() const { return m_AnimalState == AnimalState::Idle || m_AnimalState == AnimalState::IdleWalk; }
    bool IsRun() const { return m_AnimalState == AnimalState::ExcapeRun; }
    bool IsExcape() const;
    bool IsMove() const { return m_isMove; }
    void SetMove(bool isMove) { m_isMove = isMove; }
    bool IsPause() const { return m_isPause; }
    bool IsDeadDirectEnd() const { return m_DeadDirectEnd; }  // dead, and come to rest
    Transform* TransformHead() const;
    Vec3 HeadPos() const { return TransformHead()->position(); }
    bool IsContains(const Collider* collider) const { return m_Body.IsContains(collider); }
    Vec3 SkinAt(const Collider& zone, Vec3 point, Vec3 way) const { return m_Body.SkinAt(zone, point, way); }

    // --- what happens to it ---
    void OnHit(bool isCritical, bool isLeg, int32_t damage, Vec3 hit_pos, Vec3 dir);
    // An arrow has passed at this distance. Returns true if the animal notices it.
    bool CheckDetect(float dis);
    bool OnDetect();                                      // alarms it; false if it is dead or already disturbed
    void GameEndExcape();                                 // flees at once
    void SetSlow(float slow);                             // share of the usual speed; 0 stops it where it is
    void SetIdleMoveStop(bool isStop);                    // whether the player aims at it
    void OnStateExit(bool isAnimator, bool isSpawnIdle);  // a rest or a walk is over: begins the next one
    void OnAnimalStateExit(bool isAnimator, const AnimatorStateInfo& info);

    // --- how it looks ---
    void SetXRay(bool isXray) { m_Body.SetXRay(isXray); }
    void SetAnimalShadow(bool isEnable) { m_Body.SetAnimalShadow(isEnable); }
    void SetFurShaderOnOff(bool isEnable) { m_Body.SetFurShaderOnOff(isEnable); }
    void SetIKEnable(bool isEnable) { m_Body.SetIKEnable(isEnable); }
    void CheckIKEnable(const Camera::Planes& cam_planes);

    // --- for placing it by hand ---
    void SetOriPos(Vec3 pos) { m_Walk.m_OriPos = pos; }  // the place around which it wanders
    void ClearBezier() { m_Flight.ClearBezier(); }       // the next flight chooses its course anew
    // Moves `curr` up or down to the ground. If there is none, returns false and uses the animal's height.
    bool GetCurrHitPos(Vec3& curr) const;

    // --- events of the animation clips ---
    void ShowEffectForelegLeft() { ShowStepEffect(AnimalRunStep::Foreleg_Left); }
    void ShowEffectForelegRight() { ShowStepEffect(AnimalRunStep::Foreleg_Right); }
    void ShowEffectHindlegLeft() { ShowStepEffect(AnimalRunStep::Hindleg_Left); }
    void ShowEffectHindlegRight() { ShowStepEffect(AnimalRunStep::Hindleg_Right); }

    void lateUpdate() override;

private:
    void InitData(bool isAnimalBook);
    void SetRefData(const CRefAnimal* refAnimal);
    void SetNavMeshSpeed();
    void PlayAnimation(AnimalState state);
    void AniResetTrigger();
    void PlayAnimalSound(AnimalSoundTypes type);
    void ShowStepEffect(AnimalRunStep leg);
    void ClearCoroutine();
    void UpdateMove();
    void leanWithSlope();
    void matchStepsToSpeed();

    void OnIdleWalk();
    Routine idleMoveStop();
    void OnDetectionStateExit(AnimalState state, bool isGameEnd);
    void SpawnMovePath(float delay, bool isReset);
    Routine startFlight(float delay, bool isReset);
    Routine DeathUpdateCorutine(Vec3 hit_pos, Vec3 hit_dir);

    Ref<BaseAnimal> m_baseAnimal;
    const CRefAnimal* m_RefAnimal = nullptr;
    int16_t m_SpawnID = 0;
    float m_HP = 100, m_MaxHP = 100;
    float m_Weight = 0;  // hundredths of a kilogram
    uint8_t m_WeightRank = 0, m_FurRank = 0;
    bool m_isAnimalBook = false;  // shown in the lobby, not hunted

    AnimalState m_AnimalState = AnimalState::Idle;
    Ref<Animator> m_Animator;
    Ref<AnimalIdleSMB> m_IdleSMB;
    Ref<Transform> m_Head;
    std::array<Ref<Transform>, 4> m_dicRunStep;  // ends of the legs
    float m_CurrIdleWalkSpeed = 0, m_CurrExcapeRunSpeed = 0;
    float m_InjuredRunSpeed = 0, m_InjuredRate = 0;  // runs at this speed below this share of its health
    float m_CurrLobbyScale = 1;
    float m_SlowSpeed = 1;
    bool m_isMove = false;
    bool m_isDected = false;  // it has noticed an arrow
    bool m_isPause = false;
    Vec3 m_PausePos{0};
    bool m_isIdleMoveStop = false;
    bool m_DeadDirectEnd = false;

    AnimalSteering m_Steering;
    AnimalWalk m_Walk{m_Steering};
    AnimalFlight m_Flight{m_Steering};
    AnimalBody m_Body;
    RoutineSlot m_DelayMoveCoroutine;  // starts a flight
    RoutineSlot m_IdleMoveCoroutine;   // ends the walk of an animal that is aimed at
    RoutineSlot m_DeathUpdateCorutine;
};

}  // namespace archery
