/*
 * Draws a named sprite from an atlas by giving the basic sprite its source rectangle, border and
 * drawn area. If the name is not found, the missing texture's size is used instead.
 */
#include "engine/ui/UISprite.h"

#include "engine/base/Log.h"
#include "engine/object/ComponentRegistry.h"

namespace engine {

REGISTER_COMPONENT(UISprite);

void UISprite::fill(UICanvas& canvas) {
    if (spriteName.empty()) return;
    // Remembers the name, so that repeated fills do not repeat the warning but a different missing
    // name is reported.
    if (!data() && spriteName != m_reportedName) {
        m_reportedName = spriteName;
        log::warning(object().name, ": atlas ", atlas ? atlas->name : "(none)", " has no sprite \"", spriteName, "\"");
    }
    UIBasicSprite::fill(canvas);
}

UIBasicSprite::Source UISprite::source() const {
    if (!data()) return {{0, 0, float(Texture::missing()->width()), float(Texture::missing()->height())}};
    const UISpriteData& sprite = *data();
    const UISides& border = sprite.border;
    // The border is converted from atlas pixels: 20 pixels at a scale of 2 make 10.
    return {sprite.rect, Vec4(border.left, border.bottom, border.right, border.top) / atlas->scale(), atlas->scale()};
}

// The padding belongs to the widget's area but has no pixels in the atlas.
Rect UISprite::drawnArea() const {
    const Rect area = localRect();
    if (!data()) return area;
    const UISpriteData& sprite = *data();
    const UISides& padding = sprite.padding;
    // Tiled sprites cover the whole area, padding included.
    if (type == Type::Tiled || padding.left + padding.right + padding.top + padding.bottom == 0) return area;
    // A sprite 80 wide with 10 of padding on both sides, in a widget 200 wide, is stretched by 2:
    // it starts 20 in and is 160 wide.
    const float stretchX = area.width / (sprite.rect.width + padding.left + padding.right);
    const float stretchY = area.height / (sprite.rect.height + padding.top + padding.bottom);
    return {area.x + padding.left * stretchX, area.y + padding.bottom * stretchY, sprite.rect.width * stretchX,
            sprite.rect.height * stretchY};
}

void UISprite::MakePixelPerfect() {
    const UISpriteData* sprite = data();
    if (!sprite) return;
    // Includes the padding, to match drawnArea(): 80 plus 20 at a scale of 2 gives a width of 50.
    width = (sprite->rect.width + sprite->padding.left + sprite->padding.right) / atlas->scale();
    height = (sprite->rect.height + sprite->padding.top + sprite->padding.bottom) / atlas->scale();
}

}  // namespace engine
