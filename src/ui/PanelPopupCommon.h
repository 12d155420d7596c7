/*
 * Declares a popup that is set up by one SetNoticePopup() call: a NoticeType says what the notice
 * is about, and a NoticeButtonType which arrangement of buttons it gets. The type, the button type
 * and one pending call for each of the two answers are kept as members, so that they are still
 * there when a button is pressed later.
 */
#pragma once

// The one message box for errors, failures and questions. A new notice replaces the one shown.

#include "engine/base/Signal.h"
#include "engine/ui/UILabel.h"
#include "ui/UIPopupPanel.h"

namespace archery {

enum class NoticeType {
    None,
    PatchFail,
    ForceUpdateApp,
    UpdateApp,
    ResourceErrorCode,
    ErrorCode,
    NetworkUnStable,
    PlayerUnreadable,
    PlayerNotStored,
    GameQuit,
    GameCenterLoginFailed,
    CardAmountCaughtShort,
    CostCaughtShort
};
enum class NoticeButtonType { Ok, CancelOk, OkClose, CenterCancel, CenterBuy };

class PanelPopupCommon : public UIPopupPanel {
public:
    // Each Ref is named a second time in FIELDS_DERIVED below; a new one has to be added in both
    // places to be one of the panel's fields.
    Ref<SceneObject> m_btnClose, m_CenterOkBtn, m_RightOkBtn, m_LeftCancel, m_CenterCancelBtn;
    Ref<UILabel> m_NoticeLabel, m_TitleLabel;
    Ref<UILabel> m_ButtonText, m_RightButtonText;  // captions of the two OK buttons, always the same
    FIELDS_DERIVED(PanelPopupCommon, UIPopupPanel, m_btnClose, m_CenterOkBtn, m_RightOkBtn, m_LeftCancel,
                   m_CenterCancelBtn, m_NoticeLabel, m_TitleLabel, m_ButtonText, m_RightButtonText)

    using Callback = std::function<void()>;
    // Without a message the texts follow from the type.
    void SetNoticePopup(NoticeType type, NoticeButtonType btnType, Callback okCallback, Callback cancelCallback,
                        const std::string& msg);
    // Takes title, message and button text from the caller, where the shorter form passes at most
    // a message.
    void SetNoticePopup(NoticeType type, NoticeButtonType btnType, Callback okCallback, Callback cancelCallback,
                        const std::string& msg, const std::string& title, const std::string& button);

    void awake() override;
    void OnBackButton() override;

private:
    void SetNoticeButton();
    void SetNoticeLabel();
    void SetNoticeLabel(const std::string& title, const std::string& msg, const std::string& button);
    void setButtonText(const std::string& text);
    void answer(PendingCall<>* callback);

    NoticeType m_NoticeType = NoticeType::None;
    NoticeButtonType m_NoticeBtnType = NoticeButtonType::Ok;
    // Both answers have the same type, so answer() can take a pointer to either of them.
    PendingCall<> m_OkCallbakc;
    PendingCall<> m_CancelCallback;
    int m_noticeCount = 0;
};

}  // namespace archery
