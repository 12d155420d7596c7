#pragma once

// A page that the lobby leads to. It lies below the sub-page bar, which has its way back. Pages opened from
// pages are stacked: each way back closes the top one.
//
//     class PanelShop : public SubPage {
//         PopupTopInfoState State() const override { return PopupTopInfoState::Shop; }
//         Back OnBack(bool) override { return Back::Home; }
//     };
//     PrefabManager::panel<PanelShop>()->Open();

#include "core/CommonDefine.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class SubPage : public UIPopupPanel {
public:
    using PopupTopInfoState = CommonDefine::PopupTopInfoState;
    enum class Back { Close, Home, Stay };  // Home leaves all pages, Stay means that the page has used it itself

    // What the bar offers while this page is on top.
    struct Bar {
        bool IsVisibleBack = true;
        bool IsTopButtonClickAble = true;  // profile, settings and reward box
        UIPopupLevel level = UIPopupLevel::Bottom;
    };

    virtual PopupTopInfoState State() const = 0;
    virtual Back OnBack(bool /*isOnlyPage*/) { return Back::Close; }

    void Open(const Bar& bar);
    void Open() { Open(Bar()); }
    void OnBackButton() override;  // the same as the bar's way back, for pages with a button of their own
};

}  // namespace archery
