#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace archery {

// The client's build as the servers know it: "1.01.01.000007".
class CBuildVersion {
public:
    CBuildVersion() = default;
    explicit CBuildVersion(std::string_view text);  // throws a runtime_error for invalid text

    // Reads three or four numbers separated by dots and ignores the rest. Returns false for invalid text.
    bool Create(std::string_view text);
    std::string ToDetailString() const;

    uint8_t PreVersion = 0;
    uint8_t MajorVersion = 0;
    int16_t MinorVersion = 0;
    int32_t BuildNum = 0;
};

}  // namespace archery
