#include "lobby/DisplayPopupManager.h"

#include "data/account/AccountManager.h"
#include "lobby/PanelPopupReview.h"
#include "ui/UIPopupPanelManager.h"

namespace archery {

void DisplayPopupManager::Clear() {
    m_DisplayPopupCoroutine.clear();
    m_callback.clear();
    m_queuePopups = {};
}

void DisplayPopupManager::ExecuteDisplayingPopups(CheckPosition type, std::function<void()> callback) {
    Clear();
    m_callback = std::move(callback);
    const AccountManager& account = AccountManager::Instance();
    if (type == CheckPosition::Home && !account.ValidCheckRankDisplay() && !account.ValidCheckDisPlayPopup())
        GetReview();
    m_DisplayPopupCoroutine.play(this, DisplayPopupCoroutine());
}

void DisplayPopupManager::GetReview() {
    if (PanelPopupReview::IsDue()) add<PanelPopupReview>();
}

Routine DisplayPopupManager::DisplayPopupCoroutine() {
    while (!m_queuePopups.empty()) {
        const DisplayData next = std::move(m_queuePopups.front());
        m_queuePopups.pop();
        if (next.prepare && !next.prepare()) continue;
        UIPopupPanelManager::PlayPopup(next.panel);
        while (next.panel->activeSelf()) co_await nextFrame();
        if (!next.panel->IsExistEventAfterOut()) continue;
        m_queuePopups = {};
        next.panel->ExecuteAfterOut();
        co_await nextFrame();  // which it never gets to when the action has started over
    }
    m_callback.invoke();
}

}  // namespace archery
