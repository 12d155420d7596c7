#pragma once

// What a hunt computes with, brought into the range that it can compute with. The front does so with every
// message that opens a field or a round, before anybody hears of it.

#include "net/game/GS2CProtocolData.h"

namespace archery {

void keepUsable(CReadyToStartFieldReq& field);
void keepUsable(CStartHuntingRoundAck& round);

}  // namespace archery
