#pragma once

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

// "4D-86-31": for failure texts, which show no more than the first 64 bytes.
std::string hexPairs(ByteView bytes, size_t limit = 64);

}  // namespace archery
