#pragma once

// Links the player with accounts of sign-in services, so that another device finds them there. An account that belongs
// to another player already leads to the question who to play as.

#include "engine/base/Signal.h"
#include "net/game/ProfileInfos.h"

namespace archery::AccountLinking {

inline engine::Signal<> OnLinked;  // this player is linked with one more account

void Start(EPlatformType type);  // signs in there first
// Asks the server to link the account that is signed in there. If it is another player's, the game goes on as them.
void Link(EPlatformType type);
void SignOut(EPlatformType type);

void assignHandlers(engine::Tracked* owner);  // taken back with the owner

}  // namespace archery::AccountLinking
