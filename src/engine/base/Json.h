#pragma once

// Converts structs with FIELDS to and from JSON. Member names are field names, in field order.
// Reading is lenient, as people and other programs write JSON, too: unknown members are ignored, missing ones leave the
// field as it is, numbers may be in quotes, enumerations may be names or numbers, and null is left out of lists of
// structs.
// A value of the wrong type throws JsonError with the member's name.

#include <boost/json.hpp>
#include <charconv>
#include <limits>
#include <map>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/base/Enum.h"
#include "engine/base/Fields.h"

namespace engine {

namespace json = boost::json;

struct JsonError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Parses JSON from people or untrusted sources: comments allowed, 64 levels at most. JsonError names line and column.
json::value parseJson(std::string_view text);
std::string formatJson(const json::value& value);  // indented, for files that people read

template <class T>
inline constexpr bool isVector = false;
template <class T>
inline constexpr bool isVector<std::vector<T>> = true;
template <class T>
inline constexpr bool isOptional = false;
template <class T>
inline constexpr bool isOptional<std::optional<T>> = true;
template <class T>
inline constexpr bool isSharedRecord = false;
template <class T>
inline constexpr bool isSharedRecord<std::shared_ptr<T>> = true;
template <class T>
inline constexpr bool isTextMap = false;
template <class T>
inline constexpr bool isTextMap<std::map<std::string, T>> = true;

template <class T>
json::value toJson(const T& value) {
    if constexpr (std::is_same_v<T, DateTime>) {
        return json::value(value.text());
    } else if constexpr (std::is_enum_v<T>) {
        return static_cast<int64_t>(value);
    } else if constexpr (std::is_arithmetic_v<T>) {
        return value;
    } else if constexpr (isOptional<T> || isSharedRecord<T>) {
        return value ? toJson(*value) : json::value(nullptr);
    } else if constexpr (isVector<T>) {
        json::array list;
        for (const auto& item : value) list.push_back(toJson(item));
        return list;
    } else if constexpr (isTextMap<T>) {
        json::object object;
        for (const auto& [key, item] : value) object.emplace(key, toJson(item));
        return object;
    } else if constexpr (HasFields<T>) {
        json::object object;
        forEachField(value, [&](std::string_view name, const auto& field) { object.emplace(name, toJson(field)); });
        return object;
    } else {
        return json::value(std::string_view(value));
    }
}

namespace detail {
[[noreturn]] void failJson(std::string_view expected, const json::value& found);
double jsonNumber(const json::value& value);
int64_t jsonInteger(const json::value& value, int64_t smallest, uint64_t largest);
}  // namespace detail

template <class T>
void fromJson(const json::value& value, T& out) {
    if constexpr (std::is_same_v<T, bool>) {
        if (value.is_bool())
            out = value.get_bool();
        else
            out = detail::jsonInteger(value, 0, 1) != 0;
    } else if constexpr (std::is_same_v<T, DateTime>) {
        const auto time = value.is_string() ? DateTime::parse(value.get_string()) : std::nullopt;
        if (!time) detail::failJson("a date and time", value);
        out = *time;
    } else if constexpr (std::is_enum_v<T>) {
        if constexpr (DescribedEnum<T>) {
            if (value.is_string()) {
                if (const auto member = enumFromName<T>(value.get_string())) {
                    out = *member;
                    return;
                }
            }
        }
        std::underlying_type_t<T> number{};
        fromJson(value, number);
        out = static_cast<T>(number);
    } else if constexpr (std::is_floating_point_v<T>) {
        out = static_cast<T>(detail::jsonNumber(value));
    } else if constexpr (std::is_integral_v<T>) {
        out = static_cast<T>(detail::jsonInteger(value, static_cast<int64_t>(std::numeric_limits<T>::min()),
                                                 static_cast<uint64_t>(std::numeric_limits<T>::max())));
    } else if constexpr (isOptional<T>) {
        out.reset();
        if (!value.is_null()) fromJson(value, out.emplace());
    } else if constexpr (isSharedRecord<T>) {
        out.reset();
        if (!value.is_null()) fromJson(value, *(out = std::make_shared<typename T::element_type>()));
    } else if constexpr (isVector<T>) {
        if (!value.is_array()) detail::failJson("a list", value);
        out.clear();
        for (const json::value& item : value.get_array())
            if (!item.is_null() || !(isSharedRecord<typename T::value_type> || HasFields<typename T::value_type>))
                fromJson(item, out.emplace_back());
    } else if constexpr (isTextMap<T>) {
        if (!value.is_object()) detail::failJson("an object", value);
        out.clear();
        for (const auto& [key, item] : value.get_object()) fromJson(item, out[std::string(key)]);
    } else if constexpr (HasFields<T>) {
        if (!value.is_object()) detail::failJson("an object", value);
        const json::object& object = value.get_object();
        forEachField(out, [&](std::string_view name, auto& field) {
            const json::value* member = object.if_contains(name);
            if (!member) return;
            try {
                fromJson(*member, field);
            } catch (const JsonError& error) {
                throw JsonError(std::string(name) + ": " + error.what());
            }
        });
    } else {
        if (value.is_null())
            out = {};
        else if (value.is_string())
            out = std::string_view(value.get_string());
        else if (value.is_primitive())
            out = json::serialize(value);
        else
            detail::failJson("a text", value);
    }
}

}  // namespace engine
