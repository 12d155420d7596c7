#pragma once

// A rating as a row of stars, whole or with a part of one.

#include "engine/object/SceneObject.h"
#include "engine/ui/UIGrid.h"

namespace archery {

using namespace engine;

class UIStarPoint : public Component {
public:
    std::vector<Ref<SceneObject>> m_listStarts;
    Ref<UIGrid> m_Grid;
    FIELDS(UIStarPoint, m_listStarts, m_Grid)

    void SetActiveStarts(int count);
    void SetActiveStarts(float count);  // ignores stars whose sprite is not of the type Filled
};

}  // namespace archery
