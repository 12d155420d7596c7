#pragma once

// The events of a hunt. They connect input, phases and server notices with archer, camera and displays.
// Handlers are called at once, in the order in which they were added. Adding or removing a handler while an event is
// raised takes effect the next time. A handler that was added twice is called twice.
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

    // --- add: adds the handler; otherwise removes the last one that is equal ---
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
    static void ExcuteEvent_MovePlayer(engine::Vec2 delta);    // the archer steps aside, in metres
    static void ExcuteEvent_MoveAnimationPlayer(float delta);  // only the archer's steps: > 0 right, < 0 left, 0 none
    static void ExcuteEvent_ShotStep(ShotSteps step, bool isEvent);  // isEvent false: no reloading, the camera stays
    static void ExcuteEvent_CameraRotation(float value);             // turns the view up or down
    static void ExcuteEvent_RotationPlayer(float value, bool isAnimation);  // turns the archer left or right; 0 stops
    static void ExcuteEvent_RoundEnd(int64_t pid);                          // this player's hunting round has ended
    static void ExcuteEvent_GameEnd();                                      // the whole hunt or duel has ended
    static void ExcuteEvent_GameStart();
    static void ExcuteEvent_RounStart();  // duel: the player's own round starts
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
