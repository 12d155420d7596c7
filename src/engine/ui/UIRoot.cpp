/*
 * Converts between pixels, interface units, world space and clip space, and runs the interface's
 * frame: lateUpdate() applies the anchors, then draw() refreshes all panels before it draws them.
 * The screen's size and density are static and so do not depend on a root; s_current is the root
 * enabled last.
 */
#include "engine/ui/UIRoot.h"

#include "engine/localization/Localization.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/render/GlyphAtlas.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UIPanel.h"

namespace engine {

REGISTER_COMPONENT(UIRoot);

static Vec2 s_screenSize{540, 960};
static float s_screenDpi = 0;
static Ref<UIRoot> s_current;

Vec2 UIRoot::screenSize() {
    return s_screenSize;
}
void UIRoot::setScreenSize(Vec2 pixels) {
    // At least one pixel a side, since size() and the conversions divide by these numbers.
    s_screenSize = glm::max(pixels, Vec2(1));
}
float UIRoot::screenDpi() {
    return s_screenDpi > 0 ? s_screenDpi : 160;
}
void UIRoot::setScreenDpi(float dpi) {
    s_screenDpi = dpi;
}
UIRoot* UIRoot::current() {
    return s_current.get();
}

void UIRoot::onEnable() {
    s_current = this;
    Localization::Instance().changed.add(this, [this] {  // inactive labels update when enabled
        for (UILabel* label : object().getComponentsInChildren<UILabel>()) label->localize();
    });
}

void UIRoot::onDisable() {
    // Another root may have been enabled in the meantime and must stay current.
    if (s_current == this) s_current = nullptr;
    if (Localization::exists()) Localization::Instance().changed.removeAll(this);
}

void UIRoot::lateUpdate() {
    UIRect::updateAllAnchors();
}

std::array<Vec3, 4> UIRoot::screenCorners() {
    const Vec2 half = size() * 0.5f;
    std::array<Vec3, 4> corners{
        Vec3(-half.x, -half.y, 0), {-half.x, half.y, 0}, {half.x, half.y, 0}, {half.x, -half.y, 0}};
    // Without a root the corners stay in interface units around the world's origin.
    if (const UIRoot* root = current())
        for (Vec3& corner : corners) corner = root->object().transformPoint(corner);
    return corners;
}

Vec3 UIRoot::worldPoint(Vec2 pixel) const {
    // On a screen 1280 pixels wide a unit is 2 pixels, so pixel 1280 becomes (1280 - 640) / 2 =
    // 320, the right edge. screenPoint() is the inverse and must change along with this.
    return object().transformPoint(Vec3((pixel - screenSize() * 0.5f) / pixelsPerUnit(), 0));
}

Vec2 UIRoot::screenPoint(Vec3 world) const {
    return Vec2(object().inverseTransformPoint(world)) * pixelsPerUnit() + screenSize() * 0.5f;
}

Mat4 UIRoot::toFrame(const SceneObject& shown) const {
    Mat4 place = glm::inverse(object().worldMatrix()) * shown.worldMatrix();
    // Clip space runs from -1 to 1, so half the width, 320 units, times 2 / 640 gives 1.
    const Vec2 scale = Vec2(2) / size();
    for (int column = 0; column < 4; ++column) {
        place[column].x *= scale.x;
        place[column].y *= scale.y;
        place[column].z = 0;
    }
    const Vec2 halfScreen = screenSize() * 0.5f;
    // Goes to pixels, rounds and goes back: with 1080 pixels, 0.001 is pixel 540.54, which becomes
    // 541 and so about 0.00185.
    const Vec2 origin = glm::round((Vec2(place[3]) + 1.0f) * halfScreen) / halfScreen - 1.0f;
    place[3] = Vec4(origin, 0, 1);
    return place;
}

void UIRoot::refresh() {
    UIRect::updateAllAnchors();  // again, as some targets have moved since lateUpdate()
    // A second pass is needed if the glyph atlas was full and started anew: text drawn before that has lost its glyphs.
    const GlyphAtlas& glyphs = GlyphAtlas::Instance();
    // Two passes at most, so that text too large for the atlas cannot keep this running for ever.
    for (int pass = 0; pass < 2; ++pass) {
        const uint32_t generation = glyphs.generation();
        for (UIPanel* panel : UIPanel::all()) panel->refresh(*this);
        if (generation == glyphs.generation()) return;
    }
}

void UIRoot::draw(QuadRenderer& renderer) {
    refresh();
    for (UIPanel* panel : UIPanel::all()) panel->draw(renderer, *this);
}

}  // namespace engine
