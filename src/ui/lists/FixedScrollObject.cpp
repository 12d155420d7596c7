/*
 * Compares the computed bounds of one item with the panel's clip area after each update, and shows
 * the copy at the edge behind which the item lies. Activate() chooses the item and Clear() ends
 * the display; a negative index means none.
 */
#include "ui/lists/FixedScrollObject.h"

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(FixedScrollObject);

void FixedScrollObject::Activate(int target_index) {
    m_targetIndex = target_index;
    // Places the copy at once instead of at the next update.
    lateUpdate();
}

void FixedScrollObject::Clear() {
    m_targetIndex = -1;
    GameObjectUtility::SafeSetActive(transFixxedTarget, false);
}

void FixedScrollObject::lateUpdate() {
    const UIPanel* panel = scrollView ? scrollView->panel() : nullptr;
    if (m_targetIndex < 0 || !panel || !transFixxedTarget || !wrapContent || !wrapContent->isLaidOut()) return;
    const int axis = wrapContent->axis();
    const UIBounds row = wrapContent->itemBounds(m_targetIndex);
    const float half = row.size()[axis] / 2;
    const float low = (panel->clipCenter() - panel->clipSize() * 0.5f)[axis], high = low + panel->clipSize()[axis];
    const bool isBelow = row.min[axis] < low - offset;
    const bool isAbove = row.max[axis] > high + offset;
    transFixxedTarget->setActive(isBelow || isAbove);
    if (!isBelow && !isAbove) return;

    Vec3 edge{0};
    // With a low edge of -200, half 50 and offset 10, the copy's middle is at -160 and its low
    // side at -210, just where the row itself passes the limit.
    edge[axis] = isBelow ? low + half - offset : high - half + offset;
    const SceneObject* space = transFixxedTarget->parent();
    const Vec3 inWorld = panel->object().transformPoint(edge);
    Vec3 place = transFixxedTarget->localPosition();
    place[axis] = (space ? space->inverseTransformPoint(inWorld) : inWorld)[axis];
    transFixxedTarget->setLocalPosition(place);
}

}  // namespace archery
