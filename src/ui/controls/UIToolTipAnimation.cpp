/*
 * SetActive(true) starts the routine that later calls SetActive(false), so Show and plain
 * activation both end in hiding.
 */
#include "ui/controls/UIToolTipAnimation.h"

#include "core/AniUtility.h"
#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(UIToolTipAnimation);

void UIToolTipAnimation::Show(const std::string& msg, const std::string& title) {
    GameObjectUtility::SafeText(m_labelMsg, msg);
    GameObjectUtility::SafeText(m_labelTitle, title);
    SetActive(true);
}

void UIToolTipAnimation::SetActive(bool state) {
    // Activated first, as the timer stops when the object is disabled.
    MonoBehaviourObject::SetActive(state);
    if (state) m_timer.play(this, showForAWhile());
}

Routine UIToolTipAnimation::showForAWhile() {
    // Held as a Ref and checked each frame, since the animation may be destroyed during the wait.
    // Without one, only m_ActiveTime counts.
    if (const Ref<Animation> animation = object().getComponent<Animation>()) {
        AniUtility::SafePlay(animation.get());
        while (animation && animation->isPlaying()) co_await nextFrame();
    }
    if (m_ActiveTime > 0) co_await seconds(m_ActiveTime);
    SetActive(false);
}

}  // namespace archery
