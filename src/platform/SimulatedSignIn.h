#pragma once

// Simulated sign-ins from the settings ("Facebook:ann"), to try account linking without a real service. Every sign-in
// succeeds at once as that user, whose name is marked as a test.

#include "platform/PlatformServices.h"

namespace archery {

// Services that are not in the list are missing.
PlatformServices simulatedSignIn(const std::vector<std::string>& accounts);

}  // namespace archery
