/*
 * Writes numbers in the style of a culture and fills them into texts with placeholders.
 * formatTextWith() cuts out the placeholders, formatPlaceholder() picks the argument, and
 * formatArgument() turns the number into a Decimal and the format into a Layout, from which
 * write() makes the text. Rounding and padding work on decimal digits, not on binary values. A bad
 * format or index travels up as nullopt, and the public functions turn it into an empty text.
 */
#include "engine/localization/Format.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <optional>

namespace engine {

namespace {

constexpr int MostDigits = 99;  // largest width or precision that a format may ask for

// A number as plain decimal digits, so that every format rounds what a reader would see: the float
// 0.285 becomes 0.29 although its binary value lies a little below.
struct Decimal {
    // set() clears it for zero, so "-0" does not appear.
    bool isNegative = false;
    std::string whole;     // without leading zeros; empty for 0
    std::string fraction;  // without trailing zeros

    static Decimal from(const FormatArgument& argument);
    void set(const std::string& digits, size_t decimals);
    void round(size_t decimals);
};

// Expects a value that is not negative. The float 0.285 has no whole digits, so 7 significant
// digits mean 7 decimals: "0.2850000", which hides the binary error. Infinity and NaN become "0".
std::string plainDigits(double value, int significantDigits) {
    if (!std::isfinite(value)) return "0";
    // Zero has no logarithm, so it is treated as a number with one whole digit.
    const int wholeDigits = value == 0 ? 1 : static_cast<int>(std::floor(std::log10(value))) + 1;
    const int decimals = std::clamp(significantDigits - wholeDigits, 0, 30);
    // Enough for the largest double, which has 309 digits before the point and gets no decimals
    // here.
    char digits[400];
    return {digits, std::to_chars(digits, digits + sizeof digits, value, std::chars_format::fixed, decimals).ptr};
}

Decimal Decimal::from(const FormatArgument& argument) {
    Decimal result;
    std::string digits = std::visit(
        [&]<class T>(const T& value) -> std::string {
            if constexpr (std::same_as<T, std::string>) {
                return {};
            } else {
                result.isNegative = value < 0;
                // Removes the sign from the text, because negating the smallest integer would
                // overflow.
                if constexpr (std::integral<T>)
                    return std::to_string(value).substr(result.isNegative ? 1 : 0);
                else
                    return plainDigits(std::abs(value), std::same_as<T, float> ? 7 : 15);
            }
        },
        argument.value());
    const size_t point = digits.find('.');
    if (point != digits.npos) digits.erase(point, 1);
    // The point is already erased here: "12.50" has become "1250" with the point at 2, which
    // leaves 4 - 2 = 2 decimals.
    result.set(digits, point == digits.npos ? 0 : digits.size() - point);
    return result;
}

// Splits the digits so that the last `decimals` of them form the fraction; there must be at least
// that many. If nothing but zeros is found, npos is cut to the size in the whole part and wraps to
// 0 in the fraction, and both become empty.
void Decimal::set(const std::string& digits, size_t decimals) {
    whole = digits.substr(0, digits.size() - decimals);
    whole.erase(0, std::min(whole.find_first_not_of('0'), whole.size()));
    fraction = digits.substr(digits.size() - decimals);
    fraction.resize(fraction.find_last_not_of('0') + 1);
    if (whole.empty() && fraction.empty()) isNegative = false;
}

// Rounds half away from zero, as the sign is kept apart: 0.285 with two decimals becomes "028",
// then "029", thus 0.29.
void Decimal::round(size_t decimals) {
    if (fraction.size() <= decimals) return;
    // The extra zero in front takes the last carry and stops the loop below. With one decimal,
    // 9.99 gives "099", which becomes "100" and thus 10.
    std::string digits = '0' + whole + fraction.substr(0, decimals);
    if (fraction[decimals] >= '5') {
        size_t i = digits.size() - 1;
        for (; digits[i] == '9'; --i) digits[i] = '0';
        ++digits[i];
    }
    set(digits, decimals);
}

// The defaults serve an argument without a format: at least one whole digit, no groups, and
// decimals as they are, up to 99.
struct Layout {
    size_t leastWhole = 1;
    size_t leastDecimals = 0;
    size_t mostDecimals = MostDigits;
    bool isGrouped = false;
};

std::string write(const Culture& culture, Decimal number, const Layout& layout) {
    // Must come before the padding, since rounding can add a whole digit and drop trailing zeros.
    number.round(layout.mostDecimals);
    if (number.whole.size() < layout.leastWhole) number.whole.insert(0, layout.leastWhole - number.whole.size(), '0');
    if (number.fraction.size() < layout.leastDecimals) number.fraction.resize(layout.leastDecimals, '0');

    std::string text = number.isNegative ? "-" : "";
    for (size_t i = 0; i < number.whole.size(); ++i) {
        // Counts the digits that remain: in 1234567 a separator goes before the digits at 1 and 4,
        // where 6 and 3 are left. Padded zeros are grouped as well.
        if (layout.isGrouped && i > 0 && (number.whole.size() - i) % 3 == 0) text += culture.groupSeparator;
        text += number.whole[i];
    }
    if (!number.fraction.empty()) text.append(culture.decimalSeparator).append(number.fraction);
    return text;
}

// "D6" or "n0".
std::optional<Layout> standardLayout(std::string_view format, bool isWhole) {
    // Reads the first character unchecked; formatArgument() calls this with a format that is not
    // empty.
    const char kind = format[0];
    std::optional<size_t> digits;
    if (format.size() > 1) {
        size_t count = 0;
        const auto [end, error] = std::from_chars(format.data() + 1, format.data() + format.size(), count);
        if (error != std::errc{} || end != format.data() + format.size() || count > MostDigits) return std::nullopt;
        digits = count;
    }
    // "D6" writes 42 as 000042. "D0" acts like "D1", so that zero does not vanish. A fractional
    // type with "D" ends in nullopt below.
    if ((kind == 'D' || kind == 'd') && isWhole) return Layout{.leastWhole = std::max<size_t>(digits.value_or(1), 1)};
    if (kind == 'N' || kind == 'n') {
        const size_t decimals = digits.value_or(2);
        return Layout{.leastDecimals = decimals, .mostDecimals = decimals, .isGrouped = true};
    }
    return std::nullopt;
}

// "0.##", "#,#", "0000": '0' is always shown, '#' only where there is a digit.
std::optional<Layout> patternLayout(std::string_view format) {
    if (format.find_first_not_of("0#,.") != format.npos) return std::nullopt;
    const size_t point = std::min(format.find('.'), format.size());
    const std::string_view whole = format.substr(0, point);
    // Without a point, the start is limited to the end of the format, as substr() throws beyond
    // it. No decimals then remain, and the number is rounded to a whole one.
    const std::string_view decimals = format.substr(std::min(point + 1, format.size()));
    if (decimals.find_first_of(".,") != decimals.npos) return std::nullopt;

    const size_t firstZero = std::min(whole.find('0'), whole.size());
    const std::string_view shown = whole.substr(firstZero);
    // From the first '0' on, each place is shown, commas not counted: "0,000" asks for four
    // digits, "#,##0" for one and "#,#" for none, so that zero becomes an empty text.
    return Layout{.leastWhole = shown.size() - static_cast<size_t>(std::count(shown.begin(), shown.end(), ',')),
                  .leastDecimals = decimals.rfind('0') + 1,
                  .mostDecimals = decimals.size(),
                  .isGrouped = whole.find(',') != whole.npos};
}

std::optional<std::string> formatArgument(const Culture& culture, const FormatArgument& argument,
                                          std::string_view format) {
    // Text is inserted as it is, whatever the format says.
    if (argument.isText()) return std::get<std::string>(argument.value());
    const Decimal number = Decimal::from(argument);
    std::optional<Layout> layout = Layout{};
    if (!format.empty()) {
        const bool isStandard = std::string_view("DdNn").find(format[0]) != std::string_view::npos;
        layout = isStandard ? standardLayout(format, argument.isWhole()) : patternLayout(format);
    }
    if (!layout) return std::nullopt;
    return write(culture, number, *layout);
}

// The text of the placeholder "1:0.##".
std::optional<std::string> formatPlaceholder(const Culture& culture, std::string_view placeholder,
                                             const std::vector<FormatArgument>& arguments) {
    // "1:0.##" has its colon at 1, which gives the index 1 and the format "0.##". Without a colon,
    // the whole placeholder is the index and the format is empty.
    const size_t colon = std::min(placeholder.find(':'), placeholder.size());
    size_t index = 0;
    const auto [end, error] = std::from_chars(placeholder.data(), placeholder.data() + colon, index);
    if (error != std::errc{} || end != placeholder.data() + colon || index >= arguments.size()) return std::nullopt;
    return formatArgument(culture, arguments[index], placeholder.substr(std::min(colon + 1, placeholder.size())));
}

}  // namespace

std::string formatNumber(const Culture& culture, const FormatArgument& number, std::string_view format) {
    return formatArgument(culture, number, format).value_or("");
}

// In German, "{0:N1} km" with 1234.56 gives "1.234,6 km". Doubled braces stand for single ones.
// One bad placeholder or unpaired brace empties the whole result.
std::string formatTextWith(const Culture& culture, std::string_view text,
                           const std::vector<FormatArgument>& arguments) {
    std::string result;
    for (size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (c != '{' && c != '}') {
            result += c;
        } else if (i + 1 < text.size() && text[i + 1] == c) {
            result += c;
            ++i;
        } else {
            // A single '}' has no partner, so it is treated like a '{' that is not closed.
            const size_t end = c == '{' ? text.find('}', i) : text.npos;
            if (end == text.npos) return {};
            const auto part = formatPlaceholder(culture, text.substr(i + 1, end - i - 1), arguments);
            if (!part) return {};
            result += *part;
            // Skips the placeholder; the loop then goes on behind its '}'.
            i = end;
        }
    }
    return result;
}

}  // namespace engine
