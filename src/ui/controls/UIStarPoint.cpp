/*
 * Shows the stars at the start of the list and hides the rest; a float count can fill the last one
 * in part, while an int count resets Filled sprites to full.
 */
#include "ui/controls/UIStarPoint.h"

#include <algorithm>

#include "engine/object/ComponentRegistry.h"
#include "engine/ui/UISprite.h"

namespace archery {

REGISTER_COMPONENT(UIStarPoint);

static UISprite* filledSprite(const SceneObject& star) {
    auto* sprite = star.getComponent<UISprite>();
    return sprite && sprite->type == UISprite::Type::Filled ? sprite : nullptr;
}

void UIStarPoint::SetActiveStarts(int count) {
    for (int i = 0; i < int(m_listStarts.size()); ++i) {
        SceneObject* star = m_listStarts[i].get();
        if (!star) continue;
        star->setActive(i < count);
        if (UISprite* sprite = filledSprite(*star)) sprite->fillAmount = 1;  // it may have shown a part before
    }
    if (m_Grid) m_Grid->Reposition();
}

void UIStarPoint::SetActiveStarts(float count) {
    for (int i = 0; i < int(m_listStarts.size()); ++i) {
        SceneObject* star = m_listStarts[i].get();
        UISprite* sprite = star ? filledSprite(*star) : nullptr;
        if (!sprite) continue;
        // Each star covers one unit of the count: 2.5 gives the first three 1, 1 and 0.5, and the
        // fourth -0.5, which is clamped to 0 and hides it.
        sprite->fillAmount = std::clamp(count - float(i), 0.0f, 1.0f);
        star->setActive(sprite->fillAmount > 0);
    }
}

}  // namespace archery
