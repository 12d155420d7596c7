/*
 * Keeps a widget registered with the nearest panel above it and caches the vertices which that
 * panel draws. Enabling or reparenting joins a panel, disabling or destruction leaves it. The
 * panel calls refresh(), which refills the cache through fill() only when the looks or the place
 * have changed.
 */
#include "engine/ui/UIWidget.h"

#include "engine/render/GlyphAtlas.h"
#include "engine/ui/UIPanel.h"

namespace engine {

UIWidget::~UIWidget() {
    if (m_panel) m_panel->removeWidget(*this);
}

void UIWidget::onEnable() {
    joinPanel();
    UIRect::onEnable();
}

void UIWidget::onDisable() {
    UIRect::onDisable();
    if (m_panel) m_panel->removeWidget(*this);
    m_panel = nullptr;
}

void UIWidget::joinPanel() {
    if (m_panel) m_panel->removeWidget(*this);
    m_panel = object().getComponentInParent<UIPanel>();
    if (m_panel) m_panel->addWidget(*this);
}

Rect UIWidget::localRect() const {
    const Vec2 offset = pivotOffset(pivot);
    return {-offset.x * width, -offset.y * height, width, height};
}

// The area is in the parent's units and the size in the widget's own. For x 10, width 200, scale 2
// and a centre pivot, the width becomes 100 and the position 10 + 0.5 * 200 = 110.
void UIWidget::setArea(const Rect& area) {
    const Vec3 scale = object().localScale();
    width = area.width / scale.x;
    height = area.height / scale.y;
    const Vec2 offset = pivotOffset(pivot);
    object().setLocalPosition(
        {area.x + offset.x * area.width, area.y + offset.y * area.height, object().localPosition().z});
}

bool UIWidget::refresh(const UIPanel& panel) {
    bool isChanged = std::exchange(m_isStretching, false);  // text is redrawn sharply when the scaling ends
    if (const uint32_t version = object().placeVersion(); version != m_placeVersion) {
        m_placeVersion = version;
        const Transform2D place = transformToAncestor(panel.object(), object());
        isChanged |= place != m_place;
        // Mere movement rebuilds the vertices but does not count as stretching.
        m_isStretching = place.x != m_place.x || place.y != m_place.y;
        m_place = place;
    }
    // Vertices are cached, even while the widget is hidden. They also depend on the panel's scale and on where the
    // glyphs lie in their atlas.
    const uint64_t hash =
        UIAppearanceHash::ofValues(appearanceHash(), panel.pixelsPerUnit(), GlyphAtlas::Instance().generation());
    if (hash == m_drawnHash && !isChanged) return false;
    m_drawnHash = hash;
    m_vertices.clear();
    // A fully transparent widget keeps an empty cache; its alpha is in the hash, so fading in
    // fills it again.
    if (color.a * tint.a > 0) {
        UICanvas canvas(m_vertices, m_place, panel.pixelsPerUnit(), m_isStretching);
        fill(canvas);
    }
    return true;
}

}  // namespace engine
