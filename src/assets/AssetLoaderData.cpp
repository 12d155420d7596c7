/*
 * Reads the loader data that a bundle stores in a component, and puts textures into materials by
 * name. Take collects the attached materials, lets read unpack and parse the text, and then
 * destroys the component, so a second call on the same object finds nothing more from it.
 * setTexture works on such a list of materials.
 */
#include "assets/AssetLoaderData.h"

#include "assets/AssetBundleEtcData.h"
#include "data/tables/Encryption.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"

namespace archery {

static AssetLoaderData read(const std::string& text) {
    constexpr size_t MaxBytes = 1u << 20;
    constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";
    AssetLoaderData data;
    std::string plain = Encryption::UnzipTextOneFile(text, MaxBytes);
    // The mark takes up three bytes in front of the JSON: EF BB BF 7B becomes 7B, the opening
    // brace.
    if (plain.starts_with(ByteOrderMark)) plain.erase(0, ByteOrderMark.size());
    fromJson(parseJson(plain), data);
    return data;
}

AssetLoaderData AssetLoaderData::Take(SceneObject& holder, std::vector<MaterialPointer>& materials) {
    auto* carrier = holder.getComponent<AssetBundleEtcData>();
    if (!carrier) return {};
    for (const auto& asset : carrier->objAttached)
        if (auto material = std::dynamic_pointer_cast<Material>(asset)) materials.push_back(std::move(material));
    AssetLoaderData data;
    try {
        // The assignment happens after read has succeeded, so an exception leaves the data empty,
        // while the materials collected above stay in the list.
        if (!carrier->ScriptData.empty()) data = read(carrier->ScriptData);
    } catch (const std::exception& error) {
        log::error(holder.name, ": loader data: ", error.what());
    }
    holder.destroyComponent(carrier);
    return data;
}

void setTexture(const std::vector<MaterialPointer>& materials, const std::string& name, const std::string& property,
                const TexturePointer& texture) {
    for (const MaterialPointer& material : materials)
        if (AssetBundleEtcData::NameOf(*material) == name) material->textures[property] = texture;
}

}  // namespace archery
