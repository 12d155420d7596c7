/*
 * Fits templates designed for 640 x 960 to the real screen, and copies values that animation clips
 * change into widgets. The resizers share stretch(): two of them apply it once in awake(), while
 * AutoResizer follows later changes of the screen. The animation components write their value in
 * lateUpdate(), and UIImageAnimation looks up its texture anew at each call.
 */
#include "ui/controls/LayoutComponents.h"

#include <cmath>

#include "engine/model/ModelView.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/ui/UIContainer.h"
#include "engine/ui/UIPanel.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UISprite.h"

namespace archery {

REGISTER_COMPONENT(ClipPanelResizer);
REGISTER_COMPONENT(SpriteResizer);
REGISTER_COMPONENT(AutoResizer);
REGISTER_COMPONENT(WidgetColorAnimation);
REGISTER_COMPONENT(FilledSpriteFillAmountAnimation);
REGISTER_COMPONENT(UIImageAnimation);
REGISTER_COMPONENT(UITextureSubTexture);

constexpr float DEFAULT_SCREEN_WIDTH = 640, DEFAULT_SCREEN_HEIGHT = 960;

// The screen's ratio of height to width, compared with the screen of 640 x `length` that templates are designed for.
static float stretch(float length = DEFAULT_SCREEN_HEIGHT) {
    // A screen of 1080 x 2160 has the ratio 2, the design has 1.5, so the result is 1.33. Below 1
    // the screen is shorter than the design.
    const Vec2 screen = UIRoot::screenSize();
    return screen.y / screen.x / (length / DEFAULT_SCREEN_WIDTH);
}

void ClipPanelResizer::awake() {
    auto* panel = object().getComponent<UIPanel>();
    if (!panel) return;
    // For a stretch of 1.33 this is about 320. On a shorter screen it is negative, and the region
    // shrinks.
    const float added = DEFAULT_SCREEN_HEIGHT * (stretch() - 1);
    panel->clipRegion.w += added;
    // The contents go up by half of the added height, about 160 in that example, to keep their
    // place at the region's upper edge.
    for (const UIContainer* content : object().getComponentsInChildren<UIContainer>())
        content->object().setLocalPosition(content->object().localPosition() + Vec3(0, added / 2, 0));
}

void SpriteResizer::awake() {
    if (auto* sprite = object().getComponent<UISprite>()) sprite->height = std::trunc(sprite->height * stretch());
}

void AutoResizer::update() {
    const Vec2 screen = UIRoot::screenSize();
    // Does the work only when the screen has changed. A size of zero is skipped without being
    // remembered, as stretch() divides by the width.
    if (screen == m_screen || screen.x <= 0 || screen.y <= 0) return;
    m_screen = screen;
    // The original scale is kept from the first run, so that factors of successive screen sizes
    // don't multiply.
    if (!m_defaultScale) m_defaultScale = object().localScale();
    const float scale = stretch(length);
    // At exactly 1 the choice doesn't matter, since both cases give the factor 1.
    const bool isAllowed = scale > 1 ? isSizeUp : isSizeDown;
    object().setLocalScale(*m_defaultScale * (isAllowed ? scale : 1));
}

void WidgetColorAnimation::lateUpdate() {
    // Written each frame, so a colour that other code gives this widget doesn't last while this
    // component runs.
    if (auto* widget = object().getComponent<UIWidget>()) widget->color = color;
}

void FilledSpriteFillAmountAnimation::awake() {
    const auto sprites = object().getComponentsInChildren<UIBasicSprite>(true);
    // Only the first sprite is considered. If it isn't of the Filled type, m_filledSprite stays
    // null and lateUpdate() does nothing, even if a later sprite is Filled.
    if (!sprites.empty() && sprites[0]->type == UIBasicSprite::Type::Filled) m_filledSprite = sprites[0];
}

void FilledSpriteFillAmountAnimation::lateUpdate() {
    if (m_filledSprite) m_filledSprite->fillAmount = fillAmount;
}

// Null if any link is missing: the view, its first material, or a "_MainTex" entry. As
// appearanceHash() includes the result, a texture changed by a clip changes the hash too.
TexturePointer UIImageAnimation::picture() const {
    const auto* view = object().getComponent<ModelView>();
    if (!view || view->materials.empty() || !view->materials[0]) return nullptr;
    const auto& textures = view->materials[0]->textures;
    const auto found = textures.find("_MainTex");
    return found == textures.end() ? nullptr : found->second;
}

void UIImageAnimation::fill(UICanvas& canvas) {
    // source() uses the picture without a test, so nothing may be drawn without one.
    if (picture()) UIBasicSprite::fill(canvas);
}

UIBasicSprite::Source UIImageAnimation::source() const {
    const TexturePointer shown = picture();
    return {{0, 0, static_cast<float>(shown->width()), static_cast<float>(shown->height())}};
}

void UITextureSubTexture::start() {
    auto* texture = object().getComponent<UITexture>();
    // Any other propertyName leaves the widget as it is.
    if (texture && subTexture && propertyName == "_Alpha") texture->maskTexture = subTexture;
}

}  // namespace archery
