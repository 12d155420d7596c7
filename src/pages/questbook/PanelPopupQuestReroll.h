/*
 * Declares the popup that confirms the exchange of one daily quest, opened through SetQuestReroll.
 */
#pragma once

// Asks before a daily quest is changed for another one.

#include "engine/ui/UILabel.h"
#include "net/game/QuestInfos.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PanelPopupQuestReroll : public UIPopupPanel {
public:
    Ref<UILabel> m_labelQuestName, m_labelNoti;
    Ref<SceneObject> m_btnCancel, m_btnYes;
    FIELDS_DERIVED(PanelPopupQuestReroll, UIPopupPanel, m_labelQuestName, m_labelNoti, m_btnCancel, m_btnYes)

    static void SetQuestReroll(const CDailyQuestInfo& quest);

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnBackButton() override { OutNow(); }

private:
    uint8_t m_Slot = 0;
    // The day's next refresh time when the popup was opened. A different value later means that
    // m_Slot belongs to a past day.
    DateTime m_dayEnd;
};

}  // namespace archery
