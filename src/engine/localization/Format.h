#pragma once

// Formats texts with placeholders, whether they come from the code or from a term sheet written by somebody else:
//
//     formatText(culture, "{0} of {1:n0} ({2:0.##})", "Deer", 12000, 1.5f)
//
// Formats: none, "D6" (whole numbers, at least six digits), "n0" (thousands grouped, 0 decimals) and patterns of '0',
// '#', ',' and '.'. "{{" and "}}" stand for single braces. Any failure (an unknown format, a missing argument, an open
// brace) gives an empty text.

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/localization/Culture.h"

namespace engine {

class FormatArgument {
public:
    template <std::integral T>
    requires(!std::same_as<T, bool> && !std::same_as<T, char>) FormatArgument(T value) {
        if constexpr (std::unsigned_integral<T>)
            m_value = static_cast<uint64_t>(value);
        else
            m_value = static_cast<int64_t>(value);
    }
    FormatArgument(float value) : m_value(value) {}
    FormatArgument(double value) : m_value(value) {}
    FormatArgument(std::string value) : m_value(std::move(value)) {}
    FormatArgument(std::string_view value) : m_value(std::string(value)) {}
    FormatArgument(const char* value) : m_value(std::string(value)) {}

    bool isText() const { return std::holds_alternative<std::string>(m_value); }
    bool isWhole() const { return m_value.index() < 2; }
    const auto& value() const { return m_value; }

private:
    // isWhole() relies on this order: the whole numbers come first.
    std::variant<int64_t, uint64_t, float, double, std::string> m_value;
};

// Rounds halves away from zero. NaN and infinity are written as 0.
std::string formatNumber(const Culture& culture, const FormatArgument& number, std::string_view format = {});

std::string formatTextWith(const Culture& culture, std::string_view text, const std::vector<FormatArgument>& arguments);

template <class... Arguments>
std::string formatText(const Culture& culture, std::string_view text, const Arguments&... arguments) {
    return formatTextWith(culture, text, {FormatArgument(arguments)...});
}

}  // namespace engine
