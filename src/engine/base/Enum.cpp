#include "engine/base/Enum.h"

#include <charconv>

#include "engine/base/Letters.h"

namespace engine {

std::vector<EnumMember> parseEnumMembers(std::string_view declaration) {
    std::vector<EnumMember> members;
    int64_t next = 0;
    while (!declaration.empty()) {
        const auto comma = declaration.find(',');
        std::string_view item = trimmed(declaration.substr(0, comma));
        declaration.remove_prefix(comma == std::string_view::npos ? declaration.size() : comma + 1);
        if (item.empty()) continue;
        if (const auto equals = item.find('='); equals != std::string_view::npos) {
            const std::string_view number = trimmed(item.substr(equals + 1));
            std::from_chars(number.data(), number.data() + number.size(), next);
            item = trimmed(item.substr(0, equals));
        }
        members.push_back({item, next++});
    }
    return members;
}

}  // namespace engine
