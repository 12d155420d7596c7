/*
 * Converts between comma-separated text and lists of integers.
 */
#include "player/account/NumberList.h"

#include <algorithm>

#include "data/tables/TableParser.h"

namespace archery {

std::vector<int32_t> ParseNumberList(std::string_view text) {
    std::vector<int32_t> numbers;
    for (Pieces pieces(text, ","); const auto piece = pieces.next();) {
        // The try sits inside the loop, so a bad piece costs only itself: "7,x,9,7" gives 7 and 9.
        try {
            int32_t number = 0;
            readField(*piece, number);
            if (std::find(numbers.begin(), numbers.end(), number) == numbers.end()) numbers.push_back(number);
        } catch (const FieldError&) {
        }
    }
    return numbers;
}

std::string FormatNumberList(const std::vector<int32_t>& numbers) {
    std::string text;
    // The comma goes before each number but the first; an empty list gives empty text.
    for (const int32_t number : numbers) text += (text.empty() ? "" : ",") + std::to_string(number);
    return text;
}

}  // namespace archery
