/*
 * Lays out children as table cells in two passes. The first measures each child and widens its
 * column and its row to fit; the second walks the children again with a pen, aligns each box
 * within its cell and places it. The table is then shifted as a whole to suit its pivot.
 */
#include "engine/ui/UITable.h"

#include "engine/object/ComponentRegistry.h"

namespace engine {

REGISTER_COMPONENT(UITable);

void UITable::arrange(const std::vector<SceneObject*>& children) {
    const size_t perRow = columns > 0 ? static_cast<size_t>(columns) : children.size();
    const UIBounds origin{{0, 0}, {0, 0}};  // columns and rows include their cells' origins
    std::vector<UIBounds> boxes, columnBoxes(perRow, origin), rowBoxes(children.size() / perRow + 1, origin);
    for (size_t i = 0; i < children.size(); ++i) {
        SceneObject& child = *children[i];
        const Vec2 scale(child.localScale());
        UIBounds box = widgetBounds(child, child, !hideInactive);
        box = box.isEmpty() ? origin : UIBounds{box.min * scale, box.max * scale};
        boxes.push_back(box);
        // With 3 columns, child 4 falls in column 1 of row 1.
        columnBoxes[i % perRow].add(box);
        rowBoxes[i / perRow].add(box);
    }

    const Vec2 align = pivotOffset(cellAlignment);
    Vec2 pen{0};
    for (size_t i = 0; i < children.size(); ++i) {
        const UIBounds& box = boxes[i];
        const float columnWidth = columnBoxes[i % perRow].size().x, rowHeight = rowBoxes[i / perRow].size().y;
        const Vec2 room = Vec2(columnWidth, rowHeight) - box.size();
        // Subtracting box.min.x puts the box's left edge, not the child's origin, at the pen. A
        // box from -50 to 50, centred in a column 140 wide with padding 5, gets x = 50 + 20 + 5 =
        // 75 and covers 25 to 125.
        const float x = pen.x - box.min.x + room.x * align.x + padding.x;
        const float y = direction == Direction::Down ? -pen.y - box.max.y - room.y * (1 - align.y) - padding.y
                                                     : pen.y - box.min.y + room.y * align.y + padding.y;
        place(*children[i], {x, y});
        pen.x += columnWidth + 2 * padding.x;
        if (columns > 0 && (i + 1) % perRow == 0) pen = {0, pen.y + rowHeight + 2 * padding.y};
    }
    if (pivot == UIPivot::TopLeft) return;
    const Vec2 whole = widgetBounds(object(), object()).size(), share = pivotOffset(pivot);
    moveToOrigin({whole.x * share.x, -whole.y * (1 - share.y)});
}

}  // namespace engine
