#pragma once

// A band that follows its object through the air and fades behind it.

#include <deque>

#include "engine/object/SceneObject.h"
#include "engine/particles/SceneSprites.h"

namespace engine {

class TrailRenderer : public Component, public SceneSprite {
public:
    float time = 0.3f;  // seconds until a piece of it is gone
    float width = 0.03f;
    float step = 0.2f;  // metres between two of its joints
    Color color;
    bool isEmitting = true;
    FIELDS(TrailRenderer, time, width, step, color, isEmitting)

    void clear() { m_joints.clear(); }
    void onEnable() override;
    void onDisable() override;
    void overlayUpdate() override;
    void addFaces(SpriteFaces& faces, const SceneView& view) const override;

private:
    struct Joint {
        Vec3 position;
        float age;
    };
    std::deque<Joint> m_joints;  // the newest first
};

}  // namespace engine
