/*
 * Changes uvRect, the part of a texture that a widget shows, measured in fractions of the texture.
 * Two components shift it a little every frame to scroll the picture; the third sets it once from
 * the texture's proportions.
 */
#include "core/TextureComponents.h"

#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"

namespace archery {

REGISTER_COMPONENT(AnimatedUV).forBundles();
REGISTER_COMPONENT(FlowWidgetTexture);
REGISTER_COMPONENT(RenderTextureAspectCtrl);

void AnimatedUV::start() {
    if (m_uiTex) m_uvRect = m_uiTex->uvRect;
    // With a direction of length 1, m_speed is the true speed: (3, 4) becomes (0.6, 0.8). A zero
    // direction cannot be normalized and means no movement.
    if (m_dir != Vec2(0)) m_dir = glm::normalize(m_dir);
}

void AnimatedUV::onEnable() {
    m_uvRect.x = m_uvRect.y = 0;
}

void AnimatedUV::update() {
    if (!m_uiTex) return;
    const Vec2 offset = m_dir * (gameClock().deltaTime * m_speed);
    m_uvRect.x += offset.x;
    m_uvRect.y += offset.y;
    m_uiTex->uvRect = m_uvRect;
}

void FlowWidgetTexture::awake() {
    m_Texture = object().getComponent<UITexture>();
    if (m_Texture) m_OriRect = m_Texture->uvRect;
}

void FlowWidgetTexture::onEnable() {
    // A loop left from an earlier activation would write uvRect in turn with the new one.
    stopRoutines();
    if (m_Texture) startRoutine(flow());
}

Routine FlowWidgetTexture::flow() {
    const auto advance = [this](float& place) {
        place += gameClock().smoothDeltaTime * m_Speed;
        // Passing one end jumps to the other and drops the excess: 0.99 + 0.02 gives 0, not 0.01.
        if (place > 1)
            place = 0;
        else if (place < 0)
            place = 1;
    };
    for (Rect shown = m_OriRect;; co_await nextFrame()) {
        if (m_MoveType != FlowWidgetTextureType::YMove) advance(shown.x);
        if (m_MoveType != FlowWidgetTextureType::XMove) advance(shown.y);
        m_Texture->uvRect = shown;
    }
}

void RenderTextureAspectCtrl::start() {
    auto* texture = object().getComponent<UITexture>();
    if (!texture || !texture->mainTexture || texture->mainTexture->height() <= 0) return;
    const float aspect =
        static_cast<float>(texture->mainTexture->width()) / static_cast<float>(texture->mainTexture->height());
    texture->uvRect.width = aspect;
    // Centers the part shown: a texture of 100 by 200 has aspect 0.5, so the width is 0.5 and x is
    // 0.25.
    texture->uvRect.x = (1 - aspect) * 0.5f;
}

}  // namespace archery
