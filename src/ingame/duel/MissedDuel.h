#pragma once

// A duel may be decided without the player: they were away, or not ready in time. They read so once they are home.

namespace archery {

void tellMissedDuel();

}  // namespace archery
