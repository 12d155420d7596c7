/*
 * Passes events of the hunt from those who raise them to those who listen, without either knowing
 * the other. Listeners add or remove a handler through the SetEvent methods, and the ExcuteEvent
 * methods call the matching event with their arguments unchanged. The events are shared by the
 * whole program, so handlers stay until they are removed or Clear() is called.
 */
#include "hunt/EventManager.h"

namespace archery {

// A template, because the events differ in their handler types.
template <class Event, class Handler>
static void addOrRemove(Event& event, const Handler& handler, bool add) {
    if (add)
        event.add(handler);
    else
        event.remove(handler);
}

void EventManager::SetEvent_ViewChange(const ViewChange& handler, bool add) {
    addOrRemove(m_EventViewChange, handler, add);
}
void EventManager::SetEvent_MovePlayer(const MovePlayer& handler, bool add) {
    addOrRemove(m_EventMovePlayer, handler, add);
}
void EventManager::SetEvent_MoveAnimationPlayer(const MoveAnimationPlayer& handler, bool add) {
    addOrRemove(m_EventMoveAnimationPlayer, handler, add);
}
// To remove a handler, pass an equal one. CameraManager, for example, builds the same pair of
// object and method again instead of keeping the first.
void EventManager::SetEvent_ShotStep(const ShotStep& handler, bool add) {
    addOrRemove(m_EventShotStep, handler, add);
}
void EventManager::SetEvent_CameraRotation(const CameraRotation& handler, bool add) {
    addOrRemove(m_EventCameraRotation, handler, add);
}
void EventManager::SetEvent_RotationPlayer(const RotationPlayer& handler, bool add) {
    addOrRemove(m_EventRotationPlayer, handler, add);
}
void EventManager::SetEvent_RoundEnd(const RoundEnd& handler, bool add) {
    addOrRemove(m_EventRoundEnd, handler, add);
}
// Game end, game start and both round starts share the type Plain, so the compiler does not notice
// when a handler is given to the wrong one.
void EventManager::SetEvent_GameEnd(const Plain& handler, bool add) {
    addOrRemove(m_EventGameEnd, handler, add);
}
void EventManager::SetEvent_GameStart(const Plain& handler, bool add) {
    addOrRemove(m_EventGameStart, handler, add);
}
void EventManager::SetEvent_RounStart(const Plain& handler, bool add) {
    addOrRemove(m_EventRoundStart, handler, add);
}
// Separate from the player's own round start; a listener that needs both must register for both.
void EventManager::SetEvent_OpponentRounStart(const Plain& handler, bool add) {
    addOrRemove(m_EventOpponentRoundStart, handler, add);
}

void EventManager::ExcuteEvent_ViewChange(GameCameraState state) {
    m_EventViewChange(state);
}
void EventManager::ExcuteEvent_MovePlayer(engine::Vec2 delta) {
    m_EventMovePlayer(delta);
}
void EventManager::ExcuteEvent_MoveAnimationPlayer(float delta) {
    m_EventMoveAnimationPlayer(delta);
}
void EventManager::ExcuteEvent_ShotStep(ShotSteps step, bool isEvent) {
    m_EventShotStep(step, isEvent);
}
void EventManager::ExcuteEvent_CameraRotation(float value) {
    m_EventCameraRotation(value);
}
void EventManager::ExcuteEvent_RotationPlayer(float value, bool isAnimation) {
    m_EventRotationPlayer(value, isAnimation);
}
void EventManager::ExcuteEvent_RoundEnd(int64_t pid) {
    m_EventRoundEnd(pid);
}
void EventManager::ExcuteEvent_GameEnd() {
    m_EventGameEnd();
}
void EventManager::ExcuteEvent_GameStart() {
    m_EventGameStart();
}
void EventManager::ExcuteEvent_RounStart() {
    m_EventRoundStart();
}
void EventManager::ExcuteEvent_OpponentRounStart() {
    m_EventOpponentRoundStart();
}

// Empties all eleven events, whoever registered. Listeners that are still needed must register
// again afterwards, and a newly added event needs its own line here, or its handlers would outlive
// the call.
void EventManager::Clear() {
    m_EventViewChange.clear();
    m_EventMovePlayer.clear();
    m_EventMoveAnimationPlayer.clear();
    m_EventShotStep.clear();
    m_EventCameraRotation.clear();
    m_EventRotationPlayer.clear();
    m_EventRoundEnd.clear();
    m_EventGameEnd.clear();
    m_EventGameStart.clear();
    m_EventRoundStart.clear();
    m_EventOpponentRoundStart.clear();
}

}  // namespace archery
