#pragma once

// A hunt, stroke by stroke: the archer gets ready, the player shoots, the next stroke follows, until the server
// ends the field. Base of the phases of solo hunt and duel, which say what the field's start and end mean.
//
// The server decides about the end. Whoever waits for it too long leaves the field.

#include "ingame/display/PanelIngameAim.h"
#include "phases/PhaseBase.h"

namespace archery {

class PhaseHunt : public PhaseBase {
protected:
    virtual PanelIngameAim* display() const = 0;
    virtual void openDisplay() = 0;
    virtual void prepareStroke(bool /*isFirst*/) {}
    virtual void onArcherReady(bool /*isFirst*/) {}  // and the camera behind them
    virtual Routine endField() = 0;
    virtual bool isReportAwaited() const;  // how the player's round ended; the server answers with its end
    virtual void MovePhaseMain();          // without a result
    void GameEnd();                        // to the result

    void OnEnter() override;
    void OnLeave() override;
    virtual Routine StartGameCoroutine();

    void PlayRound(bool isFirst);
    void startProcessingTurn();  // anew, with what is true now
    void stopStroke();
    bool isFieldOver() const;

    bool m_isTimeOut = false;
    bool m_isAllExcape = false;  // so the server was told

private:
    Routine PlayRoundCoroutine(bool isFirst);
    Routine UpdateCoroutine();
    Routine ProcessingTurnCoroutine();
    Routine watchServer();
    bool isServerAwaited() const;
    void checkStroke();

    bool m_isNextRoundProcess = false;  // a stroke is over, and the next may begin
    bool m_isGameEnd = false;
    RoutineSlot m_ProcessingTurnCoroutine;
    RoutineSlot m_PlayRoundCoroutine;
};

}  // namespace archery
