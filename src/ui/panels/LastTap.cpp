#include "ui/panels/LastTap.h"

#include "core/TimeHelper.h"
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
    const bool isNew = page && page != m_page.get() && now < page->OpeningTime() + Moment;
    return now >= m_end && !isNew;
}

bool LastTap::Note(const SceneObject& touched, Vec2 pixel) {
    const bool isMeant = IsMeant(touched, pixel);
    m_finger = pixel;
    if (const auto* page = touched.getComponentInParent<UIPopupPanel>(); page && isMeant) m_page = page;
    return isMeant;
}

}  // namespace archery
