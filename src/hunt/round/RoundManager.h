#pragma once

// Conducts a hunt: leads from the lobby into it, switches its rounds on and off for touch, archer and camera, and
// clears up behind all that took part. It is the one hunting ground too, and keeps the scores.

#include "core/MonoSingleton.h"
#include "hunt/round/RoundGround.h"
#include "hunt/round/RoundScores.h"

namespace archery {

inline namespace GS2CProtocolData {
struct CNotifyFieldStartInfo;
struct CStartHuntingRoundAck;
}  // namespace GS2CProtocolData

class RoundManager : public SceneSingleton<RoundManager, RoundGround>, public RoundScores {
public:
    void OnAwake() override;

    int64_t MatchRoomID = 0;  // the server's id of the field
    // From the lobby to the ready phase. False when the stage of a solo hunt is not the loaded one.
    bool StartInGameReady(EGameMode mode, int stageID);
    int32_t GetTargetStageID();  // the stage asked for, once
    // Without a server: the player as the account knows them, in a duel against a guest who is their equal.
    void SetPlayerInfo();
    void SetActiveRound(bool isActive, bool isActiveScene);
    void StartRound();
    void EndGame();  // for all that takes part in it

    void Clear(bool isAll);  // between games; all: forgets the stage and its map too
    void CrearStageInfo();

private:
    void followServer();
    void OnNotifyFieldStartInfo(const CNotifyFieldStartInfo& info) const;
    void OnStartHuntingRoundAck(const CStartHuntingRoundAck& ack);
    void clearHunt();

    int32_t m_TargetStageID = 0;
};

}  // namespace archery
