#pragma once

// Draws all widgets below it in the object tree, except those of nested panels, in one batch, and can clip them to a
// region. A panel with a higher depth lies on top of others with everything in it, for drawing and touch alike; at
// equal depth the panel that was enabled last lies on top. Within a panel, widgets are ordered by their own depth, and
// at equal depth by their order in the tree.

#include "engine/base/Signal.h"
#include "engine/render/QuadRenderer.h"
#include "engine/ui/UIRect.h"

namespace engine {

class UICollider;
class UIRoot;
class UIWidget;

class UIPanel : public UIRect {
public:
    int depth = 0;
    float alpha = 1;
    bool isClipped = false;
    Vec4 clipRegion{0, 0, 640, 960};  // centre and size, before clipOffset
    Vec2 clipSoftness{0};             // width of the fading edges
    FIELDS_DERIVED(UIPanel, UIRect, depth, alpha, isClipped, clipRegion, clipSoftness)

    ~UIPanel() override;
    void onEnable() override;
    void onDisable() override;

    // All enabled panels, lowest first.
    static const std::vector<UIPanel*>& all();

    // A scrolled panel moves one way and its region the other, so that the region stays in place.
    Vec2 clipOffset() const { return m_clipOffset; }
    void setClipOffset(Vec2 offset);
    Signal<UIPanel&> onClipMove;

    Vec2 clipCenter() const { return Vec2(clipRegion) + m_clipOffset; }
    Vec2 clipSize() const { return {clipRegion.z, clipRegion.w}; }
    void setArea(const Rect& area) override;
    Rect localRect() const override;  // the clip region; without clipping, the screen

    // How far content with these bounds would have to move to lie within the region again; content
    // that is larger than the region only has to cover it.
    Vec2 constrainOffset(const UIBounds& content) const;

    // Whether a point in world space is visible, not clipped by this panel or one around it.
    bool isPointVisible(Vec3 worldPoint) const;

    // The topmost collider at a point on one of `layers` (a bit for each layer).
    UICollider* colliderAt(Vec3 worldPoint, uint32_t layers);

    float pixelsPerUnit() const { return m_pixelsPerUnit; }

    // Brings the batch up to date; needs no graphics context.
    void refresh(const UIRoot& root);
    const QuadBatch& batch() const { return m_batch; }
    void draw(QuadRenderer& renderer, const UIRoot& root);

private:
    friend class UIWidget;
    friend class UICollider;

    void addWidget(UIWidget& widget);
    void removeWidget(UIWidget& widget);
    void sortWidgets();
    void updatePixelsPerUnit(const UIRoot& root);
    UIPanel* parentPanel() const {
        return object().parent() ? object().parent()->getComponentInParent<UIPanel>() : nullptr;
    }

    std::vector<UIWidget*> m_widgets;  // in drawing order; null where one has left
    std::vector<UICollider*> m_colliders;
    QuadBatch m_batch;
    Vec2 m_clipOffset{0};
    bool m_isOrderChanged = false;
    bool m_isBatchOld = true;   // widgets have joined or left since the batch was made
    float m_pixelsPerUnit = 0;  // resolution of text; kept while the panel's scale is animated
    float m_lastPixelsPerUnit = 0;
};

}  // namespace engine
