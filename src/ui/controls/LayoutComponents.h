#pragma once

// Small components that content hangs on interface objects: they fit these to the screen's shape, or let clip
// animations reach what a widget shows. No code refers to them.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UITexture.h"

namespace archery {

// --- the screen's shape, compared with 640 x 960 ---

// Gives a scrolling region all the room that a longer screen adds.
class ClipPanelResizer : public Component {
public:
    void awake() override;
};

// Stretches a sprite upwards as much as the screen is longer.
class SpriteResizer : public Component {
public:
    void awake() override;
};

// Scales an object with the screen's length, if it may grow or shrink. Its own size fits a screen of `length` units.
class AutoResizer : public MonoBehaviourObject {
public:
    void update() override;
    FIELDS(AutoResizer, isSizeUp, isSizeDown, length)

private:
    bool isSizeUp = false, isSizeDown = false;
    float length = 960;
    Vec2 m_screen{0};
    std::optional<Vec3> m_defaultScale;
};

// --- what clips can change ---

class WidgetColorAnimation : public Component {
public:
    void lateUpdate() override;  // after the clips
    FIELDS(WidgetColorAnimation, color)

private:
    Color color;
};

// Of the sprite beside it, or of the first one below.
class FilledSpriteFillAmountAnimation : public Component {
public:
    void awake() override;
    void lateUpdate() override;
    FIELDS(FilledSpriteFillAmountAnimation, fillAmount)

private:
    float fillAmount = 1;
    Ref<UIBasicSprite> m_filledSprite;
};

// Shows the picture of the material of the model on its object, whose clips may change it.
class UIImageAnimation : public UIBasicSprite {
public:
    FIELDS_DERIVED(UIImageAnimation, UIBasicSprite)

protected:
    uint64_t looks() const override { return UILooks::ofValues(UILooks::of(*this), picture()); }
    TexturePointer picture() const override;
    void fill(UICanvas& canvas) override;
    Source source() const override;
};

// --- others ---

// Lays a second picture over that of the texture beside it: "_Alpha" is its mask.
class UITextureSubTexture : public Component {
public:
    void start() override;
    FIELDS(UITextureSubTexture, propertyName, subTexture)

private:
    std::string propertyName = "_Alpha";
    TexturePointer subTexture;
};

}  // namespace archery
