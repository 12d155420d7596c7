#pragma once

// Shows a copy of one row of a recycled list at the edge of the view while the row itself is out of sight, such as the
// player's own place in a ranking.

#include "ui/lists/CustomUIWrapContent.h"

namespace archery {

class FixedScrollObject : public MonoBehaviourObject {
public:
    Ref<CustomUIWrapContent> wrapContent;
    Ref<UIScrollView> scrollView;
    Ref<SceneObject> transFixxedTarget;  // the copy
    float offset = 0;                    // how far beyond the edge the row must be, and the copy is placed
    FIELDS(FixedScrollObject, wrapContent, scrollView, transFixxedTarget, offset)

    void Activate(int target_index);  // call it after the list was reset
    void Clear();

    void lateUpdate() override;

private:
    int m_targetIndex = -1;
};

}  // namespace archery
