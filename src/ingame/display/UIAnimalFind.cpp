/*
 * Shows as many marks as it is told, cloning the first mark when there are too few, and lets the
 * grid line them up. Surplus marks are hidden and reused, not destroyed.
 */
#include "ingame/display/UIAnimalFind.h"

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(UIAnimalFind);

void UIAnimalFind::SetActive(bool state) {
    MonoBehaviourObject::SetActive(state);
    // The count returns to 0 together with the marks. Were it kept, the next SetVisibleCount with
    // the same number would return early and show none.
    if (!state) HideDirection(0);
}

void UIAnimalFind::HideDirection(int count) {
    m_VisibleCount = count;
    for (size_t i = size_t(std::max(count, 0)); i < m_listDirection.size(); ++i)
        GameObjectUtility::SafeSetActive(m_listDirection[i], false);
}

void UIAnimalFind::SetVisibleCount(int count) {
    if (!activeSelf()) SetActive(true);
    if (count == m_VisibleCount || m_listDirection.empty() || !m_listDirection.front() || !m_Grid) return;
    HideDirection(count);
    for (size_t i = 0; int(i) < count; ++i) {
        // The list grows before the reference is taken, as growth may move its elements.
        if (i == m_listDirection.size()) m_listDirection.emplace_back();
        Ref<SceneObject>& mark = m_listDirection[i];
        if (!mark) {
            mark = SceneObject::instantiate(*m_listDirection.front(), &m_Grid->object());
            mark->setLocalPosition(Vec3(0));
            mark->setLocalScale(Vec3(1));
        }
        mark->setActive(true);
    }
    m_Grid->Reposition();
}

}  // namespace archery
