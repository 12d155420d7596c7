#pragma once

// Shows what a bow's next level gives and costs. After the upgrade, PanelPopupBowLevelUpdirect shows the result.

#include "pages/bows/BowPage.h"
#include "ui/controls/UICostButton.h"

namespace archery {

class PanelPopupBowLevelUp : public BowPage {
public:
    Ref<SceneObject> m_objMastery;
    Ref<UILabel> m_labelMasteryExp;
    Ref<UICostButton> m_btnUpgradeOn, m_btnUpgradeOff;  // with enough cards, with too few
    Ref<SceneObject> m_objLevelUp, m_objFullUpgrade;    // the bow can be upgraded; it is at its highest level
    FIELDS_DERIVED(PanelPopupBowLevelUp, BowPage, m_objMastery, m_labelMasteryExp, m_btnUpgradeOn, m_btnUpgradeOff,
                   m_objLevelUp, m_objFullUpgrade)

    static void PlayPopupBowLevelUp(int32_t bowID, const Bar& bar);

    PopupTopInfoState State() const override { return PopupTopInfoState::BowLevelUp; }
    void OnIn(bool isFirstCall) override;
    void OnOut() override;

private:
    bool SetBowLevelInfo(int32_t bowID);
    void showStep(const BowStep& step);
    void SetNextUpgradeInfo();
};

}  // namespace archery
