/*
 * Draws a chosen part of a single texture, turning uvRect's fractions into pixels for the base
 * class.
 */
#include "engine/ui/UITexture.h"

#include "engine/object/ComponentRegistry.h"

namespace engine {

REGISTER_COMPONENT(UITexture);

// Includes the size, because a new picture may have the memory address of the last one.
uint64_t UITexture::appearanceHash() const {
    const int wide = mainTexture ? mainTexture->width() : 0, high = mainTexture ? mainTexture->height() : 0;
    // The mask and uvRect are among the hashed fields, so changing them also causes a redraw.
    return UIAppearanceHash::ofValues(UIAppearanceHash::of(*this), wide, high);
}

// Needs a mainTexture, which fill() checks before it draws. For a picture 200 high with uvRect y
// 0.25 and height 0.5, a bottom-up one gives y 150 and height -100, any other gives y 50 and
// height 100.
UIBasicSprite::Source UITexture::source() const {
    const auto wide = static_cast<float>(mainTexture->width()), high = static_cast<float>(mainTexture->height());
    if (mainTexture->isBottomUp())
        return {{uvRect.x * wide, (uvRect.y + uvRect.height) * high, uvRect.width * wide, -uvRect.height * high}};
    return {{uvRect.x * wide, (1 - uvRect.y - uvRect.height) * high, uvRect.width * wide, uvRect.height * high}};
}

void UITexture::MakePixelPerfect() {
    if (!mainTexture) return;
    width = static_cast<float>(mainTexture->width()) * uvRect.width;
    height = static_cast<float>(mainTexture->height()) * uvRect.height;
}

}  // namespace engine
