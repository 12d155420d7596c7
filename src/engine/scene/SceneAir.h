#pragma once

// The light, the haze and the water's colour of a hunting ground, from its Model::air. A Light has no effect on the
// picture; it only tells the game's rules where the sun is.

#include "engine/base/Enum.h"
#include "engine/model/Model.h"
#include "engine/object/Component.h"

namespace engine {

ENUM(LightType, uint8_t, Directional, Point, Spot)

class Light : public Component {
public:
    LightType type = LightType::Directional;
    Color color;
    float intensity = 1;
    FIELDS(Light, type, color, intensity)
};

class SceneAir : public Component {
public:
    std::shared_ptr<Model> model;  // the model whose air is used; null: that of the ModelView on the same object

    static const SceneAir* current();  // the one that was enabled last, or null
    const Model* source() const;
    // A value of Model::air by name; that of a clear day if the model has none.
    static Vec3 valueOf(const Model* model, const char* name);
    void onEnable() override;
    void onDisable() override;
    FIELDS(SceneAir, model)
};

}  // namespace engine
