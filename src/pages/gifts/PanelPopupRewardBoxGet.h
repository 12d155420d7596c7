#pragma once

// Shows what was in a gift that the player has just taken.

#include "engine/ui/UIGrid.h"
#include "engine/ui/UIScrollView.h"
#include "pages/gifts/UIRewardBoxSlot.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PanelPopupRewardBoxGet : public UIPopupPanel {
public:
    Ref<SceneObject> m_btnOK;
    Ref<UIScrollView> m_scvReward;
    Ref<UIGrid> m_gridReward;
    std::vector<Ref<UIRewardBoxSlot>> m_listRewardSlots;
    FIELDS_DERIVED(PanelPopupRewardBoxGet, UIPopupPanel, m_btnOK, m_scvReward, m_gridReward, m_listRewardSlots)

    static void Show(const CGiftInfo& gift);  // not for a single chest, which opens by itself

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnBackButton() override { OutNow(); }

private:
    void SetRewardBox(const CGiftInfo& gift);
};

}  // namespace archery
