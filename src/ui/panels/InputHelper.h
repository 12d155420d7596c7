#pragma once

// The one place where the game reads raw touches and keys.

#include <vector>

#include "engine/base/Math.h"

namespace archery::InputHelper {

bool IsPressUp();            // no finger on the screen
bool IsPressed();            // a finger went down this frame
bool IsPress();              // a finger is on the screen
int FingerCount();           // on the screen
bool IsMouse();              // the first touch is the mouse button
bool IsPressedBackButton();  // the back key (Escape) went down this frame
bool IsPressedSpace();
engine::Vec2 Axes();      // of the arrow keys: right and up are 1
engine::Vec3 TouchPos();  // of the first touch in pixels; zero without one
std::vector<engine::Vec3> TouchPosArray();
engine::Vec3 MousePos();
// The same as fractions of the screen, 0 to 1.
engine::Vec3 TouchPos01();
engine::Vec3 MousePos01();

}  // namespace archery::InputHelper
