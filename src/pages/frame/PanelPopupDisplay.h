#pragma once

// Base class of the popups that wait for the player's arrival in the lobby and are shown there one after the other.

#include "engine/base/Signal.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PanelPopupDisplay : public UIPopupPanel {
public:
    // Called while the popup is open, if the player chooses to go elsewhere: `action` runs after the popup has closed,
    // and the popups still waiting are dropped.
    void SetEventAfterOut(std::function<void()> action) { m_actionEventAfterOut = std::move(action); }
    bool IsExistEventAfterOut() const { return static_cast<bool>(m_actionEventAfterOut); }
    void ExecuteAfterOut() { m_actionEventAfterOut.invoke(); }

    void SetActive(bool state) override {
        UIPopupPanel::SetActive(state);
        if (state) m_actionEventAfterOut.clear();
    }

private:
    PendingCall<> m_actionEventAfterOut;
};

}  // namespace archery
