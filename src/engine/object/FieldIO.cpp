/*
 * Turns JSON values into object references, assets and colours for the field readers in the
 * header. If the context has a dialect, it decides about objects and assets alone; otherwise null
 * gives a null pointer and text is resolved by its prefix. Values in the wrong form are reported
 * through failJson.
 */
#include "engine/object/FieldIO.h"

#include "engine/object/World.h"

namespace engine {

SceneObject* resolveObject(const json::value& value, const FieldContext& context) {
    if (context.dialect) return context.dialect->object(value);
    if (value.is_null()) return nullptr;
    if (!value.is_string()) detail::failJson("an object (\"#path\")", value);
    const std::string text(value.get_string());
    SceneObject* found = nullptr;
    if (text == ".")
        found = context.root;
    else if (text.starts_with("#") && context.root)
        found = context.root->find(std::string_view(text).substr(1));
    else if (AssetStore::isReference(text))
        found = world().prototype(AssetStore::resolve(text));
    // Reached by an unknown path, by text without a known prefix, and by "." or "#..." when the
    // context has no root. Only JSON null may give a null reference.
    if (!found) throw JsonError("there is no object \"" + text + "\"");
    return found;
}

std::shared_ptr<Asset> readAsset(std::type_index kind, const json::value& value, const FieldContext& context) {
    if (context.dialect) return context.dialect->asset(kind, value);
    if (value.is_null()) return nullptr;
    if (!value.is_string() || !AssetStore::isReference(value.get_string()))
        detail::failJson("an asset (\"res:...\")", value);
    const auto [store, name] = AssetStore::resolve(value.get_string());
    if (!store) throw JsonError("the bundle of " + std::string(value.get_string()) + " is not loaded");
    return store->findOrStandIn(kind, name, context.place);
}

Color readColor(const json::value& value) {
    if (value.is_string()) {
        const std::string text(value.get_string());
        if (!text.starts_with("#")) {
            // "gold/50" is the palette's gold at half its opacity.
            const auto slash = text.find('/');
            Color color = resources().color(text.substr(0, slash));
            if (slash != std::string::npos)
                color.a *= static_cast<float>(detail::jsonNumber(json::value(text.substr(slash + 1)))) / 100;
            return color;
        }
        uint32_t bits = 0;
        const char* const end = text.data() + text.size();
        const auto [stop, error] = std::from_chars(text.data() + 1, end, bits, 16);
        // from_chars stops at the first character that is not a hex digit, so the end is compared
        // too. The sizes count the "#": 7 for RRGGBB, 9 for RRGGBBAA.
        if (error != std::errc{} || stop != end || (text.size() != 7 && text.size() != 9))
            detail::failJson("a colour", value);
        // Without alpha the colour is opaque: "#FF8000" becomes FF8000FF, which gives 1, about
        // 0.5, 0 and 1.
        if (text.size() == 7) bits = bits << 8 | 0xff;
        const auto part = [bits](int shift) { return static_cast<float>(bits >> shift & 0xff) / 255; };
        return {part(24), part(16), part(8), part(0)};
    }
    // Alpha starts at 1 and keeps that value if the list has three numbers. A value that is no
    // list is read with a count of 4, and readNumbers rejects it.
    Vec4 parts(1);
    readNumbers(value, parts, value.is_array() && value.get_array().size() == 3 ? 3 : 4);
    return {parts.r, parts.g, parts.b, parts.a};
}

}  // namespace engine
