#pragma once

// Base of the ready phases of solo hunt and duel. The server opens a field (the hunt on the server), then ground,
// archer and players get ready. The subclasses define how a field is requested and how the hunt begins on it.
//
//     the game                    the server
//     JoinStageReq
//                                 JoinStageAck, with an error code if it refuses
//                                 ReadyToStartFieldReq: ground, players, and in a solo hunt the animals
//     ReadyToStartFieldAck        once all has loaded; in a duel with the chosen lure
//                                 NotifyFieldStartInfo: the clock runs
//
// If anything goes wrong, the player returns to the lobby and is told why. A field that arrives when nobody waits for
// it any more is ignored.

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

    virtual bool accepts(const CReadyToStartFieldReq& field) const = 0;
    virtual bool LoadGround(int32_t /*stageID*/) { return true; }  // false: there is no such ground
    virtual Routine begin(Field field) = 0;                        // all is loaded, the archer is in place

    virtual bool isServerAwaited() const;  // the player can do nothing but wait
    virtual void OnFieldEndInfo();         // the server ended the field before the hunt began
    virtual void leave(EErrorCode reason);

    void OnEnter() override;
    void OnLeave() override;

    bool hasField() const { return m_hasField; }
    bool isLoading() const { return m_ReadytoStartCoroutine.isRunning(); }
    static void goHome();
    void leaveFieldSilently();  // leaves the field because loading failed; shows no message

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
