#pragma once

// Byte arrays and views, used for everything that is sent and received.

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace archery {

using Bytes = std::vector<uint8_t>;
using ByteView = std::span<const uint8_t>;

inline ByteView byteView(std::string_view text) {
    return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}

// Bytes as text like "4D-86-31", for error messages; cut off after `limit` bytes.
std::string hexPairs(ByteView bytes, size_t limit = 64);

}  // namespace archery
