#pragma once

// Converts between bytes and their hexadecimal form in the tests' expected values: "00ff12".

#include "net/engine/Bytes.h"

namespace archery {

inline std::string hex(ByteView bytes) {
    std::string text;
    for (const uint8_t byte : bytes) text += {"0123456789abcdef"[byte >> 4], "0123456789abcdef"[byte & 15]};
    return text;
}

inline Bytes fromHex(std::string_view text) {
    Bytes bytes;
    for (size_t i = 0; i + 1 < text.size(); i += 2)
        bytes.push_back(static_cast<uint8_t>(std::stoi(std::string(text.substr(i, 2)), nullptr, 16)));
    return bytes;
}

}  // namespace archery
