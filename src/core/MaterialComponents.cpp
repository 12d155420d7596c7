/*
 * Registers the material components and implements those that act. They all work on the first
 * material of the ModelView on their own object. WaterShader writes to that material as it is,
 * while RenderQueueChanger and FlowTexture3D first replace it with a private copy.
 */
#include "core/MaterialComponents.h"

#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"

namespace archery {

REGISTER_COMPONENT(RefreshShader).forBundles();
REGISTER_COMPONENT(RefreshParticleShader).forBundles();
REGISTER_COMPONENT(DepthTexture);
REGISTER_COMPONENT(DoubleSideMesh).forBundles();
REGISTER_COMPONENT(RenderQueueChanger).forBundles();
REGISTER_COMPONENT(WaterShader).forBundles();
// Registered by hand because this name contains a dot and differs from the class name. The
// variable exists so that add() runs during static initialization.
[[maybe_unused]] static ComponentType& s_typeOfOtherWater =
    componentRegistry().add<KALO::WaterShader>("KALO.WaterShader");
REGISTER_COMPONENT(FlowTexture3D).forBundles();

static MaterialPointer* materialOf(const Component& component) {
    auto* view = component.object().getComponent<ModelView>();
    // Returns the slot and not just the material, so that ownMaterialOf() can put a copy into it.
    return view && !view->materials.empty() && view->materials[0] ? &view->materials[0] : nullptr;
}

// Replaces the material with a copy that no other model shares.
static MaterialPointer ownMaterialOf(const Component& component) {
    MaterialPointer* const shared = materialOf(component);
    return shared ? *shared = std::make_shared<Material>(**shared) : nullptr;
}

void RenderQueueChanger::awake() {
    if (m_OriRenderQueue != -1) return;
    m_OriRenderQueue = renderQueue;
    if (renderQueue <= 0) return;
    if (const auto material = ownMaterialOf(*this)) material->renderQueue = renderQueue;
}

void WaterShader::update() {
    MaterialPointer* const material = materialOf(*this);
    if (!material) return;
    const float time = static_cast<float>(gameClock().time) / 20;
    // fract() keeps the offset from 0 up to 1: speed 3, scale 0.5 and clock time 30 give 3 * 0.5 *
    // 1.5 = 2.25, stored as 0.25.
    const Vec4 offset = (*material)->value("WaveSpeed", Vec4(0)) * (*material)->value("_WaveScale", Vec4(0)).x * time;
    (*material)->values["_WaveOffset"] = glm::fract(offset);
}

void FlowTexture3D::start() {
    m_Material = ownMaterialOf(*this);
    restart();
}

void FlowTexture3D::onEnable() {
    // Before start() has run, m_Material is null and no routine begins here.
    restart();
}

void FlowTexture3D::restart() {
    // Prevents two routines from advancing the same offset.
    stopRoutines();
    if (m_Material && m_Material->textures.contains("_MainTex")) startRoutine(flow());
}

Routine FlowTexture3D::flow() {
    const auto advance = [this](float& place) {
        place += gameClock().smoothDeltaTime * m_Speed;
        if (place < 0)
            place = 1;
        else if (place > 1)
            place = 0;
    };
    for (;; co_await nextFrame()) {
        // Each axis is excluded only by the other's single mode, so XYMove passes both tests.
        if (m_MoveType != eFlowTextureType::YMove) advance(m_FlowOffset.x);
        if (m_MoveType != eFlowTextureType::XMove) advance(m_FlowOffset.y);
        m_Material->values["_MainTexOffset"] = Vec4(m_FlowOffset, 0, 0);
    }
}

}  // namespace archery
