#pragma once

// A place for a texture in a material, and the texture that belongs there.

#include <optional>
#include <string>

#include "engine/base/Enum.h"
#include "engine/render/Texture.h"

namespace archery {

using namespace engine;

ENUM(MatTexType, int32_t, None = 0, Albedo = 2, Normal = 4, Metallic = 8, AO = 16, CT = 32, DetailAlbedo = 64,
     DetailNormal = 128)

struct AssetMatData {
    MatTexType type = MatTexType::None;
    std::string name;  // of the texture
    TexturePointer tex;
    bool useAlpha = false;

    // None for an empty name and for "-".
    static std::optional<AssetMatData> GetNewData(MatTexType type, const std::string& tex_name, bool use_alpha);

    static std::string_view GetPropertyName(MatTexType type);     // of the shader
    static std::string_view GetPropertyKeyword(MatTexType type);  // that switches its use on
    static MatTexType GetTexTypeFromProperty(std::string_view property);
};

}  // namespace archery
