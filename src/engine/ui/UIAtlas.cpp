/*
 * Turns the JSON of an atlas into a texture, a scale and a map of sprites by name. Loading goes
 * through the registered asset kind into read(), which throws at the first required member that is
 * missing; later lookups only search the finished map.
 */
#include "engine/ui/UIAtlas.h"

#include "engine/object/FieldIO.h"

namespace engine {

static const AssetKind<UIAtlas> s_atlases({".atlas.json"}, [](const std::string& bytes, const std::string& name) {
    return UIAtlas::read(parseJson(bytes), name);
});

namespace {

// An absent member means four zeros, so sprites without border or padding can leave them out. The
// numbers come as left, right, top, bottom, the order of UISides.
UISides readSides(const json::object& sprite, const char* member) {
    Vec4 sides{0};
    if (const json::value* value = sprite.if_contains(member)) readNumbers(*value, sides, 4);
    return {sides.x, sides.y, sides.z, sides.w};
}

}  // namespace

std::shared_ptr<UIAtlas> UIAtlas::read(const json::value& source, const std::string& name) {
    const auto member = [](const json::value& object, const char* key) -> const json::value& {
        const json::value* value = object.is_object() ? object.get_object().if_contains(key) : nullptr;
        return value ? *value : throw JsonError(std::string("\"") + key + "\" is missing");
    };
    auto atlas = std::make_shared<UIAtlas>();
    readField(member(source, "texture"), atlas->m_texture, {nullptr, name});
    if (!atlas->m_texture) throw JsonError("there is no texture");
    fromJson(member(source, "scale"), atlas->m_scale);
    // Written as a negation so that NaN is refused too.
    if (!(atlas->m_scale > 0)) throw JsonError("\"scale\" has to be above 0");

    const json::value& sprites = member(source, "sprites");
    if (!sprites.is_object()) throw JsonError("\"sprites\" has to be an object");
    for (const auto& [spriteName, sprite] : sprites.get_object()) {
        Vec4 rect;
        readNumbers(member(sprite, "rect"), rect, 4);
        UISpriteData& data = atlas->m_sprites[std::string(spriteName)];
        data.rect = {rect.x, rect.y, rect.z, rect.w};
        // get_object() relies on the lookup of "rect" above, which has already thrown if the
        // sprite is not an object.
        data.border = readSides(sprite.get_object(), "border");
        data.padding = readSides(sprite.get_object(), "padding");
    }
    return atlas;
}

// Returns null for an unknown name. The pointer leads into the atlas's own map, so it must not
// outlive the atlas.
const UISpriteData* UIAtlas::sprite(const std::string& name) const {
    const auto found = m_sprites.find(name);
    return found == m_sprites.end() ? nullptr : &found->second;
}

}  // namespace engine
