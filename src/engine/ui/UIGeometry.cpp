/*
 * Computes flat transforms between objects, the bounds of widgets below an object, and the
 * vertices of rectangles and text. The transforms chain upwards through the parents for a single
 * object, and downwards through the children when bounds are gathered. A UICanvas appends to a
 * vertex list owned by its caller, which has to outlive it.
 */
#include "engine/ui/UIGeometry.h"

#include "engine/object/SceneObject.h"
#include "engine/render/GlyphAtlas.h"
#include "engine/ui/UIWidget.h"

namespace engine {

Transform2D transformToParent(const SceneObject& object) {
    const Vec3 scale = object.localScale();
    const Quat rotation = object.localRotation();
    Transform2D place{{scale.x, 0}, {0, scale.y}, Vec2(object.localPosition())};
    // Without a rotation the axes are just the scales. Otherwise each scaled axis is turned and
    // its z dropped: a quarter turn about z with a scale of 2 makes the x axis (0, 2).
    if (rotation.w != 1) {
        place.x = Vec2(rotation * Vec3(scale.x, 0, 0));
        place.y = Vec2(rotation * Vec3(0, scale.y, 0));
    }
    return place;
}

Transform2D transformToAncestor(const SceneObject& ancestor, const SceneObject& object) {
    Transform2D place;
    // Each parent is multiplied on the left, so the object's own transform is applied first. If
    // `ancestor` is not above the object, the walk ends at the root.
    for (const SceneObject* at = &object; at && at != &ancestor; at = at->parent())
        place = transformToParent(*at) * place;
    return place;
}

static void addBounds(UIBounds& bounds, const SceneObject& object, const Transform2D& place, bool includeInactive) {
    // An inactive object leaves out everything below it, while a disabled widget leaves out only
    // its own rectangle.
    if (!includeInactive && !object.activeSelf()) return;
    if (const auto* widget = object.getComponent<UIWidget>(); widget && (includeInactive || widget->isEnabled())) {
        const Rect area = widget->localRect();
        // All four corners are needed, because after a rotation any of them can be the outermost.
        for (const Vec2 corner : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 0), Vec2(1, 1)})
            bounds.add(place * (Vec2(area.x, area.y) + corner * Vec2(area.width, area.height)));
    }
    for (int i = 0; i < object.childCount(); ++i)
        addBounds(bounds, *object.child(i), place * transformToParent(*object.child(i)), includeInactive);
}

UIBounds widgetBounds(const SceneObject& relativeTo, const SceneObject& content, bool includeInactive) {
    UIBounds bounds;
    addBounds(bounds, content, transformToAncestor(relativeTo, content), includeInactive);
    return bounds;
}

// At 2 pixels per unit an origin of 10.3 becomes 10.5, which is pixel 21. Placements that are not
// upright keep their exact origin.
UICanvas::UICanvas(std::vector<QuadVertex>& vertices, const Transform2D& place, float pixelsPerUnit, bool isStretching)
    : m_vertices(vertices), m_place(place), m_pixelsPerUnit(pixelsPerUnit), m_isStretching(isStretching) {
    // Equal widgets look equal only if they start on whole pixels.
    if (m_place.isUpright()) m_place.origin = glm::round(m_place.origin * pixelsPerUnit) / pixelsPerUnit;
}

void UICanvas::addRect(const Rect& area, const Rect& texels, const Color& colour) {
    if (area.width <= 0 || area.height <= 0) return;
    const float right = area.x + area.width, top = area.y + area.height;
    const float texelRight = texels.x + texels.width, texelBottom = texels.y + texels.height;
    // Corners run from bottom left over top left to bottom right. Texel rows count downwards while
    // y grows upwards, so the lower corners take texelBottom.
    addQuad({{area.x, area.y}, {area.x, top}, {right, top}, {right, area.y}},
            {{texels.x, texelBottom}, {texels.x, texels.y}, {texelRight, texels.y}, {texelRight, texelBottom}},
            premultiplied(colour));
}

void UICanvas::addQuad(const Vec2 (&corners)[4], const Vec2 (&texels)[4], uint32_t colour) {
    for (int i = 0; i < 4; ++i) m_vertices.push_back({m_place * corners[i], texels[i], colour});
}

void UICanvas::addText(const TextLayout& layout, Vec2 topLeft, const Color& colour, float outline) {
    GlyphAtlas::Pen pen{.pixelsPerUnit = m_pixelsPerUnit, .colour = premultiplied(colour), .outline = outline};
    // An upright text of fixed scale is written directly in its final place, with the scale given
    // to the pen.
    if (m_place.isUpright() && !m_isStretching) {
        pen.origin = m_place * topLeft;
        pen.scale = m_place.x.x;
        GlyphAtlas::Instance().write(layout, pen, m_vertices);
        return;
    }
    pen.origin = topLeft;
    const float scale = glm::length(m_place.y);
    // Here the glyphs are laid out in local units and transformed below, so the scale goes into
    // their resolution. While stretching it is rounded to a power of two, which keeps the number
    // of different sizes small: 1.3 gives 1, 1.5 gives 2 and 3 gives 4.
    pen.pixelsPerUnit *= m_isStretching ? std::exp2(std::round(std::log2(scale))) : scale;
    const size_t first = m_vertices.size();
    GlyphAtlas::Instance().write(layout, pen, m_vertices);
    // Starts at `first`, because the list may already hold vertices that were transformed before.
    for (size_t i = first; i < m_vertices.size(); ++i) m_vertices[i].position = m_place * m_vertices[i].position;
}

}  // namespace engine
