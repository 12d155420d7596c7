#pragma once

// Small components for content that change the material of their object's model. No code refers to them.

#include "core/MonoBehaviourObject.h"
#include "engine/model/ModelView.h"

namespace archery {

// These two and the next two do nothing; they exist because content may contain them. Shaders need no refresh after
// loading: the renderer looks them up by name each time.
class RefreshShader : public Component {};
class RefreshParticleShader : public Component {};

// Requests a depth texture, which every camera has anyway.
class DepthTexture : public Component {};

// Makes a mesh visible and solid from both sides, as all meshes are anyway.
class DoubleSideMesh : public Component {};

// The next three only write their values into the material, where other code may read them. The rendering does not
// change: the renderer orders models by itself and moves all water alike, and models have no textures.

// Gives the object its own copy of the material, with this render queue.
class RenderQueueChanger : public Component {
public:
    void awake() override;
    FIELDS(RenderQueueChanger, renderQueue)

private:
    int32_t renderQueue = 3000;
    int32_t m_OriRenderQueue = -1;  // the value that was applied; -1: none yet
};

// Updates the offset of the waves, for all objects that share the material.
class WaterShader : public Component {
public:
    void update() override;
};
namespace KALO {
class WaterShader : public archery::WaterShader {};
}  // namespace KALO

// Updates the offset of a texture that moves across the model in a loop.
class FlowTexture3D : public Component {
public:
    NESTED_ENUM(eFlowTextureType, int32_t, XMove = 0, YMove, XYMove)

    void start() override;
    void onEnable() override;
    FIELDS(FlowTexture3D, m_Speed, m_MoveType, m_FlowOffset)

private:
    Routine flow();
    void restart();

    float m_Speed = 0.2f;  // loops per second
    eFlowTextureType m_MoveType = eFlowTextureType::XMove;
    Vec2 m_FlowOffset{0};
    MaterialPointer m_Material;
};

}  // namespace archery
