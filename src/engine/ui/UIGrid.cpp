/*
 * Places children in cells of equal size, line after line, and shifts the whole block so that its
 * pivot falls on the container's origin.
 */
#include "engine/ui/UIGrid.h"

#include <algorithm>

#include "engine/object/ComponentRegistry.h"

namespace engine {

REGISTER_COMPONENT(UIGrid);

void UIGrid::arrange(const std::vector<SceneObject*>& children) {
    const auto count = static_cast<int>(children.size());
    const int perLine = maxPerLine > 0 ? std::min(maxPerLine, count) : count;
    const int lines = (count + perLine - 1) / perLine;
    const bool runsRight = arrangement == Arrangement::Horizontal;
    const Vec2 cell(cellWidth, -cellHeight);
    // The pivot refers to the rectangle between the origins of the outermost cells.
    const Vec2 last = Vec2((runsRight ? perLine : lines) - 1, (runsRight ? lines : perLine) - 1) * cell;
    const Vec2 pivotShare = pivotOffset(pivot);
    // Rows run downwards while pivotOffset() counts y from the bottom, hence 1 - y. Three columns
    // of 200 with a centred pivot span 400, so they lie at -200, 0 and 200.
    const Vec2 origin = last * Vec2(pivotShare.x, 1 - pivotShare.y);
    for (int i = 0; i < count; ++i) {
        const int inLine = i % perLine, line = i / perLine;
        place(*children[static_cast<size_t>(i)],
              Vec2(runsRight ? inLine : line, runsRight ? line : inLine) * cell - origin);
    }
}

}  // namespace engine
