#pragma once

// What a bow's next level gives and costs. Whoever takes it sees the result on a page of its own.

#include "pages/bows/BowPage.h"
#include "ui/controls/UICostButton.h"

namespace archery {

class PanelPopupBowLevelUp : public BowPage {
public:
    Ref<SceneObject> m_objMastery;
    Ref<UILabel> m_labelMasteryExp;
    Ref<UICostButton> m_btnUpgradeOn, m_btnUpgradeOff;  // the cards suffice, or not
    Ref<SceneObject> m_objLevelUp, m_objFullUpgrade;    // it can be levelled up; it is at its highest level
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
