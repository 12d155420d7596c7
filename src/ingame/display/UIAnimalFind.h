#pragma once

// Stands at an edge of the screen and shows a mark for each living animal that is beyond it.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UIGrid.h"

namespace archery {

class UIAnimalFind : public MonoBehaviourObject {
public:
    Ref<UIGrid> m_Grid;
    std::vector<Ref<SceneObject>> m_listDirection;  // the marks; copies of the first one join them as needed
    FIELDS(UIAnimalFind, m_Grid, m_listDirection)

    void SetVisibleCount(int count);
    void SetActive(bool state) override;

private:
    void HideDirection(int count);  // hides all marks after the first `count`

    int m_VisibleCount = 0;
};

}  // namespace archery
