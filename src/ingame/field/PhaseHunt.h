#pragma once

// Base of the phases of solo hunt and duel. A hunt is played shot by shot: the archer gets ready, the player shoots,
// the next shot follows, until the server ends the field (the hunt on the server). The subclasses define what happens
// at the field's start and end.
//
// Only the server ends a field. If the player waits too long for that, they leave the field.

#include "ingame/display/PanelIngameAim.h"
#include "phases/PhaseBase.h"

namespace archery {

class PhaseHunt : public PhaseBase {
protected:
    virtual PanelIngameAim* display() const = 0;
    virtual void openDisplay() = 0;
    virtual void prepareShot(bool /*isFirst*/) {}
    virtual void onArcherReady(bool /*isFirst*/) {}  // archer and camera are in place
    virtual Routine endField() = 0;
    virtual bool isReportAwaited() const;  // the round's end is reported, and the server has yet to answer
    virtual void MovePhaseMain();          // to the lobby, without a result
    void GameEnd();                        // to the result page

    void OnEnter() override;
    void OnLeave() override;
    virtual Routine StartGameCoroutine();

    void PlayRound(bool isFirst);
    void startProcessingTurn();  // restarts ProcessingTurnCoroutine with the current state
    void stopShotRoutines();
    bool isFieldOver() const;

    bool m_isTimeOut = false;
    bool m_isAllExcape = false;  // all animals are gone, and the server was told so

private:
    Routine PlayRoundCoroutine(bool isFirst);
    Routine UpdateCoroutine();
    Routine ProcessingTurnCoroutine();
    Routine watchServer();
    Routine showDelays();
    bool isServerAwaited() const;
    void checkProgress();

    bool m_isNextRoundProcess = false;  // a shot is over, and the next may begin
    bool m_isGameEnd = false;
    RoutineSlot m_ProcessingTurnCoroutine;
    RoutineSlot m_PlayRoundCoroutine;
};

}  // namespace archery
