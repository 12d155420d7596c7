#pragma once

// A bow has reached a new level: the bar starts over, then its values grow.

#include "pages/bows/BowPage.h"

namespace archery {

class PanelPopupBowLevelUpdirect : public BowPage {
public:
    Ref<UILabel> m_labelNextLevel;  // the new one, in place of the old one
    Ref<SceneObject> m_btnOk;
    FIELDS_DERIVED(PanelPopupBowLevelUpdirect, BowPage, m_labelNextLevel, m_btnOk)

    static void PlayPopupBowLevelUpDirect(int32_t bowID, UIPopupLevel level);

    PopupTopInfoState State() const override { return PopupTopInfoState::BowLevelUpDirection; }
    void awake() override;
    void OnIn(bool isFirstCall) override;

private:
    bool SetBowLevelInfo(int32_t bowID);
    Routine playUpgrade();

    BowStep m_step;  // as it is now
};

}  // namespace archery
