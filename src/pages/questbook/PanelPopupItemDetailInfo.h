#pragma once

// Shows one item, which the player can look at or claim.

#include "pages/chests/UIOpenCardInfo.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PanelPopupItemDetailInfo : public UIPopupPanel {
public:
    Ref<UIOpenCardInfo> m_ItemInfo;
    Ref<SceneObject> m_btnOK, m_btnClaim, m_btnClose;
    FIELDS_DERIVED(PanelPopupItemDetailInfo, UIPopupPanel, m_ItemInfo, m_btnOK, m_btnClaim, m_btnClose)

    // claim: called once, when the player claims the item; without it the item is only shown.
    static void PlayPopupItemDetailInfo(EItemType itemType, int32_t itemID, int32_t amount,
                                        std::function<void()> claim = {});

    void awake() override;
    void OnBackButton() override { OutNow(); }

private:
    PendingCall<> m_CallBack;
};

}  // namespace archery
