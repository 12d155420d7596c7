#include "ui/panels/LastTap.h"

#include "core/TimeHelper.h"
#include "engine/ui/UICollider.h"
#include "engine/ui/UIRoot.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

static constexpr float Moment = 0.5f;  // seconds: enough for three quick taps, too short to react to something new

void LastTap::Outdate() {
    m_end = TimeHelper::realtimeSinceStartup() + Moment;
}

void LastTap::Outdate(const UIPopupPanel& page) {
    if (m_page == &page) Outdate();
}

bool LastTap::IsMeant(const SceneObject& touched, Vec2 pixel) const {
    constexpr float Reach = 50;  // in units: a finger never hits exactly the same place twice
    const auto* page = touched.getComponentInParent<UIPopupPanel>();
    if (page && page->IsClosing()) return false;
    if (glm::distance(pixel, m_finger) > Reach * UIRoot::pixelsPerUnit()) return true;
    const float now = TimeHelper::realtimeSinceStartup();
    const auto* collider = touched.getComponent<UICollider>();
    const bool isNew = collider && &touched != m_touched.get() && now < collider->enabledTime() + Moment;
    return now >= m_end && !isNew;
}

bool LastTap::Note(const SceneObject& touched, Vec2 pixel) {
    const bool isMeant = IsMeant(touched, pixel);
    m_finger = pixel;
    const auto* page = touched.getComponentInParent<UIPopupPanel>();
    if (!isMeant || !page) return isMeant;
    m_page = page;
    m_touched = &touched;
    return true;
}

}  // namespace archery
