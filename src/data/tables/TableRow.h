#pragma once

// Basics of the row types of the design tables. A row type is a plain struct; each field is a column of the table, of
// type int32_t, int16_t, uint8_t, bool, TableText or DateTime. Name and Desc columns contain term keys, not texts,
// except for the names of settings and of computer opponents.

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/DateTime.h"
#include "engine/base/Fields.h"

namespace archery {

using namespace engine;

// A text column. isAbsent() is true when the record ended before this column; an empty text is not absent.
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
