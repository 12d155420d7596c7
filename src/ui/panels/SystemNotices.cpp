/*
 * Implements the small system popups, which share no state with each other. The toast works
 * through its texts by a timer that calls IvkDelayed() until the queue is empty. The maintenance
 * notice runs a countdown routine that changes its texts and the meaning of OK when time is up.
 * The update popup and the maintenance notice take their data from a setter that has to run before
 * OnIn() reads it.
 */
#include "ui/panels/SystemNotices.h"

#include <cmath>

#include "core/ApplicationUtil.h"
#include "core/GameObjectUtility.h"
#include "core/Utility.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

// The template is given by path here, as its name differs from that of the class.
REGISTER_COMPONENT(PanelPopupAlarm).madeFrom("UI/PanelPopupNoticeMini");
REGISTER_COMPONENT(PanelPopupExit);
REGISTER_COMPONENT(PanelPopupNotice);
REGISTER_COMPONENT(PanelPopupQuit);
REGISTER_COMPONENT(PanelPopupUpdate);

using namespace GameObjectUtility;
using LocalizeUtility::Localize;
using LocalizeUtility::LocalizeFormat;

// --- toast ---

void PanelPopupAlarm::Show(const std::string& msg, bool is_reset) {
    if (is_reset)
        m_resetMsg = msg;
    else
        m_queueMsg.push(msg);
    // A closed toast only stores the text, and OnIn() picks it up. In an open one, a queued text
    // waits for the running timer, while a reset empties the queue and shows its text now.
    if (!isOpen()) return UIPopupPanelManager::PlayPopup(this);
    if (!is_reset) return;
    m_queueMsg = {};
    ShowText(std::exchange(m_resetMsg, {}));
}

void PanelPopupAlarm::OnIn(bool) {
    if (m_resetMsg.empty())
        IvkDelayed();
    else
        ShowText(m_resetMsg);
}

void PanelPopupAlarm::ShowText(const std::string& msg) {
    SafeText(labelMsg, msg);
    // Without this, the timer of the previous text would cut the new one short: a text set 1 s
    // into the 1.5 s delay would last only 0.5 s.
    cancelInvoke("IvkDelayed");
    invokeLater("IvkDelayed", HIDE_DELAY, [this] { IvkDelayed(); });
}

// Ends the turn of one text. With two texts queued at the start, the second follows after 1.5 s
// and the toast leaves after 3 s.
void PanelPopupAlarm::IvkDelayed() {
    if (m_queueMsg.empty()) return Out();
    // Off and on again, so that the intro plays for each text. The panel itself stays open.
    object().setActive(false);
    object().setActive(true);
    // Taken out before pop(), which destroys the front element.
    const std::string next = std::move(m_queueMsg.front());
    m_queueMsg.pop();
    ShowText(next);
}

void PanelPopupAlarm::OnOut() {
    // A timer left running would call IvkDelayed() on the closed toast.
    cancelInvoke("IvkDelayed");
    m_resetMsg.clear();
}

// --- maintenance ---

std::function<void()> PanelPopupNotice::OnMaintenanceOver;

void PanelPopupNotice::SetRemainSecond(int remainsecond, const std::string& visitLink) {
    m_RemainTime = remainsecond;
    m_visitLink = visitLink;
}

void PanelPopupNotice::OnIn(bool isFirstCall) {
    // The handlers are set once and read the members at the click, so a later SetRemainSecond()
    // still reaches them.
    if (isFirstCall) {
        SafeSetClickEvent(m_btnOk, [this] { clickOk(); });
        SafeSetClickEvent(m_btnVisit, [this] { ApplicationUtil::OpenPage(m_visitLink); });
    }
    m_isAppQuit = m_RemainTime > 0;
    SafeText(m_NoticeTitle, Localize("Maintenance_Title"));
    SafeText(m_NoticeContent1, Localize("Maintenance_Body01"));
    SafeText(m_NoticeContent2, Localize("Maintenance_Body02"));
    // Switched on again because a finished countdown hides the second text.
    for (const auto& label : {m_NoticeTitle, m_NoticeContent1, m_NoticeContent2}) SafeSetActive(label, true);
    SafeSetActive(m_NoticeTime, m_isAppQuit);
    m_countdown.play(this, countDown());
}

// 3725 s gives 1 hour, 62 % 60 = 2 minutes and 5 seconds. Leading units that are zero are left
// out.
static std::string remainingText(int seconds) {
    const int hours = seconds / 3600, minutes = seconds / 60 % 60;
    if (hours > 0) return LocalizeFormat("Common_TimeHMS", hours, minutes, seconds % 60);
    if (minutes > 0) return LocalizeFormat("Common_TimeMS", minutes, seconds % 60);
    return LocalizeFormat("Common_TimeS", seconds);
}

Routine PanelPopupNotice::countDown() {
    // The end is fixed once and the rest is measured against it, so inexact waits do not add up.
    // With no time left, the loop is skipped and the closing text appears at once.
    const double end = gameClock().realTime + m_RemainTime;
    for (double left = end - gameClock().realTime; left > 0; left = end - gameClock().realTime) {
        // Rounded up so that 0 is never shown: 2.3 s left reads 3, and 0.3 s left reads 1,
        // followed by a wait of just 0.3 s.
        SafeText(m_NoticeTime, remainingText(static_cast<int>(std::ceil(left))));
        co_await seconds(std::min(1.0f, static_cast<float>(left)));
    }
    // From here on OK calls OnMaintenanceOver instead of quitting, and reopening the notice
    // without a new time shows the finished state.
    m_RemainTime = 0;
    m_isAppQuit = false;
    SafeText(m_NoticeContent1, Localize("Maintenance_Body03"));
    SafeSetActive(m_NoticeContent2, false);
    SafeSetActive(m_NoticeTime, false);
}

void PanelPopupNotice::clickOk() {
    if (m_isAppQuit)
        Utility::OnAppQuit();
    else if (OnMaintenanceOver)
        OnMaintenanceOver();
}

// --- app update ---

void PanelPopupUpdate::Init(bool isForce, const std::string& url, std::function<void()> closeEvent) {
    m_isForce = isForce;
    m_marketUrl = url;
    m_closeEvent = std::move(closeEvent);
}

void PanelPopupUpdate::awake() {
    SafeSetClickEvent(m_btnClose, [this] { OnBackButton(); });
    SafeSetClickEvent(m_btnUpdate, [this] {
        // Quits when there is no address or the page was opened. If opening fails, the app stays
        // and shows the address for the player to use by hand.
        if (m_marketUrl.empty() || ApplicationUtil::OpenPage(m_marketUrl)) return world().quit();
        SafeText(m_labelMessage, LocalizeFormat("NoticeType_UpdateAddress", m_marketUrl));
    });
}

void PanelPopupUpdate::OnIn(bool) {
    SafeSetActive(m_btnClose, !m_isForce);
    SafeText(m_labelTitle, Localize(m_isForce ? "NoticeType_ForceUpdateTitle" : "NoticeType_UpdateAppTitle"));
    SafeText(m_labelMessage, Localize(m_isForce ? "NoticeType_ForceUpdate" : "NoticeType_UpdateApp"));
}

void PanelPopupUpdate::OnBackButton() {
    // The close button also calls this method, so a required update blocks both ways out.
    if (m_isForce) return;
    m_closeEvent.invoke();
    OutNow();
}

// --- exit and quit ---

void PanelPopupExit::awake() {
    SafeSetClickEvent(m_btnYes, [] { Utility::OnAppQuit(); });
    SafeSetClickEvent(m_btnNo, [this] { Out(); });
}

void PanelPopupQuit::awake() {
    SafeSetClickEvent(btnOK, [] { Utility::OnAppQuit(); });
    for (const auto& button : {btnCancel, btnClose}) SafeSetClickEvent(button, [this] { OnBackButton(); });
}

}  // namespace archery
