/*
 * Asks the player to confirm the exchange of a daily quest and sends the request. SetQuestReroll
 * stores the quest's slot and the end of its day before it opens the popup. The yes button sends
 * that slot, and OnIn watches for a new day.
 */
#include "pages/questbook/PanelPopupQuestReroll.h"

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "net/game/GS2CProtocolData.h"
#include "net/game/QuestInfos.h"
#include "player/quests/QuestManager.h"
#include "player/server/ServerRequests.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupQuestReroll);

using namespace GameObjectUtility;

void PanelPopupQuestReroll::SetQuestReroll(const CDailyQuestInfo& quest) {
    auto* panel = PrefabManager::panel<PanelPopupQuestReroll>();
    const CNotifyDailyQuestInfos* day = QuestManager::Instance()->DailyQuestInfo();
    // Without the day's data there is neither a count of changes nor an end of day to store, so
    // the popup does not open.
    if (!panel || !day) return;
    panel->m_Slot = quest.Slot;
    panel->m_dayEnd = day->NextDailyRefreshTime;
    SafeText(panel->m_labelQuestName, QuestManager::GetDailyQuestName(quest.QuestID, quest.QuestType));
    SafeText(panel->m_labelNoti,
             LocalizeUtility::LocalizeFormat("Quest_RerollNoti", int{day->DailyQuestChangeableCnt}));
    UIPopupPanelManager::PlayPopup(panel);
}

void PanelPopupQuestReroll::awake() {
    SafeSetClickEvent(m_btnCancel, [this] { OutNow(); });
    SafeSetClickEvent(m_btnYes, [this] {
        // Sends only the slot, not the quest, so it is valid just for the day on which the popup
        // was opened.
        ServerRequests::SendChangeDailyQuestReq(m_Slot);
        OutNow();
    });
}

// Closes when a new day begins, since that replaces the quest anyway.
void PanelPopupQuestReroll::OnIn(bool) {
    QuestManager::Instance()->RefreshQuest.add(whileOpen(), [this] {
        const CNotifyDailyQuestInfos* day = QuestManager::Instance()->DailyQuestInfo();
        // The next refresh time serves as the mark of the day. Other quest updates on the same day
        // leave it unchanged and the popup open.
        if (!day || day->NextDailyRefreshTime != m_dayEnd) OutNow();
    });
}

}  // namespace archery
