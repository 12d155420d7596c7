#pragma once

// Links the player with accounts of sign-in services, so that they can play on another device, too. If an account is
// already linked with another player, the user is asked which of the two players to continue as.

#include "engine/base/Signal.h"
#include "net/game/ProfileInfos.h"

namespace archery::AccountLinking {

inline engine::Signal<> OnLinked;  // this player is linked with one more account

void Start(EPlatformType type);  // signs in with that service first
// Asks the server to link the account that is signed in with this service. If it is linked with another player, the
// game switches to that player.
void Link(EPlatformType type);
void SignOut(EPlatformType type);

void assignHandlers(engine::Tracked* owner);  // the handlers are removed with their owner

}  // namespace archery::AccountLinking
