#pragma once

// Arranges children in cells of equal size.

#include "engine/ui/UIContainer.h"

namespace engine {

class UIGrid : public UIContainer {
public:
    NESTED_ENUM(Arrangement, uint8_t, Horizontal, Vertical)

    Arrangement arrangement = Arrangement::Horizontal;  // direction in which a line is filled
    int maxPerLine = 0;                                 // 0: all in one line
    float cellWidth = 200;
    float cellHeight = 200;
    FIELDS_DERIVED(UIGrid, UIContainer, arrangement, maxPerLine, cellWidth, cellHeight)

protected:
    void arrange(const std::vector<SceneObject*>& children) override;
};

}  // namespace engine
