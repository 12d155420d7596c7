#pragma once

// Base class of the pages opened from the lobby. Above each page lies the bar PanelPopupMainTopInfo with the back
// button. Pages opened from other pages are stacked: the back button closes the top one.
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
    enum class Back { Close, Home, Stay };  // Home: closes all pages; Stay: the page has handled it itself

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
    void OnBackButton() override;  // same as the bar's back button; for pages with a button of their own
};

}  // namespace archery
