#pragma once

// Asks for a review in the app's store.

#include "pages/frame/PanelPopupDisplay.h"

namespace archery {

class PanelPopupReview : public PanelPopupDisplay {
public:
    Ref<SceneObject> m_btnClose, m_btnReview;
    FIELDS_DERIVED(PanelPopupReview, PanelPopupDisplay, m_btnClose, m_btnReview)

    // True every few levels, once per level, until the player has opened the store's review page.
    static bool IsDue();

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnBackButton() override { OutNow(); }
};

}  // namespace archery
