#pragma once

#include "engine/ui/UITable.h"
#include "pages/questbook/QuestSeasonPage.h"
#include "pages/questbook/QuestSlots.h"
#include "ui/controls/UIObjectToggle.h"
#include "ui/lists/SlotPool.h"

namespace archery {

// The quests: those of the day with its gifts, and the season's pass.
class PanelPopupQuest : public QuestSeasonPage {
public:
    NESTED_ENUM(PopupQuestStateType, int32_t, QuestPass = 0, Quest)

    Ref<UIObjectToggleController> m_ToggleController;
    Ref<UILabel> m_labelDailyGiftRefreshTime;
    Ref<UIGrid> m_gridGift;
    std::vector<Ref<UIDailyGiftSlot>> m_listDailyGiftSlots;
    Ref<UIScrollView> m_scvQuest;
    Ref<UITable> m_tableQuest;
    Ref<UIQuestInfoSlot> m_baseQuest;
    Ref<UIQuestCompleteInfoSlot> m_baseQuestComplete;
    FIELDS_DERIVED(PanelPopupQuest, QuestSeasonPage, m_ToggleController, m_labelDailyGiftRefreshTime, m_gridGift,
                   m_listDailyGiftSlots, m_scvQuest, m_tableQuest, m_baseQuest, m_baseQuestComplete)

    static void PlayPopupQuest(bool isQuest);  // else the pass

    PopupTopInfoState State() const override { return PopupTopInfoState::Quest; }
    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnOut() override;

    // Offers the pro pass over the open page, when it is time for that.
    Routine OpenProPassPurchaseCoroutine();

private:
    void OnToggle(PopupQuestStateType type);
    void Refresh();
    void RefreshDailyGift();
    void RefreshDailyQuest();
    void ShowTimes();
    Routine followTime();
    Routine TutorialCoroutine();

    PopupQuestStateType m_QuestStateType = PopupQuestStateType::Quest;
    SlotPool<UIQuestInfoSlot> m_quests;
    SlotPool<UIQuestCompleteInfoSlot> m_completeQuests;
};

}  // namespace archery
