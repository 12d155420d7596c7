#pragma once

// The hunt's tuning values in one place, in seconds, metres and degrees. During a hunt the equipped bow sets four of
// them (see SetInGameTempInfoData).

#include "core/EaseType.h"
#include "core/MonoSingleton.h"

namespace archery {

class BowEquipment;

class TempInfoManager : public MonoSingleton<TempInfoManager> {
public:
    // --- shot ---
    float ShotReadyHoldTime = 2;       // the aim starts to drift this long after the zoom-in or the last drag
    float ShotReadyAimAutoSpeed = -1;  // speed of the drift
    float NormalShotTimeScale = 1;
    float NormalShotAnimalSlowSpeed = 1;
    float ArrowFlySlow_End = 0.3f;  // share of a killing shot's flight after which its sound changes
    float HitPauseTime = 0.1f;      // pause between the arrow's hit and the animal's reaction
    float ReloadAfterShotTime = 0.5f;

    // --- arrow ---
    int32_t ArrowMove_CalculateSec = 5;  // seconds of flight that are computed in advance
    int32_t Arrow_fps = 20;              // computed points per second of flight
    int32_t Arrow_speed = 120;
    float Arrow_gravity = 1.5f;
    float ArrowMoveInPlayTime = 1;  // time that the arrow of a kill takes to sink in
    float ArrowMoveInLength = 0.5f;
    EaseType ArrowMoveEaseType = EaseType::EaseInQuad;

    // --- animals ---
    int32_t IdleMovePercent = 50;  // chance that a resting animal walks on
    float IdleMoveDistanceMax = 2.5f;
    float IdleMoveStopTime = 2;     // a walking animal stops after being aimed at for this long
    float AnimalRotAngleCheck = 5;  // smaller angles need no turn
    float AnimalWalkRotValue = 5;   // largest step of a turn
    float AnimalWalkRotGap = 1.1f;  // how far ahead a turn looks, in stopping distances
    float AnimalRunRotValue = 10;
    float AnimalRunRotGap = 1.1f;
    float RagdollPushPower = 50;
    float RagdollPushPowerToMoveVel = 10;

    // --- cameras ---
    float ZoomInMainCamTime = 0.7f;    // set to the bow's draw time
    float ZoomInPlayerCamTime = 0.7f;  // set to the bow's draw time; how long drawing takes
    float ZoomOutTIme = 0.5f;          // set to the bow's reload time
    float MainCamFOVMax = 80, MainCamFOVMin = 60;
    float PlayerCamFOVMax = 70, PlayerCamFOVMin = 35;
    float RotateCharacter_Max = 30, RotateCharacter_Min = -30;
    float FollowHitLastTimeCheck = 3;  // from this remaining time on, the camera follows every hit
    float HitZoomCamRate = 0.3333f;    // chance that a kill is shown only at the animal, without the arrow's flight
    float HitCamRate = 0.3333f;        // otherwise: chance that the view stays behind the archer

    // The second, closer zoom towards an animal in the aim.
    float DuplicationZoomInPlayerCamFOV = 20;
    float DuplicationZoomInOutTime = 4;
    float DuplicationZoomInMainCamDistanceMax = 120, DuplicationZoomInMainCamDistanceMin = 30;
    float DuplicationZoomInMainCamFOVMax = 40, DuplicationZoomInMainCamFOVMin = 10;
    float DuplicationRadius = 2;
    float DuplicationCamRotationSpeedMax = 1, DuplicationCamRotationSpeedMin = 0.2f;

    // --- aim marker: not used ---
    float AimZoomInTime = 2;
    float AimNewDestScale = 0.2f;
    float AimScaleGapCheck = 0.1f;
    float AimBonusWaitingTime = 0.25f;  // set to the bow's accuracy

    // --- sound of a hit: up to which distance it sounds near, from which it sounds far, and how far it is heard ---
    float HitSoundDistanceMin = 10, HitSoundDistanceMax = 50, HitSoundLongSoundMax = 250;

    // --- not used: kept because scenes may still set them ---
    float Shot_TimeScale = 0.05f, ArrowStart_TimeScale = 0.05f, ArrowFly_TimeScale = 0.6f, ArrowFlySlow_Start = 0.1f;
    float NoHitArrowFlyTime = 1;
    float ArrowFinishRealTimeMoveCamera = 0.5f, ArrowFinishStopTime = 0.5f;
    float ArrowFinishDirectTime = 1, ArrowFinishDirectTimeScale = 0.2f, ArrowFinishDirectMove = 0.7f;
    float AIUpdateFirstDelay = 2, AIUpdateTimeMin = 8, AIUpdateTimeMax = 12;
    float ZoomInObjectFadeFovValue = 0.5f, ZoomInFadeStartTime = 5, ZoomInObjectFadeInTime = 0.2f,
          ZoomInObjectFadeOutTime = 0.5f, ZoomInObjectAlphaValue = 0.35f;

    FIELDS(TempInfoManager, ShotReadyHoldTime, ShotReadyAimAutoSpeed, NormalShotTimeScale, NormalShotAnimalSlowSpeed,
           ArrowFlySlow_End, HitPauseTime, ReloadAfterShotTime, ArrowMove_CalculateSec, Arrow_fps, Arrow_speed,
           Arrow_gravity, ArrowMoveInPlayTime, ArrowMoveInLength, ArrowMoveEaseType, IdleMovePercent,
           IdleMoveDistanceMax, IdleMoveStopTime, AnimalRotAngleCheck, AnimalWalkRotValue, AnimalWalkRotGap,
           AnimalRunRotValue, AnimalRunRotGap, RagdollPushPower, RagdollPushPowerToMoveVel, ZoomInMainCamTime,
           ZoomInPlayerCamTime, ZoomOutTIme, MainCamFOVMax, MainCamFOVMin, PlayerCamFOVMax, PlayerCamFOVMin,
           RotateCharacter_Max, RotateCharacter_Min, FollowHitLastTimeCheck, HitZoomCamRate, HitCamRate,
           DuplicationZoomInPlayerCamFOV, DuplicationZoomInOutTime, DuplicationZoomInMainCamDistanceMax,
           DuplicationZoomInMainCamDistanceMin, DuplicationZoomInMainCamFOVMax, DuplicationZoomInMainCamFOVMin,
           DuplicationRadius, DuplicationCamRotationSpeedMax, DuplicationCamRotationSpeedMin, AimZoomInTime,
           AimNewDestScale, AimScaleGapCheck, AimBonusWaitingTime, HitSoundDistanceMin, HitSoundDistanceMax,
           HitSoundLongSoundMax, Shot_TimeScale, ArrowStart_TimeScale, ArrowFly_TimeScale, ArrowFlySlow_Start,
           NoHitArrowFlyTime, ArrowFinishRealTimeMoveCamera, ArrowFinishStopTime, ArrowFinishDirectTime,
           ArrowFinishDirectTimeScale, ArrowFinishDirectMove, AIUpdateFirstDelay, AIUpdateTimeMin, AIUpdateTimeMax,
           ZoomInObjectFadeFovValue, ZoomInFadeStartTime, ZoomInObjectFadeInTime, ZoomInObjectFadeOutTime,
           ZoomInObjectAlphaValue)

    void SetInGameTempInfoData(const BowEquipment* bow);  // applies the equipped bow's values; null is ignored
    void Clear();                                         // restores the values saved by SetOriData
    void SetOriData();                                    // saves the present values for Clear

    void OnAwake() override;

private:
    float m_OriZoomInMainCamTime = 0, m_OriZoomInPlayerCamTime = 0, m_OriZoomOutTIme = 0, m_OriAimBonusWaitingTime = 0;
};

inline const TempInfoManager& tuning() {
    return *TempInfoManager::Instance();
}

}  // namespace archery
