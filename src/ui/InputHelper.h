#pragma once

// The one place where the game reads raw touches and the back key.

#include <vector>

#include "engine/base/Math.h"

namespace archery::InputHelper {

bool IsPressUp();            // no finger on the screen
bool IsPressed();            // a finger went down this frame
bool IsPress();              // a finger is on the screen
bool IsPressedBackButton();  // the back key (Escape) went down this frame
engine::Vec3 TouchPos();     // of the first touch in pixels; zero without one
std::vector<engine::Vec3> TouchPosArray();

}  // namespace archery::InputHelper
