/*
 * Shows a notice in a single reusable box and reports the player's answer. SetNoticePopup() stores
 * the callbacks and the layout, then sets the buttons and the texts from them. A click or the back
 * key ends in answer(), which runs the chosen callback and closes the box. A counter of notices
 * links the two halves: it tells answer() whether the callback has already put another notice into
 * the box.
 */
#include "ui/PanelPopupCommon.h"

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "ui/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupCommon);

using LocalizeUtility::Localize;

// The handlers are set once and pass the address of a callback member, so a click runs whatever
// the current notice has stored there. The close button counts as a cancel.
void PanelPopupCommon::awake() {
    for (const auto& button : {m_CenterOkBtn, m_RightOkBtn})
        GameObjectUtility::SafeSetClickEvent(button, [this] { answer(&m_OkCallbakc); });
    for (const auto& button : {m_LeftCancel, m_btnClose, m_CenterCancelBtn})
        GameObjectUtility::SafeSetClickEvent(button, [this] { answer(&m_CancelCallback); });
}

// The title and button text given here take effect only with a message of its own; an empty one
// selects the texts by type.
void PanelPopupCommon::SetNoticePopup(NoticeType type, NoticeButtonType btnType, Callback okCallback,
                                      Callback cancelCallback, const std::string& msg) {
    SetNoticePopup(type, btnType, std::move(okCallback), std::move(cancelCallback), msg, Localize("ErrorCode_Title"),
                   "OK");
}

void PanelPopupCommon::SetNoticePopup(NoticeType type, NoticeButtonType btnType, Callback okCallback,
                                      Callback cancelCallback, const std::string& msg, const std::string& title,
                                      const std::string& button) {
    ++m_noticeCount;
    // Type and layout must be stored before the calls below, which read them from the members.
    m_NoticeType = type;
    m_NoticeBtnType = btnType;
    m_OkCallbakc = std::move(okCallback);
    m_CancelCallback = std::move(cancelCallback);
    SetNoticeButton();
    if (msg.empty())
        SetNoticeLabel();
    else
        SetNoticeLabel(title, msg, button);
}

// Sets each of the five buttons to shown or hidden, so that a reused box keeps none from the
// layout before. CancelOk, for example, shows the right OK, the left cancel and the close button,
// and hides both centre ones. CenterBuy returns early and leaves the buttons as they are.
void PanelPopupCommon::SetNoticeButton() {
    if (m_NoticeBtnType == NoticeButtonType::CenterBuy) return;
    const auto shownIn = [this](const Ref<SceneObject>& button, std::initializer_list<NoticeButtonType> layouts) {
        bool isShown = false;
        for (const NoticeButtonType layout : layouts) isShown |= layout == m_NoticeBtnType;
        GameObjectUtility::SafeSetActive(button, isShown);
    };
    using enum NoticeButtonType;
    shownIn(m_CenterOkBtn, {Ok, OkClose});
    shownIn(m_RightOkBtn, {CancelOk});
    shownIn(m_LeftCancel, {CancelOk});
    shownIn(m_btnClose, {CancelOk, OkClose});
    shownIn(m_CenterCancelBtn, {CenterCancel});
}

void PanelPopupCommon::SetNoticeLabel() {
    struct Texts {
        NoticeType type;
        const char *title, *message, *button;
    };
    // Holds text keys, not texts: they are localized each time a notice is shown. A new notice
    // type needs a row here unless its callers pass a message.
    static constexpr Texts texts[] = {
        {NoticeType::PatchFail, "NoticeType_PatchFailTitle", "NoticeType_PatchFail", "NoticeType_BtnPatchFail"},
        {NoticeType::ForceUpdateApp, "NoticeType_ForceUpdateTitle", "NoticeType_ForceUpdate", "Button_Update"},
        {NoticeType::UpdateApp, "NoticeType_UpdateAppTitle", "NoticeType_UpdateApp", "Button_Update"},
        {NoticeType::ResourceErrorCode, "NoticeType_ErrorTitle", "NoticeType_ErrorLabel", "Button_OK"},
        {NoticeType::ErrorCode, "NoticeType_ErrorTitle", "NoticeType_ErrorLabel", "Button_OK"},
        {NoticeType::NetworkUnStable, "NoticeType_NetworkUnstableTitle", "NoticeType_NetworkUnstable", "Button_OK"},
        {NoticeType::PlayerUnreadable, "NoticeType_PlayerTitle", "NoticeType_PlayerUnreadable",
         "NoticeType_BtnPatchFail"},
        {NoticeType::PlayerNotStored, "NoticeType_PlayerTitle", "NoticeType_PlayerNotStored",
         "NoticeType_BtnPatchFail"},
        {NoticeType::GameQuit, "NoticeType_GameQuitTitle", "NoticeType_GameQuit", "Button_Quit"},
        {NoticeType::GameCenterLoginFailed, "NoticeType_ErrorTitle", "LoginFailed_GPG", "Button_OK"},
        {NoticeType::CardAmountCaughtShort, "NoticeType_ErrorTitle", "NoticeType_NeedMoreCards", "Button_OK"},
        {NoticeType::CostCaughtShort, "NoticeType_ErrorTitle", "NoticeType_NeedMoreCurrency", "Button_OK"},
    };
    for (const Texts& text : texts)
        if (text.type == m_NoticeType)
            return SetNoticeLabel(Localize(text.title), Localize(text.message), Localize(text.button));
    // Reached when the type has no row in the table: the title and the button get general texts.
    GameObjectUtility::SafeText(m_TitleLabel, Localize("PopupCommon_Title"));
    setButtonText(Localize("Button_OK"));
}

void PanelPopupCommon::SetNoticeLabel(const std::string& title, const std::string& msg, const std::string& button) {
    GameObjectUtility::SafeText(m_TitleLabel, title);
    GameObjectUtility::SafeText(m_NoticeLabel, msg);
    setButtonText(button);
}

// Both OK buttons get the text, since a layout shows at most one of them. The cancel buttons keep
// their own.
void PanelPopupCommon::setButtonText(const std::string& text) {
    for (const auto& label : {m_ButtonText, m_RightButtonText}) GameObjectUtility::SafeText(label, text);
}

// The callback may raise the next notice in this very box; then the box stays open for it.
void PanelPopupCommon::answer(PendingCall<>* callback) {
    // Suppose the count is 7 here. If the callback raises another notice, the count becomes 8 and
    // the function returns early, because the stored callbacks now belong to that notice and must
    // be neither cleared nor closed away.
    const int answered = m_noticeCount;
    if (callback) callback->invoke();
    if (m_noticeCount != answered) return;
    // Only one callback has run, but both are dropped, so nothing of an answered notice remains.
    m_OkCallbakc.clear();
    m_CancelCallback.clear();
    OutNow();
}

// The back key acts as OK where that is the only button, and as cancel where there is a choice. In
// the other layouts it closes the box without running a callback.
void PanelPopupCommon::OnBackButton() {
    switch (m_NoticeBtnType) {
        case NoticeButtonType::Ok:
            return answer(&m_OkCallbakc);
        case NoticeButtonType::CancelOk:
            return answer(&m_CancelCallback);
        default:
            return answer(nullptr);
    }
}

}  // namespace archery
