#pragma once

// Where the tutorial leads the player on the home page.

#include "net/game/ProfileInfos.h"

namespace archery {

struct LobbyGuidance {
    ETutorialStep step = ETutorialStep::None;  // none: no coach mark
    ETutorialStep done = ETutorialStep::None;  // the last step completed, or skipped because it cannot be taken now
    bool isPlayGlowing = false, isDuelGlowing = false;
};

// Returns the next tutorial step that can be taken now. Changes nothing itself: the caller has to store `done`, so that
// skipped steps do not come back.
LobbyGuidance NextGuidance();

bool ValidCheckDisPlayPopup();  // true: the tutorial keeps popups off the home page

}  // namespace archery
