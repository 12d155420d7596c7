#pragma once

// Tells the player on the home page how a duel ended without them, because they were away or not ready in time.

namespace archery {

void showMissedDuel();

}  // namespace archery
