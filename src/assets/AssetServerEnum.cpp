/*
 * Defines the server constants and finds them by number or name in the table Named. Both lookups
 * return a reference to the shared constant itself, not a copy. A new server needs a constant and
 * a row in Named.
 */
#include "assets/AssetServerEnum.h"

#include <array>

namespace archery {

const AssetServerEnum AssetServerEnum::None(-1), AssetServerEnum::Dev(0), AssetServerEnum::QA(1),
    AssetServerEnum::Review(2), AssetServerEnum::Release(3);

// Pointers keep the table constexpr: the addresses of static objects are constant expressions even
// where the objects' values are not.
static constexpr std::array<std::pair<std::string_view, const AssetServerEnum*>, 5> Named{
    {{"None", &AssetServerEnum::None},
     {"Dev", &AssetServerEnum::Dev},
     {"QA", &AssetServerEnum::QA},
     {"Review", &AssetServerEnum::Review},
     {"Release", &AssetServerEnum::Release}}};

const AssetServerEnum& AssetServerEnum::From(int32_t value) {
    for (const auto& [name, server] : Named)
        if (server->Value == value) return *server;
    return None;
}

const AssetServerEnum& AssetServerEnum::From(std::string_view name) {
    for (const auto& [known, server] : Named)
        if (known == name) return *server;
    return None;
}

std::vector<InheritableEnum::NamedValue> AssetServerEnum::GetCurrFieldInfos() const {
    std::vector<NamedValue> all;
    for (const auto& [name, server] : Named) all.push_back({name, server->Value});
    return all;
}

}  // namespace archery
