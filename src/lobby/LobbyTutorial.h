#pragma once

// Where the tutorial leads the player on the home page.

#include "net/game/ProfileInfos.h"

namespace archery {

struct LobbyGuidance {
    ETutorialStep step = ETutorialStep::None;  // none: no coach mark
    ETutorialStep done = ETutorialStep::None;  // the last one behind the player, also when it leads nowhere now
    bool isPlayGlowing = false, isDuelGlowing = false;
};

// The step that comes next and can be taken now. It only tells: whoever leads the player there records what is done,
// so that nobody waits for a step that leads nowhere.
LobbyGuidance NextGuidance();

bool ValidCheckDisPlayPopup();  // while beginners are guided the home page shows no popups

}  // namespace archery
