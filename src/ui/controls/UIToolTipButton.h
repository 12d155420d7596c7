#pragma once

// A hint that fades out by itself after a while. If m_btnClick is its own object, a tap on that shows the hint. Without
// m_btnClick, the whole object is only active while the hint is shown.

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

    void OnActive(const std::string& text, const std::string& title);  // if both are empty: with the former texts
    void SetText(const std::string& text, const std::string& title);
    void Clear();

    void awake() override;
    void onDisable() override { Clear(); }  // hidden at once, as its timer stops

private:
    void show();
    void setLabelsActive(bool isActive);
    void setOpacity(float opacity);
    Routine StartActiveOff();

    RoutineSlot m_timer;
};

}  // namespace archery
