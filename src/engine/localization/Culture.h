#pragma once

// How a language writes numbers. Cultures are constants; pass them by value.

#include <string_view>

namespace engine {

struct Culture {
    std::string_view language;  // "German"; empty for the invariant culture
    std::string_view code;      // "de"
    std::string_view decimalSeparator = ".";
    std::string_view groupSeparator = ",";
    std::string_view percent = "%";  // what follows the number

    // Unknown languages get the invariant culture.
    static Culture ofLanguage(std::string_view name);
    static Culture ofCode(std::string_view code);  // with or without a region: "de", "de-AT"
};

}  // namespace engine
