#pragma once

#include "engine/base/Singleton.h"
#include "net/game/ProtocolEnums.h"

namespace archery {

// When the game may remind the player. The game server keeps it.
class PushManager : public engine::Singleton<PushManager> {
public:
    EPushConfigLevel CurrentPushConfigLevel = EPushConfigLevel::None;
};

}  // namespace archery
