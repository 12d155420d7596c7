/*
 * Keeps the list of enabled panels and, for each panel, its widgets in drawing order, from which
 * it builds a batch of quads. refresh() has to run before draw(): it sorts if the order was marked
 * as changed, lets the widgets update themselves and rebuilds the batch only when needed. draw()
 * adds the opacity and clipping of the surrounding panels. colliderAt() relies on the same widget
 * order, so that touch agrees with the picture.
 */
#include "engine/ui/UIPanel.h"

#include <algorithm>

#include "engine/object/ComponentRegistry.h"
#include "engine/render/GlyphAtlas.h"
#include "engine/ui/UICollider.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UIWidget.h"

namespace engine {

REGISTER_COMPONENT(UIPanel);

static std::vector<UIPanel*> s_panels;

const std::vector<UIPanel*>& UIPanel::all() {
    const auto isLower = [](const UIPanel* a, const UIPanel* b) { return a->depth < b->depth; };
    // `depth` is a public field that can change without notice, so the order is checked on each
    // call. The result is the live list: enabling or disabling a panel while looping over it
    // invalidates the loop's iterators.
    if (!std::is_sorted(s_panels.begin(), s_panels.end(), isLower))
        std::stable_sort(s_panels.begin(), s_panels.end(), isLower);
    return s_panels;
}

UIPanel::~UIPanel() {
    std::erase(s_panels, this);
}

void UIPanel::onEnable() {
    s_panels.push_back(this);
    UIRect::onEnable();
    // Takes over widgets and colliders that were enabled before this panel: they belonged to a panel further out.
    for (UIWidget* widget : object().getComponentsInChildren<UIWidget>())
        if (widget->isEnabled()) widget->onParentChanged();
    for (UICollider* collider : object().getComponentsInChildren<UICollider>())
        if (collider->isEnabled()) collider->onParentChanged();
}

void UIPanel::onDisable() {
    UIRect::onDisable();
    std::erase(s_panels, this);
    m_batch.clear();  // releases the pictures, which are not visible now
    // Makes the next refresh() sort, which also marks the batch as old. Otherwise the batch
    // cleared here would stay empty if no widget had changed.
    m_isOrderChanged = true;
}

// --- region ---

void UIPanel::setClipOffset(Vec2 offset) {
    if (m_clipOffset == offset) return;
    m_clipOffset = offset;
    onClipMove(*this);
}

Rect UIPanel::localRect() const {
    if (isClipped) {
        const Vec2 corner = clipCenter() - clipSize() * 0.5f;
        return {corner.x, corner.y, clipRegion.z, clipRegion.w};
    }
    UIBounds screen;
    // The corners are converted to the panel's own space; for a turned panel the result is the
    // upright box around them.
    for (const Vec3& corner : UIRoot::screenCorners()) screen.add(Vec2(object().inverseTransformPoint(corner)));
    return {screen.min.x, screen.min.y, screen.size().x, screen.size().y};
}

void UIPanel::setArea(const Rect& area) {
    const Transform2D place = transformToParent(object());
    const Vec2 size(area.width, area.height);
    // Converts from the parent's space by undoing position and scale, which takes the panel to be
    // unrotated. The offset is subtracted because clipCenter() adds it again: if the panel is at y
    // 100 with an offset of -100, an area centred on 0 gives a region centred on 0.
    const Vec2 center = (Vec2(area.x, area.y) + size * 0.5f - place.origin) / Vec2(place.x.x, place.y.y) - m_clipOffset;
    const Vec4 former = std::exchange(clipRegion, Vec4(center, size / Vec2(place.x.x, place.y.y)));
    // Smaller differences are rounding errors in a panel that is scrolled far.
    if (glm::any(glm::greaterThan(glm::abs(clipRegion - former), Vec4(0.5f)))) onClipMove(*this);
}

Vec2 UIPanel::constrainOffset(const UIBounds& content) const {
    // The fading edges are left out, so that content comes to rest where it is fully visible.
    const Vec2 half = clipSize() * 0.5f - clipSoftness;
    const Vec2 low = clipCenter() - half, high = clipCenter() + half;
    Vec2 offset{0};
    if (content.isEmpty()) return offset;
    for (int axis = 0; axis < 2; ++axis) {
        const float toLow = low[axis] - content.min[axis], toHigh = high[axis] - content.max[axis];
        // In a region from -100 to 100, content from 150 to 200 is smaller and moves by -100, to
        // end at 100. Content from -50 to 400 is larger and moves by -50, to start at -100. At
        // most one of the two terms is not zero in either case.
        const bool isLarger = content.size()[axis] > high[axis] - low[axis];
        // Smaller content has to lie between the edges, larger content beyond both.
        if (isLarger)
            offset[axis] = std::min(toLow, 0.0f) + std::max(toHigh, 0.0f);
        else
            offset[axis] = std::max(toLow, 0.0f) + std::min(toHigh, 0.0f);
    }
    return offset;
}

bool UIPanel::isPointVisible(Vec3 worldPoint) const {
    for (const UIPanel* panel = this; panel; panel = panel->parentPanel())
        if (panel->isClipped && !panel->localRect().contains(Vec2(panel->object().inverseTransformPoint(worldPoint))))
            return false;
    return true;
}

// --- widgets ---

void UIPanel::addWidget(UIWidget& widget) {
    widget.m_panelIndex = static_cast<int>(m_widgets.size());
    // Differs from the object's current version, so that a comparison of the two finds a change.
    widget.m_placeVersion = widget.object().placeVersion() - 1;
    m_widgets.push_back(&widget);
    m_isOrderChanged = true;
}

void UIPanel::removeWidget(UIWidget& widget) {
    if (widget.m_panelIndex < 0) return;
    // Leaves a gap instead of erasing, so that the indices stored in the other widgets stay right.
    // The next sortWidgets() closes it.
    m_widgets[static_cast<size_t>(widget.m_panelIndex)] = nullptr;
    widget.m_panelIndex = -1;
    m_isOrderChanged = true;
}

// Collects the widgets afresh in tree order, which the stable sort keeps among equal depths.
// Widgets of nested panels are skipped, as their m_panel is another one. The depth noted in
// m_drawnDepth lets refresh() notice later changes.
void UIPanel::sortWidgets() {
    m_widgets.clear();
    object().eachInTree([this](SceneObject& below) {
        for (const auto& component : below.components())
            if (auto* widget = dynamic_cast<UIWidget*>(component.get()); widget && widget->m_panel == this)
                m_widgets.push_back(widget);
    });
    for (UIWidget* widget : m_widgets) widget->m_drawnDepth = widget->depth;
    std::stable_sort(m_widgets.begin(), m_widgets.end(),
                     [](const UIWidget* a, const UIWidget* b) { return a->depth < b->depth; });
    for (size_t i = 0; i < m_widgets.size(); ++i) m_widgets[i]->m_panelIndex = static_cast<int>(i);
    m_isOrderChanged = false;
    m_isBatchOld = true;
}

UICollider* UIPanel::colliderAt(Vec3 worldPoint, uint32_t layers) {
    if (!isPointVisible(worldPoint)) return nullptr;
    // The comparison below uses m_panelIndex, which is only up to date after sorting.
    if (m_isOrderChanged) sortWidgets();
    UICollider* top = nullptr;
    std::pair<int, int> topPlace;
    for (UICollider* collider : m_colliders) {
        if (!(layers & 1u << collider->object().layer()) || !collider->contains(worldPoint)) continue;
        const UIWidget* widget = collider->widget();
        // Compares depth first, then drawing order. A collider without a widget counts as depth 0
        // and index -1: below widgets of depth 0, but above those of negative depth. Between equal
        // places the later collider wins.
        const std::pair<int, int> place(widget ? widget->depth : 0, widget ? widget->m_panelIndex : -1);
        if (top && place < topPlace) continue;
        top = collider;
        topPlace = place;
    }
    return top;
}

// --- drawing ---

void UIPanel::updatePixelsPerUnit(const UIRoot& root) {
    const float now = root.pixelsPerUnit() * glm::length(Vec3(object().worldMatrix()[1]));
    // A panel that grows from almost nothing would otherwise show grey blocks instead of text until it rests.
    const bool isLegible = now < 2 * m_pixelsPerUnit;
    // A new scale is adopted once it is the same in two successive calls, or at once if it is at
    // least double the current one. From 1, an animation through 1.1 and 1.2 keeps 1 until it
    // rests at 1.2, while a jump to 2 counts immediately. The initial 0 is replaced by the first
    // positive scale.
    if (now > 0 && (now == m_lastPixelsPerUnit || !isLegible)) m_pixelsPerUnit = now;
    m_lastPixelsPerUnit = now;
}

void UIPanel::refresh(const UIRoot& root) {
    updatePixelsPerUnit(root);
    if (m_isOrderChanged) sortWidgets();
    bool isChanged = false;
    for (UIWidget* widget : m_widgets) {
        m_isOrderChanged |= widget->depth != widget->m_drawnDepth;
        // Unlike ||, |= calls refresh() on each widget even after one has reported a change.
        isChanged |= widget->refresh(*this);
    }
    if (m_isOrderChanged) sortWidgets();
    // Checked after sorting, which sets the flag. The exchange stands first so that it runs in any
    // case; behind isChanged it could be skipped and leave the flag set for another rebuild.
    if (!std::exchange(m_isBatchOld, false) && !isChanged) return;

    m_batch.clear();
    for (const UIWidget* widget : m_widgets) {
        if (const TexturePointer picture = widget->picture())
            m_batch.add(picture, widget->m_vertices, widget->mask());
        else
            m_batch.addText(GlyphAtlas::Instance().texture(), widget->m_vertices);
    }
}

void UIPanel::draw(QuadRenderer& renderer, const UIRoot& root) {
    float opacity = 1;
    ClipArea clip;
    for (const UIPanel* panel = this; panel; panel = panel->parentPanel()) {
        opacity *= panel->alpha;
        if (!panel->isClipped) continue;
        UIBounds region;
        for (const Vec3& corner : panel->worldCorners()) region.add(root.screenPoint(corner));
        // Intersects the regions on screen: 0 to 300 within 100 to 400 leaves 100 to 300. The
        // widest fade of the panels involved applies to all edges.
        clip.min = glm::max(clip.min, region.min);
        clip.max = glm::min(clip.max, region.max);
        clip.fade = glm::max(clip.fade, panel->clipSoftness * root.pixelsPerUnit());
    }
    if (opacity > 0) renderer.draw(m_batch, root.toFrame(object()), clip, {1, 1, 1, opacity});
}

}  // namespace engine
