#pragma once

// The way out of a field that cannot go on: the server hears that the player leaves, the player is back in the
// lobby and hears why.

#include <functional>

#include "engine/object/Routine.h"
#include "net/game/ErrorCode.h"

namespace archery {

// Ends when the player has waited a minute for an answer that a hunt needs.
engine::Routine outwaitServer(std::function<bool()> isAwaited);

void leaveField(const std::function<void()>& goHome,
                EErrorCode reason = EErrorCode::COMMON_LAUNCHER_IS_NOT_LAUNCH);  // it cannot be reached

}  // namespace archery
