#pragma once

// Leaves a hunt or duel that cannot go on: informs the server, returns to the lobby and tells the player why.

#include <functional>

#include "engine/object/Routine.h"
#include "net/game/ErrorCode.h"

namespace archery {

// Finishes when `isAwaited` has been true for `patience` seconds. After a minute, the server counts as unreachable.
engine::Routine waitForServerTimeout(std::function<bool()> isAwaited, float patience = 60);

void leaveField(const std::function<void()>& goHome,
                EErrorCode reason = EErrorCode::COMMON_LAUNCHER_IS_NOT_LAUNCH);  // the server cannot be reached

}  // namespace archery
