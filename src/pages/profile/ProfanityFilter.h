#pragma once

// Finds offensive player names, which other players must not see.

#include <string_view>

namespace archery::ProfanityFilter {

// True if the name contains none of the words in "Profile/ForbiddenWords", not even with capitals, digits in place of
// letters, or other characters in between.
bool IsClean(std::string_view name);

}  // namespace archery::ProfanityFilter
