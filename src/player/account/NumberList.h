#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace archery {

// "7,9" as numbers: pieces that are none are left out, and so are repetitions.
std::vector<int32_t> ParseNumberList(std::string_view text);
std::string FormatNumberList(const std::vector<int32_t>& numbers);

}  // namespace archery
