/*
 * Runs a message box that shows one notice and can hold back one more. SetNoticePopup() packs its
 * arguments into a Notice and either shows it or parks it in m_waiting. Buttons, back key and a
 * destroyed asker all end in answer(), which takes the notice out of m_shown, runs the chosen
 * callback and then keeps the box open, shows the parked notice or closes. A filled m_shown
 * therefore means that the notice has not been answered yet.
 */
#include "ui/panels/PanelPopupCommon.h"

#include <algorithm>

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupCommon);

using LocalizeUtility::Localize;

void PanelPopupCommon::awake() {
    // Both OK buttons give the same answer, and no layout shows the two together. The handlers
    // name a member of Notice instead of a callback, so they need no renewal when another notice
    // is shown.
    for (const auto& button : {m_CenterOkBtn, m_RightOkBtn})
        GameObjectUtility::SafeSetClickEvent(button, [this] { answer(&Notice::ok); });
    for (const auto& button : {m_LeftCancel, m_btnClose, m_CenterCancelBtn})
        GameObjectUtility::SafeSetClickEvent(button, [this] { answer(&Notice::cancel); });
}

void PanelPopupCommon::SetNoticePopup(NoticeType type, NoticeButtonType btnType, NoticeAnswer okCallback,
                                      NoticeAnswer cancelCallback, const std::string& msg) {
    SetNoticePopup(type, btnType, std::move(okCallback), std::move(cancelCallback), msg, Localize("ErrorCode_Title"),
                   "OK");
}

void PanelPopupCommon::SetNoticePopup(NoticeType type, NoticeButtonType btnType, NoticeAnswer okCallback,
                                      NoticeAnswer cancelCallback, const std::string& msg, const std::string& title,
                                      const std::string& button) {
    Notice notice{type, btnType, std::move(okCallback), std::move(cancelCallback), msg, title, button};
    // Only a notice without callbacks is parked, and only behind one that still needs an answer.
    // There is one place to wait: a second parked notice replaces the first. A notice with a
    // callback is shown at once, even over an open question.
    if (HasToBeAnswered() && !notice.isAwaited())
        m_waiting = std::move(notice);
    else
        show(std::move(notice));
}

void PanelPopupCommon::show(Notice notice) {
    SetNoticeButton(notice.buttons);
    // An empty message selects the texts by type; the title and button caption passed along are
    // then ignored.
    if (notice.message.empty())
        SetNoticeLabel(notice.type);
    else
        SetNoticeLabel(notice.title, notice.message, notice.button);
    // Comes last because the move empties the notice whose fields are read above.
    m_shown = std::move(notice);
}

void PanelPopupCommon::SetNoticeButton(NoticeButtonType layout) {
    // This layout leaves the buttons as they are.
    if (layout == NoticeButtonType::CenterBuy) return;
    // Each button lists the layouts it appears in and is hidden in the others. CancelOk, for
    // example, turns on the right OK, the left cancel and the close button and turns off both
    // center buttons.
    const auto shownIn = [&](const Ref<SceneObject>& button, std::initializer_list<NoticeButtonType> layouts) {
        GameObjectUtility::SafeSetActive(button, std::ranges::find(layouts, layout) != layouts.end());
    };
    using enum NoticeButtonType;
    shownIn(m_CenterOkBtn, {Ok, OkClose});
    shownIn(m_RightOkBtn, {CancelOk});
    shownIn(m_LeftCancel, {CancelOk});
    shownIn(m_btnClose, {CancelOk, OkClose});
    shownIn(m_CenterCancelBtn, {CenterCancel});
}

void PanelPopupCommon::SetNoticeLabel(NoticeType type) {
    struct Texts {
        NoticeType type;
        const char *title, *message, *button;
    };
    // The rows hold text keys, not texts, so the table can be constant while the lookup below
    // follows the current language.
    static constexpr Texts texts[] = {
        {NoticeType::PatchFail, "NoticeType_PatchFailTitle", "NoticeType_PatchFail", "NoticeType_BtnPatchFail"},
        {NoticeType::GroundMissing, "NoticeType_PatchFailTitle", "NoticeType_GroundMissing", "NoticeType_BtnPatchFail"},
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
        {NoticeType::CardAmountCaughtShort, "NoticeType_NeedMoreTitle", "NoticeType_NeedMoreCards", "Button_OK"},
        {NoticeType::CostCaughtShort, "NoticeType_NeedMoreTitle", "NoticeType_NeedMoreCurrency", "Button_OK"},
    };
    for (const Texts& text : texts)
        if (text.type == type)
            return SetNoticeLabel(Localize(text.title), Localize(text.message), Localize(text.button));
    // Reached by a type without a row, such as None: it gets the common title and OK caption.
    GameObjectUtility::SafeText(m_TitleLabel, Localize("PopupCommon_Title"));
    setButtonText(Localize("Button_OK"));
}

void PanelPopupCommon::SetNoticeLabel(const std::string& title, const std::string& msg, const std::string& button) {
    GameObjectUtility::SafeText(m_TitleLabel, title);
    GameObjectUtility::SafeText(m_NoticeLabel, msg);
    setButtonText(button);
}

void PanelPopupCommon::setButtonText(const std::string& text) {
    for (const auto& label : {m_ButtonText, m_RightButtonText}) GameObjectUtility::SafeText(label, text);
}

// The callback may show the next notice in this box; then the box stays open.
void PanelPopupCommon::answer(NoticeAnswer Notice::*callback) {
    // Empties m_shown before the callback runs, so that a notice set by the callback can be told
    // from the answered one and is not parked behind it. The local copy keeps the callback alive
    // during its own call. If a notice was parked already, it stays parked until the callback's
    // new notice is answered.
    const auto answered = std::exchange(m_shown, std::nullopt);
    if (answered && callback && (*answered).*callback) ((*answered).*callback)();
    if (m_shown) return;
    if (m_waiting)
        show(*std::exchange(m_waiting, std::nullopt));
    else
        OutNow();
}

// Dropping both notices releases their callbacks and keeps HasToBeAnswered() from reporting a
// question in a closed box.
void PanelPopupCommon::OnOut() {
    m_shown.reset();
    m_waiting.reset();
}

void PanelPopupCommon::OnUpdate() {
    // When the asker of either callback is gone, the notice ends without calling one; a parked
    // notice then gets its turn.
    if (m_shown && m_shown->isObsolete()) answer(nullptr);
}

// Back means OK where OK is the only button, and cancel for a question with both. Other layouts
// close without running a callback.
void PanelPopupCommon::OnBackButton() {
    if (m_shown && m_shown->buttons == NoticeButtonType::Ok) return answer(&Notice::ok);
    if (m_shown && m_shown->buttons == NoticeButtonType::CancelOk) return answer(&Notice::cancel);
    answer(nullptr);
}

}  // namespace archery
