#pragma once

// What animals, grounds and presets still lack when their bundle has arrived: textures and sounds from other
// bundles. In a bundle it is the AssetBundleEtcData's text: JSON as UTF-16, zipped, in Base64. In the sources
// it is plain JSON:
//
//   {"basetex": {"Body": {"_MainTex": "Deer_D"}}, "bgm": "TrailMusic", "amb": "ForestAmbience"}

#include <map>
#include <string>
#include <vector>

#include "engine/object/SceneObject.h"
#include "engine/render/Material.h"

namespace archery {

using namespace engine;

struct AssetLoaderData {
    using Textures = std::map<std::string, std::string>;  // by property of the shader
    std::map<std::string, Textures> basetex;              // by material
    std::string bgm;
    std::string amb;
    FIELDS(AssetLoaderData, basetex, bgm, amb)

    // Reads the data that the object carries, adds the materials that came with it, and removes the carrier.
    // Empty without one; what cannot be read is logged and counts as empty.
    static AssetLoaderData Take(SceneObject& holder, std::vector<MaterialPointer>& materials);
};

// Gives the texture to every material of that name.
void setTexture(const std::vector<MaterialPointer>& materials, const std::string& material, const std::string& property,
                const TexturePointer& texture);

}  // namespace archery
