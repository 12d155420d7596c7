#pragma once

// What the game knows of a player ends with their session, what it knows of a hunt with the hunt. Whoever keeps
// something of either forgets it by itself:
//
//     Session::OnLogout.add(this, [this] { Clear(); });

#include "engine/base/Signal.h"

namespace archery::Session {

inline engine::Signal<> OnLogout;
inline engine::Signal<> OnGameClear;  // between two hunts

}  // namespace archery::Session
