#pragma once

// Answers and notices about the player's own account: name, reminders and linked accounts of sign-in services.
// Pages that show any of it listen here.

#include "engine/base/Signal.h"
#include "net/game/ProfileInfos.h"

namespace archery::AccountAnswers {

inline engine::Signal<> OnNickName;                   // the player has a new name
inline engine::Signal<EPushConfigLevel> OnPushLevel;  // when reminders may come
inline engine::Signal<> OnLinked;                     // this player is linked with one more account
// The account that was to be linked belongs to this player already.
inline engine::Signal<const CInterlockedPlatformPlayerInfo&> OnLinkedToOther;

void assignHandlers(engine::Tracked* owner);  // taken back with the owner

}  // namespace archery::AccountAnswers
