#pragma once

// A popup that waits for the player's arrival in the lobby, where such popups are shown one after the other.

#include "engine/base/Signal.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PanelPopupDisplay : public UIPopupPanel {
public:
    // What the player has chosen to do next, told while the popup is open. The popups that still wait are dropped.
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
