#pragma once

// The small fixed-purpose popups: toast, maintenance notice, app update, exit and quit questions.

#include <functional>
#include <queue>
#include <string>

#include "engine/base/Signal.h"
#include "engine/ui/UILabel.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

// A toast: short texts, each shown for a moment, one after the other.
class PanelPopupAlarm : public UIPopupPanel {
public:
    Ref<UILabel> labelMsg;
    FIELDS_DERIVED(PanelPopupAlarm, UIPopupPanel, labelMsg)

    void Show(const std::string& msg, bool is_reset);  // is_reset: at once, instead of all waiting texts

    void OnIn(bool isFirstCall) override;
    void OnOut() override;

private:
    static constexpr float HIDE_DELAY = 1.5f;
    void ShowText(const std::string& msg);
    void IvkDelayed();
    bool isOpen() const { return activeSelf() && IsIn(); }  // false while it plays its outro

    std::queue<std::string> m_queueMsg;
    std::string m_resetMsg;
};

// The maintenance notice with its countdown. While time remains, OK quits the app; afterwards OK calls
// OnMaintenanceOver.
class PanelPopupNotice : public UIPopupPanel {
public:
    Ref<UILabel> m_NoticeTitle, m_NoticeContent1, m_NoticeContent2, m_NoticeTime;
    Ref<SceneObject> m_btnOk, m_btnVisit;
    FIELDS_DERIVED(PanelPopupNotice, UIPopupPanel, m_NoticeTitle, m_NoticeContent1, m_NoticeContent2, m_NoticeTime,
                   m_btnOk, m_btnVisit)

    void SetRemainSecond(int remainsecond, const std::string& visitLink);
    // What OK does once the maintenance is over: log out and start at the title again.
    static std::function<void()> OnMaintenanceOver;

    void OnIn(bool isFirstCall) override;
    bool HasToBeAnswered() const override { return true; }

private:
    Routine countDown();
    void clickOk();

    bool m_isAppQuit = true;
    int m_RemainTime = 0;
    std::string m_visitLink;
    RoutineSlot m_countdown;
};

// Offers a newer version of the app. If it is required, the player cannot close this popup.
class PanelPopupUpdate : public UIPopupPanel {
public:
    Ref<SceneObject> m_btnClose, m_btnUpdate;
    Ref<UILabel> m_labelTitle, m_labelMessage;
    FIELDS_DERIVED(PanelPopupUpdate, UIPopupPanel, m_btnClose, m_btnUpdate, m_labelTitle, m_labelMessage)

    void Init(bool isForce, const std::string& url, std::function<void()> closeEvent);

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnBackButton() override;

private:
    std::string m_marketUrl;
    PendingCall<> m_closeEvent;
    bool m_isForce = false;
};

// Asked by the back key on the lobby's home page.
class PanelPopupExit : public UIPopupPanel {
public:
    Ref<SceneObject> m_btnYes, m_btnNo;
    FIELDS_DERIVED(PanelPopupExit, UIPopupPanel, m_btnYes, m_btnNo)

    void awake() override;
    void OnBackButton() override { Out(); }
};

// Asked when the window is closed, over everything else; it stays until it is answered.
class PanelPopupQuit : public UIPopupPanel {
public:
    Ref<SceneObject> btnOK, btnCancel, btnClose;
    FIELDS_DERIVED(PanelPopupQuit, UIPopupPanel, btnOK, btnCancel, btnClose)

    void awake() override;
    bool HasToBeAnswered() const override { return true; }
    void OnBackButton() override { OutNow(); }
};

}  // namespace archery
