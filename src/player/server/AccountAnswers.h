#pragma once

// Answers and notices about the player's own name and reminders. Pages that show any of it listen here.

#include "engine/base/Signal.h"
#include "net/game/ProtocolEnums.h"

namespace archery::AccountAnswers {

inline engine::Signal<> OnNickName;                   // the player has a new name
inline engine::Signal<EPushConfigLevel> OnPushLevel;  // when reminders may come
inline EPushConfigLevel CurrentPushConfigLevel = EPushConfigLevel::None;

void assignHandlers(engine::Tracked* owner);  // taken back with the owner

}  // namespace archery::AccountAnswers
