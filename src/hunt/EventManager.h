#pragma once

// The hunt's events, told at once and in the order of adding: aiming and phases on one side, archer, camera
// and displays on the other. Handlers may be added and removed while an event is raised, which counts from
// the next time on. A handler added twice is called twice.
//
//     EventManager::SetEvent_GameEnd({this, &PhaseInGame::OnFieldEndInfo}, true);

#include "core/CommonDefine.h"
#include "engine/base/Delegate.h"

namespace archery {

class EventManager {
public:
    using ShotSteps = CommonDefine::ShotSteps;
    using GameCameraState = CommonDefine::GameCameraState;

    using ViewChange = engine::Delegate<GameCameraState>;
    using MovePlayer = engine::Delegate<engine::Vec2 /*delta*/>;
    using MoveAnimationPlayer = engine::Delegate<float /*delta*/>;
    using ShotStep = engine::Delegate<ShotSteps, bool /*isEvent*/>;
    using CameraRotation = engine::Delegate<float /*degrees*/>;
    using RotationPlayer = engine::Delegate<float /*degrees*/, bool /*isAnimation*/>;
    using RoundEnd = engine::Delegate<int64_t /*pid*/>;
    using Plain = engine::Delegate<>;

    EventManager() = delete;

    // --- add a handler, or remove the last one that equals it ---
    static void SetEvent_ViewChange(const ViewChange& handler, bool add);
    static void SetEvent_MovePlayer(const MovePlayer& handler, bool add);
    static void SetEvent_MoveAnimationPlayer(const MoveAnimationPlayer& handler, bool add);
    static void SetEvent_ShotStep(const ShotStep& handler, bool add);
    static void SetEvent_CameraRotation(const CameraRotation& handler, bool add);
    static void SetEvent_RotationPlayer(const RotationPlayer& handler, bool add);
    static void SetEvent_RoundEnd(const RoundEnd& handler, bool add);
    static void SetEvent_GameEnd(const Plain& handler, bool add);
    static void SetEvent_GameStart(const Plain& handler, bool add);
    static void SetEvent_RounStart(const Plain& handler, bool add);
    static void SetEvent_OpponentRounStart(const Plain& handler, bool add);

    // --- raise ---
    static void ExcuteEvent_ViewChange(GameCameraState state);
    static void ExcuteEvent_MovePlayer(engine::Vec2 delta);  // a step of the archer
    static void ExcuteEvent_MoveAnimationPlayer(float delta);
    static void ExcuteEvent_ShotStep(ShotSteps step, bool isEvent);
    static void ExcuteEvent_CameraRotation(float value);                    // up and down
    static void ExcuteEvent_RotationPlayer(float value, bool isAnimation);  // left and right; 0 stops the turn
    static void ExcuteEvent_RoundEnd(int64_t pid);                          // that player's hunting round
    static void ExcuteEvent_GameEnd();                                      // of the field
    static void ExcuteEvent_GameStart();
    static void ExcuteEvent_RounStart();  // the own round of a duel
    static void ExcuteEvent_OpponentRounStart();

    static void Clear();

private:
    inline static engine::DelegateList<GameCameraState> m_EventViewChange;
    inline static engine::DelegateList<engine::Vec2> m_EventMovePlayer;
    inline static engine::DelegateList<float> m_EventMoveAnimationPlayer;
    inline static engine::DelegateList<ShotSteps, bool> m_EventShotStep;
    inline static engine::DelegateList<float> m_EventCameraRotation;
    inline static engine::DelegateList<float, bool> m_EventRotationPlayer;
    inline static engine::DelegateList<int64_t> m_EventRoundEnd;
    inline static engine::DelegateList<> m_EventGameEnd, m_EventGameStart, m_EventRoundStart, m_EventOpponentRoundStart;
};

}  // namespace archery
