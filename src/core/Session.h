#pragma once

// Signals for the end of a player's session and of a hunt. Classes that keep data of either clear it themselves:
//
//     Session::OnLogout.add(this, [this] { Clear(); });

#include "engine/base/Signal.h"

namespace archery::Session {

inline engine::Signal<> OnLogout;
inline engine::Signal<> OnGameClear;  // between two hunts

}  // namespace archery::Session
