#pragma once

// Names that other players must not be shown.

#include <string_view>

namespace archery::ProfanityFilter {

// Whether other players can be shown this name: it has none of the words in "Profile/ForbiddenWords", also not
// with capitals, digits for letters or signs between them.
bool IsClean(std::string_view name);

}  // namespace archery::ProfanityFilter
