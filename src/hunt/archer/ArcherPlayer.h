#pragma once

// An archer: the player's profile and equipment, and the 3D figure that shows them. The figure draws the bow, shoots
// and reloads, and turns and steps aside within limits. The archer also knows the damage of a hit.
//
// The PlayerManager creates archers from the template "Hunt/ArcherPlayer" and owns them.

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

    Ref<Transform> m_trShapeParent;  // root of the figure; its rotation is the yaw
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

    // --- equipment: the archer's own copies ---
    void SetEquipment(const EquipMap& equipment) { m_Equipments = CopyEquipInfos(equipment); }
    const EquipList* GetEquipItem(EquipTypes type) const;      // null if there is none of this type
    int32_t GetEquippedCharacterID() const;                    // 0: none
    std::shared_ptr<BowEquipment> GetEquippedBowItem() const;  // null if there is none, like the next two
    std::shared_ptr<BowMasteryEquipment> GetEquippedBowMasteryItem() const;
    std::shared_ptr<ConsumEquipment> GetEquippedConsumItem(EConsumableItemEffectType type) const;

    // --- the figure ---
    static std::string figureOf(const EquipMap& equipment);  // AssetID of the model; empty without a character
    void Load(bool isLobby);                                 // done when it returns
    void LobbyLoad(const EquipMap& equipment);
    void LoadEquipShape(const BaseEquipment& item);  // replaces the model of the bow
    bool IsLoadComplete() const { return true; }
    const std::string& ArrowAssetID() const { return m_ArrowAssetID; }
    Transform* GetTransformArrow() const;  // the arrow that rests on the bow
    void ReSetPosition();
    void ClearCharacter(bool isClearAll);

    // --- where it stands ---
    void InitData(Transform* start, bool isActive, bool isStartGame);
    void SetLobbyPosition(Transform* anchor);
    void SetLobbyRotation(float degrees);

    // --- a shot ---
    void SetShotStep(ShotSteps step, bool isEvent);
    void PlayAnimation(AniState state);
    void PlayInGameReady() { PlayAnimation(AniState::InGameReady); }
    void PlayLobbyAnimation();
    void PlayAnimationShot();                           // uses up an arrow
    bool IsReload() const { return m_CurrReload > 0; }  // there are arrows left to draw
    bool IsReloading() const;                           // true as soon as the reload has started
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
    Vec3 GetCharacterEuler() const;    // in world coordinates
    float GetCharacterEulerY() const;  // relative to the archer's object
    Quat GetCharacterRotY() const;     // about the vertical axis

    // --- damage ---
    // Draws one of the random numbers that both players of a duel share: both games must call it equally often.
    int32_t GetDamage(int32_t hitResult, float distance, bool isPerfect) const;
    int32_t GetPredictionDamage() const;  // for displays; draws no random number
    float GetRange() const;               // 0 without a bow

private:
    void stopShotStep();  // ends the sounds and movements of the present shot step
    void clearTurn(bool isReset);
    void clearMove();
    void setRealTime(bool isReal);
    void setAttackStep(int32_t step);
    void showArrow(bool isVisible);
    bool isShooting() const { return m_AniState == AniState::ShotReady || m_AniState == AniState::Shot; }
    Routine playDrawSounds();
    Routine nockArrow();

    void addDestEulerY(float degrees);
    Routine turn();
    Routine move();
    Vec3 snapToGround(Vec3 point) const;

    float constantBonus() const;

    Profile m_profile;
    EquipMap m_Equipments;

    Ref<Transform> m_trShape, m_trBow, m_trBowEffectPos, m_objArrow;
    Ref<Animator> m_Animator, m_BowAnimator;
    int32_t m_bowID = 0;  // the bow whose model is loaded
    std::string m_FigureAssetID, m_ArrowAssetID;

    int32_t m_ReloadMax = 1, m_CurrReload = 1;  // arrows that the bow holds, and arrows left
    AniState m_AniState = AniState::None;
    bool m_isReloading = false;
    bool m_isFacingAway = false;  // from the player, as in a hunt
    RoutineSlot m_StepCoroutine;  // sounds and the next arrow during a shot step

    float m_DestEulerY = 0;
    RoutineSlot m_RotateCoroutine;
    std::optional<Vec3> m_DestPos;
    bool m_isMoveUsed = false;  // has begun to step aside; once stopped at the limit, stays there until clearMove()
    RoutineSlot m_MoveCoroutine;
};

}  // namespace archery
