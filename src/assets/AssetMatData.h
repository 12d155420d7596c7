#pragma once

// A texture slot of a material, and the texture for it.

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

    // Returns nullopt for an empty name and for "-".
    static std::optional<AssetMatData> GetNewData(MatTexType type, const std::string& tex_name, bool use_alpha);

    static std::string_view GetPropertyName(MatTexType type);     // name of the shader property
    static std::string_view GetPropertyKeyword(MatTexType type);  // shader keyword that enables the texture
    static MatTexType GetTexTypeFromProperty(std::string_view property);
};

}  // namespace archery
