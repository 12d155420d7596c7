#pragma once

// The way into a hunt: the server names a field, then ground, archer and players get ready. Base of the ready
// phases of solo hunt and duel, which say how a field is asked for and how the hunt begins on it.
//
//     the game                    the server
//     JoinStageReq
//                                 JoinStageAck, or why not
//                                 ReadyToStartFieldReq: ground, players, and in a solo hunt the animals
//     ReadyToStartFieldAck        once all has loaded; in a duel with the chosen lure
//                                 NotifyFieldStartInfo: the clock runs
//
// Whatever goes wrong leads back to the lobby, where the player hears why. A field that comes when nobody waits
// for it any more starts nothing.

#include "net/game/ErrorCode.h"
#include "phases/PhaseBase.h"

namespace archery {

inline namespace GS2CProtocolData {
struct CJoinStageAck;
struct CReadyToStartFieldReq;
}  // namespace GS2CProtocolData

class PhaseHuntReady : public PhaseBase {
protected:
    using Field = std::shared_ptr<CReadyToStartFieldReq>;

    virtual bool isFor(const CReadyToStartFieldReq& field) const = 0;
    virtual bool LoadGround(int32_t /*stageID*/) { return true; }  // false: there is none
    virtual Routine begin(Field field) = 0;                        // all is loaded, the archer stands there

    virtual bool isServerAwaited() const;  // the player can do nothing meanwhile
    virtual void OnFieldEndInfo();         // the server has not waited until the hunt began
    virtual void leave(EErrorCode reason);

    void OnEnter() override;
    void OnLeave() override;

    bool hasField() const { return m_hasField; }
    bool isLoading() const { return m_ReadytoStartCoroutine.isRunning(); }
    static void goHome();
    void giveBackField();  // what the hunt needs could not be loaded; the player hears of it otherwise

private:
    void OnJoinStageAck(const CJoinStageAck& ack);
    void OnReadyToStartFieldReq(const Field& field);
    Routine ReadyToStartCoroutine(Field field);
    Routine watchServer();

    bool m_hasField = false;
    RoutineSlot m_ReadytoStartCoroutine;
    RoutineSlot m_watchServer;
};

}  // namespace archery
