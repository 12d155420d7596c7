#pragma once

#include <string_view>

namespace archery::UIUtility {

// Offers the player to send somebody an invitation. Nothing without an invite page in the settings.
void SendShare(std::string_view tag, std::string_view token);

}  // namespace archery::UIUtility
