#pragma once

// From the duel button to the duel: an opponent is found, and each player chooses an animal.

#include "ingame/field/PhaseHuntReady.h"

namespace archery {

inline namespace GS2CProtocolData {
struct CCancelMatchingAck;
struct CNotifyFieldStartInfo;
}  // namespace GS2CProtocolData

class PhaseInGameDuelReady : public PhaseHuntReady {
public:
    CommonDefine::Phase Id() const override { return CommonDefine::Phase::InGameDuelReady; }

protected:
    void OnEnter() override;
    void OnLeave() override;
    bool accepts(const CReadyToStartFieldReq& field) const override;
    bool LoadGround(int32_t stageID) override;
    Routine begin(Field field) override;
    bool isServerAwaited() const override;
    void OnFieldEndInfo() override;
    void leave(EErrorCode reason) override;

private:
    void OnCancelMatchingAck(const CCancelMatchingAck& ack);
    void OnNotifyFieldStartInfo(const CNotifyFieldStartInfo& info);
    Routine search();
    Routine showOpponent();

    RoutineSlot m_showOpponent;
};

}  // namespace archery
