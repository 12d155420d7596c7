#pragma once

// Textures and sounds from other bundles that animals, grounds and presets need. In a bundle, this is the text of an
// AssetBundleEtcData: JSON as UTF-16, zipped, in Base64. In the sources it is plain JSON:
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

    // Reads the data from the object's AssetBundleEtcData, appends its materials to `materials`, and removes the
    // component. Returns empty data when there is no component, or when its text is unreadable, which is logged.
    static AssetLoaderData Take(SceneObject& holder, std::vector<MaterialPointer>& materials);
};

// Sets the texture in every material with this name.
void setTexture(const std::vector<MaterialPointer>& materials, const std::string& material, const std::string& property,
                const TexturePointer& texture);

}  // namespace archery
