#pragma once

// 2D geometry of the interface: transforms, pivots, bounds, and the canvas that a widget draws itself on.

#include <limits>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/render/QuadBatch.h"
#include "engine/render/TextLayout.h"

namespace engine {

class SceneObject;

ENUM(UIPivot, uint8_t, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)

// Where the pivot lies in its rectangle: 0 left or bottom, 1 right or top.
constexpr Vec2 pivotOffset(UIPivot pivot) {
    return {static_cast<float>(static_cast<int>(pivot) % 3) / 2,
            1 - static_cast<float>(static_cast<int>(pivot) / 3) / 2};
}

// A 2D transform: rotates, scales and moves points.
struct Transform2D {
    Vec2 x{1, 0};
    Vec2 y{0, 1};
    Vec2 origin{0, 0};

    Vec2 operator*(Vec2 point) const { return x * point.x + y * point.y + origin; }
    Transform2D operator*(const Transform2D& inner) const {
        return {x * inner.x.x + y * inner.x.y, x * inner.y.x + y * inner.y.y, *this * inner.origin};
    }
    bool operator==(const Transform2D&) const = default;
    bool isUpright() const { return x.y == 0 && y.x == 0 && x.x > 0 && x.x == y.y; }
};

// Transforms from an object's own space to its parent's, and to any ancestor's.
Transform2D transformToParent(const SceneObject& object);
Transform2D transformToAncestor(const SceneObject& ancestor, const SceneObject& object);

// An axis-aligned rectangle that grows as points are added.
struct UIBounds {
    Vec2 min{std::numeric_limits<float>::max()};
    Vec2 max{std::numeric_limits<float>::lowest()};

    bool isEmpty() const { return min.x > max.x; }
    Vec2 size() const { return isEmpty() ? Vec2(0) : max - min; }
    Vec2 center() const { return isEmpty() ? Vec2(0) : (min + max) * 0.5f; }
    void add(Vec2 point) {
        min = glm::min(min, point);
        max = glm::max(max, point);
    }
    void add(const UIBounds& other) {
        min = glm::min(min, other.min);
        max = glm::max(max, other.max);
    }
};

// The area of all widgets on and below `content`, in the space of `relativeTo`.
UIBounds widgetBounds(const SceneObject& relativeTo, const SceneObject& content, bool includeInactive = false);

// Collects the vertices of one widget. Takes positions in the widget's space and converts them to its panel's.
class UICanvas {
public:
    // `isStretching`: the widget is being scaled or turned. Its text then uses glyphs of only a few sizes, as new ones
    // for every frame would soon fill the atlas.
    UICanvas(std::vector<QuadVertex>& vertices, const Transform2D& place, float pixelsPerUnit,
             bool isStretching = false);

    // Draws the part `texels` of the widget's picture, in pixels from its top left corner.
    void addRect(const Rect& area, const Rect& texels, const Color& colour);
    // Corners in the order bottom left, top left, top right, bottom right.
    void addQuad(const Vec2 (&corners)[4], const Vec2 (&texels)[4], uint32_t colour);
    void addText(const TextLayout& layout, Vec2 topLeft, const Color& colour, float outline = 0);

private:
    std::vector<QuadVertex>& m_vertices;
    Transform2D m_place;
    float m_pixelsPerUnit;
    bool m_isStretching;
};

}  // namespace engine
