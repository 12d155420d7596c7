/*
 * Collects and sorts an object's children, lets the derived class arrange them, then optionally
 * shifts the whole object into its panel. Reposition() runs these steps in that order, because the
 * panel check measures the widgets where the arrangement has put them. Listeners of onReposition
 * are called last.
 */
#include "engine/ui/UIContainer.h"

#include <algorithm>

#include "engine/ui/SpringPosition.h"
#include "engine/ui/UIPanel.h"
#include "engine/ui/UIScrollView.h"

namespace engine {

void UIContainer::lateUpdate() {
    if (m_isDue) Reposition();
}

void UIContainer::Reposition() {
    // Cleared first, so that a request made during the arrangement or by a listener stays set for
    // the next lateUpdate().
    m_isDue = false;
    // Without children arrange() is skipped, but the steps below still run.
    if (const auto children = GetChildList(); !children.empty()) arrange(children);
    if (keepWithinPanel) constrainToPanel();
    onReposition();
}

std::vector<SceneObject*> UIContainer::GetChildList() const {
    std::vector<SceneObject*> list;
    for (int i = 0; i < object().childCount(); ++i)
        if (takesPart(*object().child(i))) list.push_back(object().child(i));
    // A stable sort keeps children with equal keys in their order under the object.
    const auto sortBy = [&](auto isBefore) { std::stable_sort(list.begin(), list.end(), isBefore); };
    switch (sorting) {
        case Sorting::None:
            break;
        case Sorting::Alphabetic:
            sortBy([](const auto* a, const auto* b) { return a->name < b->name; });
            break;
        case Sorting::Horizontal:
            sortBy([](const auto* a, const auto* b) { return a->localPosition().x < b->localPosition().x; });
            break;
        case Sorting::Vertical:
            // y grows upwards, so the larger value comes first: 50 goes before -50.
            sortBy([](const auto* a, const auto* b) { return a->localPosition().y > b->localPosition().y; });
            break;
        case Sorting::Custom:
            if (onCustomSort)
                sortBy(onCustomSort);
            else
                Sort(list);
            break;
    }
    return list;
}

void UIContainer::Sort(std::vector<SceneObject*>& list) const {
    std::stable_sort(list.begin(), list.end(), [](const auto* a, const auto* b) { return a->name < b->name; });
}

void UIContainer::place(SceneObject& child, Vec2 position) {
    const Vec3 place(position, child.localPosition().z);
    auto* spring = child.getComponent<SpringPosition>();
    if (spring && spring->isEnabled())
        spring->target = place;
    else
        child.setLocalPosition(place);
}

void UIContainer::moveToOrigin(Vec2 point) const {
    if (point == Vec2(0)) return;
    for (int i = 0; i < object().childCount(); ++i) {
        SceneObject& child = *object().child(i);
        const auto* spring = child.getComponent<SpringPosition>();
        // A child on a spring is shifted from its target, since its present position is only a
        // stage on the way. With a target of 100, a position of 20 and a point of 30, the new
        // target is 70 and not -10.
        place(child, Vec2(spring && spring->isEnabled() ? spring->target : child.localPosition()) - point);
    }
}

void UIContainer::constrainToPanel() const {
    const auto* panel = object().getComponentInParent<UIPanel>();
    if (!panel) return;
    const Vec2 offset = panel->constrainOffset(widgetBounds(panel->object(), object()));
    object().setLocalPosition(object().localPosition() + Vec3(offset, 0));
    if (auto* scroll = panel->object().getComponent<UIScrollView>()) scroll->UpdateScrollbars(true);
}

}  // namespace engine
