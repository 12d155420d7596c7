/*
 * Declares the popup that sells the pro pass, opened through the static Show and closed by the
 * close button, the back button or a pass gained while it is open.
 */
#pragma once

// Offers the season's pro pass: what it gives, and what it costs.

#include "engine/ui/UITexture.h"
#include "ui/controls/UICostButton.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PanelPopupBuyProPass : public UIPopupPanel {
public:
    Ref<UITexture> m_texProPass;
    Ref<UILabel> m_labelSeasonName, m_labelSeasonNum;
    Ref<UILabel> m_lableUnlockVictoryChestReduce;
    Ref<UICostButton> m_btnBuy;
    Ref<UILabel> m_labelSaleEndTime;
    Ref<SceneObject> m_btnClose;
    // Of these two and m_btnBuy, SetUIData shows exactly one.
    Ref<SceneObject> m_objActivated, m_objSaleEnd;
    FIELDS_DERIVED(PanelPopupBuyProPass, UIPopupPanel, m_texProPass, m_labelSeasonName, m_labelSeasonNum,
                   m_lableUnlockVictoryChestReduce, m_btnBuy, m_labelSaleEndTime, m_btnClose, m_objActivated,
                   m_objSaleEnd)

    static void Show();

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnBackButton() override { OutNow(); }

private:
    void SetUIData();

    // Holds the countdown of the sale. SetUIData clears it before it starts another, so repeated
    // refreshes do not leave several countdowns writing to one label.
    RoutineSlot m_SaleEndTimeCoroutine;
};

}  // namespace archery
