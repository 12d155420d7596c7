#pragma once

// A hint that fades by itself after a while. With a button of its own it appears at a tap on that; without one the
// whole object is only there while the hint is.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"

namespace archery {

class UIToolTipButton : public MonoBehaviourObject {
public:
    Ref<UILabel> m_TargetLabelTitle;
    Ref<UILabel> m_TargerLabel;  // the message
    Ref<SceneObject> m_btnClick;
    float m_ActiveTime = 2;    // seconds
    float m_Deactivation = 1;  // seconds of fading after that
    FIELDS(UIToolTipButton, m_TargetLabelTitle, m_TargerLabel, m_btnClick, m_ActiveTime, m_Deactivation)

    void OnActive(const std::string& text, const std::string& title);  // without texts the former ones again
    void SetText(const std::string& text, const std::string& title);
    void Clear();

    void awake() override;
    void onDisable() override { Clear(); }  // it would have no time to end at

private:
    void show();
    void setLabelsActive(bool isActive);
    void setOpacity(float opacity);
    Routine StartActiveOff();

    RoutineSlot m_timer;
};

}  // namespace archery
