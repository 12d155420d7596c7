#pragma once

#include <string_view>

namespace archery::UIUtility {

// Lets the player send an invitation to somebody. Does nothing if the settings name no invite page.
void SendShare(std::string_view tag, std::string_view token);

}  // namespace archery::UIUtility
