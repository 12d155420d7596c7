#pragma once

// How a surface looks, read from a text file that people edit (*.mat.json):
//
//   {"shader": "XRay", "values": {"_BaseColor": [0.3, 0.6, 1, 0.5]}, "textures": {"_MainTex": "res:UI/Glow"}}
//
// The renderer knows the shaders by name. A change of a material shows on everything that shares it. Models have no
// textures; "_BaseColor" changes their colour, and with an opacity below 1 things behind them show:
//   "Silhouette"  the whole shape has exactly this colour
//   "Painted"     the model looks as if painted with it
//   "XRay"        a glow that is only visible at the rims
//   any other     tints the model's own colours

#include <map>
#include <memory>
#include <string>

#include "engine/base/Math.h"
#include "engine/render/Texture.h"

namespace engine {

class Material : public Asset {
public:
    std::string shader = "Lit";
    std::map<std::string, Vec4, std::less<>> values;  // colours, vectors and single numbers by property
    std::map<std::string, TexturePointer, std::less<>> textures;
    int renderQueue = 2000;  // content may set it, but it has no effect: models are drawn nearest first

    bool hasProperty(std::string_view property) const {
        return values.contains(property) || textures.contains(property);
    }
    Vec4 value(std::string_view property, Vec4 otherwise = Vec4(1)) const {
        const auto found = values.find(property);
        return found == values.end() ? otherwise : found->second;
    }
    FIELDS(Material, shader, values, textures, renderQueue)
};
using MaterialPointer = std::shared_ptr<Material>;

}  // namespace engine
