#pragma once

// Sign-ins that only the settings know, to try account linking without any service: "Facebook:ann". Whoever signs in is
// that person at once, and every name says that it is a test.

#include "platform/PlatformServices.h"

namespace archery {

// Services that are not named stay absent.
PlatformServices simulatedSignIn(const std::vector<std::string>& accounts);

}  // namespace archery
