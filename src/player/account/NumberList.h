#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace archery {

// Parses a list such as "7,9". Skips pieces that are no numbers, and repeated numbers.
std::vector<int32_t> ParseNumberList(std::string_view text);
std::string FormatNumberList(const std::vector<int32_t>& numbers);

}  // namespace archery
