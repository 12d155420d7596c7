#pragma once

// Shows what a bow's next rank adds, and the missions that it requires. After a rank-up, the page stays open and shows
// the rank after that.

#include "engine/ui/UIGrid.h"
#include "engine/ui/UIScrollView.h"
#include "pages/bows/UIBowUpgradeInfo.h"
#include "pages/bows/UISlotBowRankMission.h"
#include "pages/frame/SubPage.h"
#include "ui/lists/SlotPool.h"

namespace archery {

class PanelPopupBowRankUp : public SubPage {
public:
    Ref<UILabel> m_labelRank;
    Ref<UILabel> m_labelNextRank;  // says what the page shows: the next rank's gains, or that there is no next rank
    Ref<UIBowUpgradeInfo> m_BowLevelInfo;
    Ref<SceneObject> m_objMastery;
    Ref<UILabel> m_labelMasteryExp;
    Ref<SceneObject> m_btnNotUpgrade;  // shown while missions are unfinished
    Ref<UICostButton> m_btnUpgrade;
    Ref<SceneObject> m_objMissionTitle;
    Ref<UIScrollView> m_ScrollView;
    Ref<UIGrid> m_Grid;
    Ref<SceneObject> m_baseSlot;
    FIELDS_DERIVED(PanelPopupBowRankUp, SubPage, m_labelRank, m_labelNextRank, m_BowLevelInfo, m_objMastery,
                   m_labelMasteryExp, m_btnNotUpgrade, m_btnUpgrade, m_objMissionTitle, m_ScrollView, m_Grid,
                   m_baseSlot)

    static void PlayPopupBowRankUp(int32_t bowID);

    PopupTopInfoState State() const override { return PopupTopInfoState::BowRankUp; }
    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnOut() override;

private:
    void Refresh();
    bool SetBowLevelInfo(int32_t bowID);
    void MakeSlot();
    void OnClickUpgradeButton(ECostType costType, int cost);

    int32_t m_BowID = 0;  // 0: none
    bool m_isLastRank = false;
    SlotPool<UISlotBowRankMission> m_slots;
};

}  // namespace archery
