#pragma once

// Small components that only templates use. They fit interface objects to the screen's shape, or let animation clips
// change what a widget shows.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UITexture.h"

namespace archery {

// --- the screen's shape, compared with 640 x 960 ---

// Gives a scrolling region all the room that a longer screen adds.
class ClipPanelResizer : public Component {
public:
    void awake() override;
};

// Makes a sprite higher by the same factor as the screen.
class SpriteResizer : public Component {
public:
    void awake() override;
};

// Scales an object with the screen's length: up only if isSizeUp, down only if isSizeDown. Its original size is meant
// for a screen of 640 x `length`.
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
    void lateUpdate() override;  // after the animation clips
    FIELDS(WidgetColorAnimation, color)

private:
    Color color;
};

// Sets the fill amount of the sprite on its object, or of the first one below.
class FilledSpriteFillAmountAnimation : public Component {
public:
    void awake() override;
    void lateUpdate() override;
    FIELDS(FilledSpriteFillAmountAnimation, fillAmount)

private:
    float fillAmount = 1;
    Ref<UIBasicSprite> m_filledSprite;
};

// Shows the texture of the model on the same object, so that animation clips can change the picture.
class UIImageAnimation : public UIBasicSprite {
public:
    FIELDS_DERIVED(UIImageAnimation, UIBasicSprite)

protected:
    uint64_t appearanceHash() const override {
        return UIAppearanceHash::ofValues(UIAppearanceHash::of(*this), picture());
    }
    TexturePointer picture() const override;
    void fill(UICanvas& canvas) override;
    Source source() const override;
};

// --- others ---

// Gives the texture widget on the same object a second picture: "_Alpha" is its mask.
class UITextureSubTexture : public Component {
public:
    void start() override;
    FIELDS(UITextureSubTexture, propertyName, subTexture)

private:
    std::string propertyName = "_Alpha";
    TexturePointer subTexture;
};

}  // namespace archery
