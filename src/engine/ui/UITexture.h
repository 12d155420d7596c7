#pragma once

// Shows a whole picture or a part of it; for pictures that are too big for an atlas or loaded while the game runs.

#include "engine/ui/UIBasicSprite.h"

namespace engine {

class UITexture : public UIBasicSprite {
public:
    TexturePointer mainTexture;
    TexturePointer maskTexture;  // where the mask is transparent, so is the widget
    Rect uvRect{0, 0, 1, 1};     // the part that is shown, from the picture's bottom left corner
    FIELDS_DERIVED(UITexture, UIBasicSprite, mainTexture, maskTexture, uvRect)

    void MakePixelPerfect() override;

protected:
    uint64_t appearanceHash() const override;
    TexturePointer picture() const override { return mainTexture; }
    TexturePointer mask() const override { return maskTexture; }
    void fill(UICanvas& canvas) override {
        if (mainTexture) UIBasicSprite::fill(canvas);
    }
    Source source() const override;
};

}  // namespace engine
