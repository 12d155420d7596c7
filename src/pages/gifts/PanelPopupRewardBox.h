#pragma once

// The gift box: all gifts that the player can claim. Its tab for news is locked, since there is no news yet.

#include "engine/ui/UIGrid.h"
#include "engine/ui/UIScrollView.h"
#include "pages/frame/SubPage.h"
#include "pages/gifts/UIRewardBoxSlot.h"
#include "ui/controls/UIObjectToggle.h"
#include "ui/lists/SlotPool.h"

namespace archery {

// A row of the gift box: what the gift is for, its contents, and how long it can still be claimed.
class UIRewardBoxInfo : public MonoBehaviourObject {
public:
    Ref<SceneObject> m_btnClaim;
    Ref<UILabel> m_labelTitle, m_labelDesc, m_labelTime;
    Ref<UIScrollView> m_scvReward;
    Ref<UIGrid> m_gridReward;
    FIELDS(UIRewardBoxInfo, m_btnClaim, m_labelTitle, m_labelDesc, m_labelTime, m_scvReward, m_gridReward)

    void SetRewardBox(const Ref<SceneObject>& slot, const CGiftInfo& gift);

private:
    void SetTexts(const CGiftInfo& gift);
    Routine awaitEnd(DateTime end);

    SlotPool<UIRewardBoxSlot> m_slots;
    RoutineSlot m_TimeUpdateCoroutine;
};

class PanelPopupRewardBox : public SubPage {
public:
    Ref<UIObjectToggleController> m_ToggleController;
    Ref<UIScrollView> m_scvRewardBox;
    Ref<UIGrid> m_gridRewardBox;
    Ref<SceneObject> m_baseRewardList, m_baseRewardBoxSlot;
    Ref<SceneObject> m_objEmpty;
    FIELDS_DERIVED(PanelPopupRewardBox, SubPage, m_ToggleController, m_scvRewardBox, m_gridRewardBox, m_baseRewardList,
                   m_baseRewardBoxSlot, m_objEmpty)

    static void PlayPopupRewardBox();  // unless it is open

    PopupTopInfoState State() const override { return PopupTopInfoState::RewardBox; }
    void awake() override;
    void OnIn(bool isFirstCall) override;

private:
    NESTED_ENUM(PopupRewardType, int32_t, News = 0, RewardBox)
    void RefreshRewardList();

    SlotPool<UIRewardBoxInfo> m_rows;
};

}  // namespace archery
