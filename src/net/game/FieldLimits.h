#pragma once

// Limits the values in a received message to a range that the hunt can compute with. CNetworkManager calls this for
// every message that starts a field or a round, before any listener gets the message.

#include "net/game/GS2CProtocolData.h"

namespace archery {

void sanitize(CReadyToStartFieldReq& field);
void sanitize(CStartHuntingRoundAck& round);

}  // namespace archery
