#pragma once

// Small components that move or cut the part of its picture that a widget shows.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UITexture.h"

namespace archery {

// Moves the picture on and on, from its corner whenever it is switched on.
class AnimatedUV : public Component {
public:
    void start() override;
    void onEnable() override;
    void update() override;
    FIELDS(AnimatedUV, m_uiTex, m_speed, m_dir)

private:
    Ref<UITexture> m_uiTex;
    float m_speed = -1;  // picture sizes a second
    Vec2 m_dir{0, 1};
    Rect m_uvRect{0, 0, 1, 1};
};

// Moves the picture of its own object once around, again and again.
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

// Shows the middle of a picture, as wide as the picture's shape.
class RenderTextureAspectCtrl : public Component {
public:
    void start() override;
};

}  // namespace archery
