#pragma once

// Arranges children in columns and rows that are as wide and high as their largest cell.

#include "engine/ui/UIContainer.h"

namespace engine {

class UITable : public UIContainer {
public:
    NESTED_ENUM(Direction, uint8_t, Down, Up)

    int columns = 0;  // 0: all in one row
    Direction direction = Direction::Down;
    UIPivot cellAlignment = UIPivot::TopLeft;
    Vec2 padding{0};  // on each side of every cell
    FIELDS_DERIVED(UITable, UIContainer, columns, direction, cellAlignment, padding)

protected:
    void arrange(const std::vector<SceneObject*>& children) override;
};

}  // namespace engine
