/*
 * Reads a material from JSON and ties that parser to the ending ".mat.json". Fields that the text
 * leaves out keep the defaults of Material, while an unknown top-level key throws a JsonError, so
 * a misspelt name does not pass unnoticed.
 */
#include "engine/render/Material.h"

#include "engine/object/FieldIO.h"

namespace engine {

static std::shared_ptr<Material> parse(const std::string& bytes, const std::string& name) {
    auto material = std::make_shared<Material>();
    const json::value source = parseJson(bytes);
    if (!source.is_object()) throw JsonError("a material has to be an object");
    for (const auto& [key, value] : source.as_object()) {
        if (key == "shader")
            fromJson(value, material->shader);
        else if (key == "renderQueue")
            fromJson(value, material->renderQueue);
        else if (key == "values")
            for (const auto& [property, number] : value.as_object()) {
                // A single number fills all four components: 0.5 is stored as (0.5, 0.5, 0.5,
                // 0.5). An array goes through readField() instead.
                Vec4& into = material->values[std::string(property)];
                if (number.is_array())
                    readField(number, into, {nullptr, name});
                else
                    into = Vec4(static_cast<float>(detail::jsonNumber(number)));
            }
        else if (key == "textures")
            for (const auto& [property, texture] : value.as_object())
                readField(texture, material->textures[std::string(property)], {nullptr, name});
        else
            throw JsonError("unknown field \"" + std::string(key) + "\"");
    }
    return material;
}

static const AssetKind<Material> s_materials({".mat.json"}, &parse);

}  // namespace engine
