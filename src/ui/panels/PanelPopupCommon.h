#pragma once

// The one message box for errors, failures and questions.
//   A new notice replaces the one shown and drops its callbacks.
//   If the notice shown has a callback, the game waits for the player's answer: a new notice without a callback waits
//   until the answer is given, and a change of phase leaves the box open.
// The question whether to quit has its own panel, PanelPopupQuit, and does not replace a notice.

#include <optional>
#include <string>

#include "engine/ui/UILabel.h"
#include "ui/panels/NoticeAnswer.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

enum class NoticeType {
    None,
    PatchFail,
    GroundMissing,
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
    Ref<SceneObject> m_btnClose, m_CenterOkBtn, m_RightOkBtn, m_LeftCancel, m_CenterCancelBtn;
    Ref<UILabel> m_NoticeLabel, m_TitleLabel;
    Ref<UILabel> m_ButtonText, m_RightButtonText;  // captions of the two OK buttons, always the same
    FIELDS_DERIVED(PanelPopupCommon, UIPopupPanel, m_btnClose, m_CenterOkBtn, m_RightOkBtn, m_LeftCancel,
                   m_CenterCancelBtn, m_NoticeLabel, m_TitleLabel, m_ButtonText, m_RightButtonText)

    // Without a message the texts follow from the type.
    void SetNoticePopup(NoticeType type, NoticeButtonType btnType, NoticeAnswer okCallback, NoticeAnswer cancelCallback,
                        const std::string& msg);
    void SetNoticePopup(NoticeType type, NoticeButtonType btnType, NoticeAnswer okCallback, NoticeAnswer cancelCallback,
                        const std::string& msg, const std::string& title, const std::string& button);

    void awake() override;
    void OnOut() override;
    void OnUpdate() override;
    void OnBackButton() override;
    bool HasToBeAnswered() const override { return m_shown && m_shown->isAwaited() && !m_shown->isObsolete(); }

private:
    struct Notice {
        NoticeType type;
        NoticeButtonType buttons;
        NoticeAnswer ok, cancel;
        std::string message, title, button;

        bool isAwaited() const { return ok || cancel; }
        bool isObsolete() const { return ok.isObsolete() || cancel.isObsolete(); }
    };

    void show(Notice notice);
    void SetNoticeButton(NoticeButtonType layout);
    void SetNoticeLabel(NoticeType type);
    void SetNoticeLabel(const std::string& title, const std::string& msg, const std::string& button);
    void setButtonText(const std::string& text);
    void answer(NoticeAnswer Notice::*callback);

    std::optional<Notice> m_shown;    // none once it is answered
    std::optional<Notice> m_waiting;  // shown after the answer
};

}  // namespace archery
