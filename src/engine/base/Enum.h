#pragma once

// Enumerations whose member names are known at run time:
//
//     ENUM(ECostType, uint8_t, None = 0, Coin, Cash)          in a namespace
//     NESTED_ENUM(ECostType, uint8_t, None = 0, Coin, Cash)   inside a class
//
// Values may only be plain integers.

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#define ENUM(Name, Underlying, ...)                \
    enum class Name : Underlying { __VA_ARGS__ };  \
    constexpr std::string_view enumMembers(Name) { \
        return #__VA_ARGS__;                       \
    }

#define NESTED_ENUM(Name, Underlying, ...)                \
    enum class Name : Underlying { __VA_ARGS__ };         \
    friend constexpr std::string_view enumMembers(Name) { \
        return #__VA_ARGS__;                              \
    }

namespace engine {

struct EnumMember {
    std::string_view name;
    int64_t value;
};

std::vector<EnumMember> parseEnumMembers(std::string_view declaration);

template <class T>
concept DescribedEnum = std::is_enum_v<T> && requires(T value) {
    enumMembers(value);
};

template <DescribedEnum T>
const std::vector<EnumMember>& enumMembersOf() {
    static const std::vector<EnumMember> members = parseEnumMembers(enumMembers(T{}));
    return members;
}

// The member's name; the number in decimal when no member has this value.
template <DescribedEnum T>
std::string enumName(T value) {
    const auto number = static_cast<int64_t>(value);
    for (const EnumMember& member : enumMembersOf<T>())
        if (member.value == number) return std::string(member.name);
    return std::to_string(number);
}

template <DescribedEnum T>
std::optional<T> enumFromName(std::string_view name) {
    for (const EnumMember& member : enumMembersOf<T>())
        if (member.name == name) return static_cast<T>(member.value);
    return std::nullopt;
}

}  // namespace engine
