#pragma once

// Small components that change the material of their object's model. Content hangs them on objects; no code
// refers to them.

#include "core/MonoBehaviourObject.h"
#include "engine/model/ModelView.h"

namespace archery {

// Renews shaders after loading. Materials name theirs, which the renderer looks up each time: these, and the
// next two, only keep content valid that asks for them.
class RefreshShader : public Component {};
class RefreshParticleShader : public Component {};

// Asks for a picture of depths, which every picture of a camera has.
class DepthTexture : public Component {};

// Makes faces that are seen and hit from behind as well, as all are.
class DoubleSideMesh : public Component {};

// The next three only note in the material what they say, for whoever reads it there. The picture stays as it is:
// the renderer orders models by itself and moves all water alike, and models have no textures.

// Gives the object a material of its own with this place in the order of drawing.
class RenderQueueChanger : public Component {
public:
    void awake() override;
    FIELDS(RenderQueueChanger, renderQueue)

private:
    int32_t renderQueue = 3000;
    int32_t m_OriRenderQueue = -1;  // as it was taken
};

// Counts how far the waves have come, for all who share the material.
class WaterShader : public Component {
public:
    void update() override;
};
namespace KALO {
class WaterShader : public archery::WaterShader {};
}  // namespace KALO

// Counts how far the picture on the model has come around, again and again.
class FlowTexture3D : public Component {
public:
    NESTED_ENUM(eFlowTextureType, int32_t, XMove = 0, YMove, XYMove)

    void start() override;
    void onEnable() override;
    FIELDS(FlowTexture3D, m_Speed, m_MoveType, m_FlowOffset)

private:
    Routine flow();
    void restart();

    float m_Speed = 0.2f;  // rounds a second
    eFlowTextureType m_MoveType = eFlowTextureType::XMove;
    Vec2 m_FlowOffset{0};
    MaterialPointer m_Material;
};

}  // namespace archery
