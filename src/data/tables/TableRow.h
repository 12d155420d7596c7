#pragma once

// What the rows of the design tables are made of: plain structs whose fields are the table's columns,
// of the types int32_t, int16_t, uint8_t, bool, TableText and DateTime. Name and Desc columns hold
// term keys, not texts.

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/DateTime.h"
#include "engine/base/Fields.h"

namespace archery {

using namespace engine;

// A text column. It is absent when the record ended before its column, which differs from empty.
class TableText : public std::string {
public:
    TableText() = default;
    template <std::convertible_to<std::string_view> Text>
    TableText(const Text& text) : std::string(std::string_view(text)), m_isAbsent(false) {}

    bool isAbsent() const { return m_isAbsent; }

private:
    bool m_isAbsent = true;
};

}  // namespace archery
