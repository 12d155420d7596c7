#pragma once

#include "net/game/GS2CProtocolData.h"
#include "phases/PhaseBase.h"

namespace archery {

// From the play button to the hunt: asks the server for a field and gets ground, archer and animals ready, while
// the lobby is still to be seen. A field that comes when nobody waits for it any more starts nothing.
class PhaseInGameReady : public PhaseBase {
public:
    CommonDefine::Phase Id() const override { return CommonDefine::Phase::InGameReady; }

protected:
    void OnEnter() override;
    void OnLeave() override;

private:
    using Field = std::shared_ptr<CReadyToStartFieldReq>;

    void OnJoinStageAck(const CJoinStageAck& ack);
    void OnReadyToStartFieldReq(const Field& field);
    void OnFieldEndInfo();
    Routine ReadyToStartCoroutine(Field field);
    Routine limitTime();
    void leave(EErrorCode reason);

    RoutineSlot m_ReadytoStartCoroutine;
    RoutineSlot m_timeLimit;
};

}  // namespace archery
