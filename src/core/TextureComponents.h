#pragma once

// Small components that move or crop the part of a texture that a widget shows.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UITexture.h"

namespace archery {

// Scrolls a texture endlessly, starting at its corner whenever the component is enabled.
class AnimatedUV : public Component {
public:
    void start() override;
    void onEnable() override;
    void update() override;
    FIELDS(AnimatedUV, m_uiTex, m_speed, m_dir)

private:
    Ref<UITexture> m_uiTex;
    float m_speed = -1;  // texture sizes per second
    Vec2 m_dir{0, 1};
    Rect m_uvRect{0, 0, 1, 1};
};

// Scrolls the texture of its own object in a loop.
class FlowWidgetTexture : public Component {
public:
    NESTED_ENUM(FlowWidgetTextureType, int32_t, XMove = 0, YMove, XYMove)

    void awake() override;
    void onEnable() override;
    FIELDS(FlowWidgetTexture, m_Speed, m_MoveType)

private:
    Routine flow();

    float m_Speed = 1;
    FlowWidgetTextureType m_MoveType = FlowWidgetTextureType::XMove;
    Rect m_OriRect;
    Ref<UITexture> m_Texture;
};

// Shows the middle of a texture; the visible width follows the texture's aspect ratio.
class RenderTextureAspectCtrl : public Component {
public:
    void start() override;
};

}  // namespace archery
