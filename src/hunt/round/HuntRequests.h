#pragma once

#include "player/server/ServerRequests.h"

namespace archery {

// What a hunt tells the server, where the hunt itself changes with it.
class HuntRequests : public ServerRequests {
public:
    static void SendReadyToStartFieldAck(int32_t chosenTargetAnimalID);
    static void StartHuntingRoundReq();
    // How the player's round ended, once a round. Spawn id 0: no animal was killed, all are gone.
    static void SendKilledAnimalInfo(int16_t spawnID, EShotType type, int32_t damage, float distance);
};

}  // namespace archery
