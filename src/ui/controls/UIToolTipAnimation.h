#pragma once

// A hint that plays its animation, stays for a moment and hides itself. Activating it again restarts it.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"

namespace archery {

class UIToolTipAnimation : public MonoBehaviourObject {
public:
    float m_ActiveTime = 2;  // seconds after the animation
    Ref<UILabel> m_labelTitle, m_labelMsg;
    FIELDS(UIToolTipAnimation, m_ActiveTime, m_labelTitle, m_labelMsg)

    void Show(const std::string& msg, const std::string& title);
    void SetActive(bool state) override;

    void onDisable() override { SetActive(false); }  // hidden at once, as its timer stops

private:
    Routine showForAWhile();

    RoutineSlot m_timer;
};

}  // namespace archery
