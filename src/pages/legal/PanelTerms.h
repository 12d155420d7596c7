#pragma once

// A new player accepts the terms of use and the privacy policy.

#include "engine/base/Signal.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PanelTerms : public UIPopupPanel {
public:
    Ref<SceneObject> m_btnStart, m_btnTerms1, m_btnTerms2;
    FIELDS_DERIVED(PanelTerms, UIPopupPanel, m_btnStart, m_btnTerms1, m_btnTerms2)

    // Runs once when the player presses start.
    void SetStartEvent(std::function<void()> startFunc) { m_startFunc = std::move(startFunc); }
    bool HasStartEvent() const { return static_cast<bool>(m_startFunc); }

    void awake() override;

private:
    PendingCall<> m_startFunc;
};

}  // namespace archery
