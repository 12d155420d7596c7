#pragma once

// The archer of a player: who they are, what they carry, and the figure that shows it. It draws, shoots and
// reloads, turns and steps aside within its limits, and knows what damage a hit of its bow does.
//
// The PlayerManager makes archers from the template "Hunt/ArcherPlayer" and owns them.

#include <optional>
#include <string>

#include "core/MonoBehaviourObject.h"
#include "engine/animation/Animator.h"
#include "player/account/BowEquipment.h"
#include "player/account/BowMasteryEquipment.h"
#include "player/account/ConsumEquipment.h"

namespace archery {

class ArcherPlayer : public MonoBehaviourObject {
public:
    using EquipTypes = CommonDefine::EquipTypes;
    using ShotSteps = CommonDefine::ShotSteps;
    using AITypes = CommonDefine::AITypes;
    NESTED_ENUM(AniState, int32_t, None = 0, Intro, Idle, MoveRight, MoveLeft, ShotReady, Shot, Reload, LobbyIdle,
                InGameReady, BackTurn)

    Ref<Transform> m_trShapeParent;  // root of the figure; it carries the yaw
    FIELDS(ArcherPlayer, m_trShapeParent)

    // --- who it is ---
    struct Profile {
        int64_t PID = 0;
        std::string PlayerName;
        int32_t Level = 0;
        int32_t Trophy = 0;
        std::string FacebookID;
        std::string CountryCode;
        AITypes AIType = AITypes::None;
    };
    void Init(Profile profile, const EquipMap& equipment);
    const Profile& Who() const { return m_profile; }
    bool IsDeath = false;  // has left or lost

    // --- what it carries: copies of its own ---
    void SetEquipment(const EquipMap& equipment) { m_Equipments = CopyEquipInfos(equipment); }
    const EquipList* GetEquipItem(EquipTypes type) const;      // none without that kind
    int32_t GetEquippedCharacterID() const;                    // 0: none
    std::shared_ptr<BowEquipment> GetEquippedBowItem() const;  // these answer none when there is none
    std::shared_ptr<BowMasteryEquipment> GetEquippedBowMasteryItem() const;
    std::shared_ptr<ConsumEquipment> GetEquippedConsumItem(EConsumableItemEffectType type) const;

    // --- the figure ---
    static std::string figureOf(const EquipMap& equipment);  // its model's AssetID; empty: nobody wears it
    void Load(bool isLobby);                                 // at once
    void LobbyLoad(const EquipMap& equipment);
    void LoadEquipShape(const BaseEquipment& item);  // a bow takes the place of the former one
    bool IsLoadComplete() const { return true; }
    const std::string& ArrowAssetID() const { return m_ArrowAssetID; }
    Transform* GetTransformArrow() const;  // the arrow that rests on the bow
    void ReSetPosition();
    void ClearCharacter(bool isClearAll);

    // --- where it stands ---
    void InitData(Transform* start, bool isActive, bool isStartGame);
    void SetLobbyPosition(Transform* anchor);
    void SetLobbyRotation(float degrees);

    // --- a stroke ---
    void SetShotStep(ShotSteps step, bool isEvent);
    void PlayAnimation(AniState state);
    void PlayInGameReady() { PlayAnimation(AniState::InGameReady); }
    void PlayLobbyAnimation();
    void PlayAnimationShot();                           // an arrow less
    bool IsReload() const { return m_CurrReload > 0; }  // there are arrows left to draw
    bool IsReloading() const;                           // from the call that begins it
    void ResetPose() {}

    // --- turning and stepping aside ---
    void XRotatePlayer(float value);                      // the pitch of the drawn bow: -1 up, 1 down
    void XRotatePlayer(float pitch, float max);           // the same in degrees
    void YRotatePlayer(float degrees, bool isAnimation);  // 0 stops the turn
    void SetAutoFindAnimal(float degrees);
    bool IsRotateEnd() const;  // it has turned as far as it can
    void MoveAnimationPlayer(float delta);
    void MovePlayer(float x, float y);
    Vec3 GetCharacterRigth() const;
    Vec3 GetCharacterForward() const;
    Vec3 GetCharacterEuler() const;    // in the world
    float GetCharacterEulerY() const;  // of the figure alone
    Quat GetCharacterRotY() const;     // about the vertical axis

    // --- damage ---
    // Uses up one of the numbers shared with the opponent: once for each shot that hits.
    int32_t GetDamage(int32_t hitResult, float distance, bool isPerfect) const;
    int32_t GetPredictionDamage() const;  // for displays; uses up none
    float GetRange() const;               // 0 without a bow

private:
    void clearStroke();  // sounds and motions that belong to the present step
    void clearTurn(bool isReset);
    void clearMove();
    void setRealTime(bool isReal);
    void setAttackStep(int32_t step);
    void showArrow(bool isVisible);
    bool isShooting() const { return m_AniState == AniState::ShotReady || m_AniState == AniState::Shot; }
    Routine drawSounds();
    Routine nockArrow();

    void addDestEulerY(float degrees);
    Routine turn();
    Routine move();
    Vec3 onGround(Vec3 point) const;

    float constantBonus() const;

    Profile m_profile;
    EquipMap m_Equipments;

    Ref<Transform> m_trShape, m_trBow, m_trBowEffectPos, m_objArrow;
    Ref<Animator> m_Animator, m_BowAnimator;
    int32_t m_bowID = 0;  // whose model it holds
    std::string m_FigureAssetID, m_ArrowAssetID;

    int32_t m_ReloadMax = 1, m_CurrReload = 1;  // arrows that the bow takes, and those that are left
    AniState m_AniState = AniState::None;
    bool m_isReloading = false;
    RoutineSlot m_StepCoroutine;  // what follows within a shot step

    float m_DestEulerY = 0;
    RoutineSlot m_RotateCoroutine;
    std::optional<Vec3> m_DestPos;
    bool m_isMoveUsed = false;  // at its end it takes no further steps until it has stopped
    RoutineSlot m_MoveCoroutine;
};

}  // namespace archery
