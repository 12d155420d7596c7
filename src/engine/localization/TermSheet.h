#pragma once

// A term sheet as translators edit it: UTF-8 text of comma-separated cells. The first row names the
// columns: the key, then one language each. Cells may stand in double quotes and then hold commas,
// line breaks and doubled quotes. Rows without a key are skipped.

#include <map>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The message names the line and what is wrong there.
struct TermSheetError : std::runtime_error {
    TermSheetError(int line, std::string_view reason);
};

struct TermSheet {
    std::vector<std::string> languages;
    std::map<std::string, std::vector<std::string>, std::less<>> terms;  // one text per language, by key

    static TermSheet parse(std::string_view text);
};

}  // namespace engine
