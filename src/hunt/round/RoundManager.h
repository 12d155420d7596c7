#pragma once

// Controls a hunt: starts it from the lobby, switches touch, archer and camera on and off for its rounds, and cleans up
// after it. It is also the current HuntingGround and keeps the scores.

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
    // Leaves the lobby for the phase that prepares the hunt. False if a solo hunt's stage is not the loaded one.
    bool StartInGameReady(EGameMode mode, int stageID);
    int32_t GetTargetStageID();  // returns the requested stage and resets it to 0
    // For hunts without a server: registers the player as the account knows them, and in a duel a guest with the same
    // equipment as opponent.
    void SetPlayerInfo();
    void SetActiveRound(bool isActive, bool isActiveScene);  // isActiveScene: also shows the ground
    void StartRound();
    void EndGame();  // stops camera, effects, archer, spawning and ambient sound

    void Clear(bool isAll);  // between hunts; isAll: also forgets the stage and its map
    void CrearStageInfo();

private:
    void followServer();
    void OnNotifyFieldStartInfo(const CNotifyFieldStartInfo& info) const;
    void OnStartHuntingRoundAck(const CStartHuntingRoundAck& ack);
    void clearHunt();

    int32_t m_TargetStageID = 0;
};

}  // namespace archery
