#include "engine/base/Json.h"

#include <algorithm>
#include <cmath>

namespace engine {

json::value parseJson(std::string_view text) {
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    json::parse_options options;
    options.allow_comments = true;
    options.allow_trailing_commas = true;
    options.max_depth = 64;
    json::stream_parser parser({}, options);
    json::error_code error;
    const size_t read = parser.write_some(text.data(), text.size(), error);
    if (!error && text.find_first_not_of(" \t\r\n", read) != std::string_view::npos) error = json::error::extra_data;
    if (!error) parser.finish(error);
    if (error) {
        const std::string_view before = text.substr(0, read);
        const auto line = std::count(before.begin(), before.end(), '\n') + 1;
        const size_t lineStart = before.rfind('\n') + 1;  // npos + 1 is 0
        throw JsonError("line " + std::to_string(line) + ", column " + std::to_string(read - lineStart + 1) + ": " +
                        error.message());
    }
    return parser.release();
}

static void format(const json::value& value, int depth, std::string& out) {
    const auto newLine = [&](int indent) { out += '\n' + std::string(static_cast<size_t>(indent) * 2, ' '); };
    if (value.is_object() && !value.get_object().empty()) {
        char before = '{';
        for (const auto& [key, item] : value.get_object()) {
            out += before;
            before = ',';
            newLine(depth + 1);
            out += json::serialize(json::string(key)) + ": ";
            format(item, depth + 1, out);
        }
        newLine(depth);
        out += '}';
    } else if (value.is_array() && !value.get_array().empty()) {
        char before = '[';
        for (const json::value& item : value.get_array()) {
            out += before;
            before = ',';
            newLine(depth + 1);
            format(item, depth + 1, out);
        }
        newLine(depth);
        out += ']';
    } else {
        out += json::serialize(value);
    }
}

std::string formatJson(const json::value& value) {
    std::string out;
    format(value, 0, out);
    return out + '\n';
}

namespace detail {

void failJson(std::string_view expected, const json::value& found) {
    throw JsonError("expected " + std::string(expected) + ", found " + json::serialize(found).substr(0, 40));
}

double jsonNumber(const json::value& value) {
    double number = 0;
    if (value.is_number()) {
        number = value.to_number<double>();
    } else if (value.is_string()) {
        const json::string& text = value.get_string();
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
        if (error != std::errc{} || end != text.data() + text.size()) failJson("a number", value);
    } else {
        failJson("a number", value);
    }
    if (!std::isfinite(number)) failJson("a finite number", value);
    return number;
}

int64_t jsonInteger(const json::value& value, int64_t smallest, uint64_t largest) {
    if (value.is_uint64() && value.get_uint64() <= largest) return static_cast<int64_t>(value.get_uint64());
    int64_t number = 0;
    if (value.is_int64()) {
        number = value.get_int64();
    } else if (value.is_bool()) {
        number = value.get_bool();
    } else {
        const double real = jsonNumber(value);
        if (real != std::floor(real) || std::abs(real) > 9e15) failJson("a whole number", value);
        number = static_cast<int64_t>(real);
    }
    if (number < smallest || (number > 0 && static_cast<uint64_t>(number) > largest))
        failJson("a number in range", value);
    return number;
}

}  // namespace detail

}  // namespace engine
