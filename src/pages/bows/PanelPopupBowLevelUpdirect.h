#pragma once

// Shows the result of a bow's upgrade: the bar of its cards starts again, then its stats rise.

#include "pages/bows/BowPage.h"

namespace archery {

class PanelPopupBowLevelUpdirect : public BowPage {
public:
    Ref<UILabel> m_labelNextLevel;  // the new level, which replaces the one in m_labelLevel
    Ref<SceneObject> m_btnOk;
    FIELDS_DERIVED(PanelPopupBowLevelUpdirect, BowPage, m_labelNextLevel, m_btnOk)

    static void PlayPopupBowLevelUpDirect(int32_t bowID, UIPopupLevel level);

    PopupTopInfoState State() const override { return PopupTopInfoState::BowLevelUpDirection; }
    void awake() override;
    void OnIn(bool isFirstCall) override;

private:
    bool SetBowLevelInfo(int32_t bowID);
    Routine playUpgrade();

    BowStep m_step;  // the level reached
};

}  // namespace archery
