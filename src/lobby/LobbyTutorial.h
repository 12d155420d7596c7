#pragma once

#include "net/game/ProtocolEnums.h"

namespace archery {

// Where the tutorial leads the player on the home page.
struct LobbyGuidance {
    ETutorialStep step = ETutorialStep::None;  // none: no coach mark
    bool isPlayGlowing = false, isDuelGlowing = false;
};

// The step that comes next and can be taken now. Steps that lead nowhere are recorded as done on the way, so that
// nobody waits for them.
LobbyGuidance NextGuidance();

}  // namespace archery
