#pragma once

// A splash on a surface: a flat, ragged blot in its material's colour, perpendicular to its object's z axis.

#include "engine/object/SceneObject.h"
#include "engine/particles/SceneSprites.h"
#include "engine/render/Material.h"

namespace engine {

class DecalRenderer : public Component, public SceneSprite {
public:
    MaterialPointer material;
    float size = 0.12f;  // from the middle to its furthest tip
    float alpha = 1;
    FIELDS(DecalRenderer, material, size, alpha)

    void onEnable() override { setShown(true, object().layer()); }
    void onDisable() override { setShown(false, 0); }
    void addFaces(SpriteFaces& faces, const SceneView& view) const override;
};

}  // namespace engine
