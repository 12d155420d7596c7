#pragma once

// The light, the haze and the water's colour of a hunting ground, from its model's "air". A Light only marks
// for the game's rules where the sun is: the picture takes it from the air.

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
    std::shared_ptr<Model> model;  // whose air it is; none: that of the ModelView beside it

    static const SceneAir* current();  // the newest that is on
    const Model* source() const;
    // By its name in the model; a clear day's where there is none.
    static Vec3 valueOf(const Model* model, const char* name);
    void onEnable() override;
    void onDisable() override;
    FIELDS(SceneAir, model)
};

}  // namespace engine
