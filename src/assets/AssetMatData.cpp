/*
 * Translates between material slots, shader property names and keywords through the one table
 * Slots, which is searched in either direction. A slot missing from the table gives empty names,
 * and an unknown property gives None.
 */
#include "assets/AssetMatData.h"

#include <algorithm>
#include <array>

namespace archery {

struct Slot {
    MatTexType type;
    std::string_view property, keyword;
};
// An empty keyword marks a slot that has a property but no keyword to enable. Searches stop at the
// first match, so types and properties must not repeat.
static constexpr std::array<Slot, 7> Slots{{
    {MatTexType::Albedo, "_MainTex", ""},
    {MatTexType::Normal, "_BumpMap", "_NORMALMAP"},
    {MatTexType::Metallic, "_MetallicGlossMap", "_METALLICGLOSSMAP"},
    {MatTexType::AO, "_OcclusionMap", "_OcclusionMap"},
    {MatTexType::CT, "_CTMap", ""},
    {MatTexType::DetailAlbedo, "_DetailAlbedoMap", "_DetailAlbedoMap"},
    {MatTexType::DetailNormal, "_DetailNormalMap", "_DetailNormalMap"},
}};

// Returns a copy, yet the views taken from it stay valid, since they point to string literals.
static Slot slotOf(MatTexType type) {
    const auto found = std::ranges::find(Slots, type, &Slot::type);
    return found == Slots.end() ? Slot{} : *found;
}

std::optional<AssetMatData> AssetMatData::GetNewData(MatTexType type, const std::string& tex_name, bool use_alpha) {
    if (tex_name.empty() || tex_name == "-") return std::nullopt;
    return AssetMatData{type, tex_name, nullptr, use_alpha};
}

std::string_view AssetMatData::GetPropertyName(MatTexType type) {
    return slotOf(type).property;
}
std::string_view AssetMatData::GetPropertyKeyword(MatTexType type) {
    return slotOf(type).keyword;
}
MatTexType AssetMatData::GetTexTypeFromProperty(std::string_view property) {
    const auto found = std::ranges::find(Slots, property, &Slot::property);
    return found == Slots.end() ? MatTexType::None : found->type;
}

}  // namespace archery
