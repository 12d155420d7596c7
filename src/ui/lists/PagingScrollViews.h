#pragma once

// Scroll views that move from one child of their UICenterOnChild to another. They are locked while code moves them,
// until the child is centred.

#include "engine/ui/UICenterOnChild.h"
#include "engine/ui/UIScrollView.h"

namespace archery {

using namespace engine;

class UICenterOnChildScrollView : public UIScrollView {
public:
    FIELDS_DERIVED(UICenterOnChildScrollView, UIScrollView)

    SceneObject* CenteredObject() const { return centerOnChild ? centerOnChild->centeredObject() : nullptr; }

    void CenterOn(bool isNext);
    void OnIndexMoveScroll(int index, bool isForce);  // counted from the left

    void OnMoveScroll(bool isNext) override { OnMoveScroll(isNext ? 1 : -1, false); }
    void OnMoveScroll(int index, bool isForce) override;  // by so many children

private:
    std::vector<SceneObject*> children() const;  // from left to right
    int centeredIndex(const std::vector<SceneObject*>& children) const;
    void center(const std::vector<SceneObject*>& children, int index, bool isForce, bool isLocked);
};

// Moves exactly one child with each swipe, however long that is.
class UIScrollViewSmooth : public UICenterOnChildScrollView {
public:
    FIELDS_DERIVED(UIScrollViewSmooth, UICenterOnChildScrollView)

    void Press(bool pressed) override;
    void Drag() override;

private:
    bool m_hasSwiped = false;
};

}  // namespace archery
