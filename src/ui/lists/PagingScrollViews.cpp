/*
 * Turns steps, indices and swipes into a child to centre, with the children ordered by their x
 * position. The requests meet in center(), which limits the index and passes the child to
 * centerOnChild. OnMoveScroll() and OnIndexMoveScroll() lock scrolling first; CenterOn(), which
 * swipes use, does not.
 */
#include "ui/lists/PagingScrollViews.h"

#include <algorithm>

#include "engine/object/ComponentRegistry.h"
#include "engine/ui/UIProgressBar.h"

namespace archery {

REGISTER_COMPONENT(UICenterOnChildScrollView);
REGISTER_COMPONENT(UIScrollViewSmooth);

std::vector<SceneObject*> UICenterOnChildScrollView::children() const {
    std::vector<SceneObject*> list;
    if (!centerOnChild) return list;
    const SceneObject& parent = centerOnChild->object();
    for (int i = 0; i < parent.childCount(); ++i) list.push_back(parent.child(i));
    // Sorts by world position, as sibling order need not match it; children at the same x keep
    // their sibling order.
    std::stable_sort(list.begin(), list.end(),
                     [](const auto* a, const auto* b) { return a->position().x < b->position().x; });
    return list;
}

// Gives -1 when no listed child is centred: a step forward then leads to child 0, and a step back
// is clamped to 0 as well.
int UICenterOnChildScrollView::centeredIndex(const std::vector<SceneObject*>& children) const {
    const auto found = std::find(children.begin(), children.end(), CenteredObject());
    return found == children.end() ? -1 : static_cast<int>(found - children.begin());
}

void UICenterOnChildScrollView::center(const std::vector<SceneObject*>& children, int index, bool isForce,
                                       bool isLocked) {
    if (children.empty()) return;  // nothing would ever unlock the view again
    if (isLocked) setIsScroll(false);
    index = std::clamp(index, 0, static_cast<int>(children.size()) - 1);
    centerOnChild->CenterOn(children[static_cast<size_t>(index)], isForce);
}

void UICenterOnChildScrollView::CenterOn(bool isNext) {
    const auto list = children();
    center(list, centeredIndex(list) + (isNext ? 1 : -1), false, false);
}

void UICenterOnChildScrollView::OnMoveScroll(int index, bool isForce) {
    const auto list = children();
    center(list, centeredIndex(list) + index, isForce, true);
}

void UICenterOnChildScrollView::OnIndexMoveScroll(int index, bool isForce) {
    center(children(), index, isForce, true);
}

void UIScrollViewSmooth::Press(bool pressed) {
    if (pressed || !m_hasSwiped)
        UIScrollView::Press(pressed);
    else if (isScroll())
        m_isPressed = false;  // the swipe is on its way to a child already
    if (pressed) m_hasSwiped = false;
}

// The first horizontal movement after a press decides: to the left means the next child. The base
// class is not called, so the content does not follow the finger, and further movement is ignored
// until the next press.
void UIScrollViewSmooth::Drag() {
    if (!m_isPressed || !isScroll() || m_hasSwiped) return;
    const float movement = fingerPoint().x - m_lastPoint.x;
    if (movement == 0) return;
    m_hasSwiped = true;
    CenterOn(movement < 0);
}

}  // namespace archery
