/*
 * Shows one event quest campaign as a clickable entry with icon, title, badge and countdown.
 * SetData stores the campaign, starts the countdown and subscribes to text changes; Clear undoes
 * this and hides the entry. The countdown keeps itself going: each call of IvkUpdateTime schedules
 * the next one until the time has run out.
 */
#include "quests/UIObjectSimpleEventQuestInfo.h"

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "quests/QuestManager.h"
#include "ui/LocalizeUtility.h"
#include "ui/UIUtility.h"

namespace archery {

REGISTER_COMPONENT(UIObjectSimpleEventQuestInfo);

using GameObjectUtility::SafeSetActive;
using GameObjectUtility::SafeText;
using LocalizeUtility::Localize;

void UIObjectSimpleEventQuestInfo::awake() {
    GameObjectUtility::SafeSetClickEvent(&object(), [this] {
        if (m_questData && m_callback) m_callback(*m_questData);
    });
}

void UIObjectSimpleEventQuestInfo::SetData(const std::shared_ptr<EventQuestData>& data) {
    const CRefEventQuestCampaign* row = data ? data->refQuestCampaign() : nullptr;
    // Data without a campaign row is ignored as a whole: the entry keeps showing what it showed
    // before.
    if (!row) return;
    SetActive(true);
    m_questData = data;
    m_icon.Show(texIcon, row->EventIcon, [](const auto& name, const auto& callback) {
        ResourceManager::GetEventQuestIcon(name, callback, true);
    });
    // Must be set before the call below, which uses it to tell a campaign that was already over
    // when shown from one that ends on screen.
    m_isFirstTimeUpdate = true;
    IvkUpdateTime();
    LocalizeUtility::ObserveLocalizeEvent(this, "texts", [this] { Refresh(); });
}

void UIObjectSimpleEventQuestInfo::Clear() {
    LocalizeUtility::DropLocalizeEvents(this);
    cancelInvoke("IvkUpdateTime");
    m_questData = nullptr;
    m_icon.Forget();
    SetActive(false);
}

void UIObjectSimpleEventQuestInfo::Refresh() {
    const CRefEventQuestCampaign* row = m_questData ? m_questData->refQuestCampaign() : nullptr;
    if (!row || !m_questData->campaignInfo) return;
    SafeText(labelTitle, Localize(row->Name));
    const int newCount = m_questData->GetNewCompletedQuestCount();
    // A campaign without points gets the fixed badge text, whatever its count. With points the
    // badge shows the count and is hidden at 0.
    const bool isNew = !m_questData->HasPoints();
    SafeSetActive(objRootBadge, isNew || newCount > 0);
    SafeText(labelBadge, isNew ? Localize("Lobby_EventQuest_Badge") : std::to_string(newCount));
}

// Once it has run out it shows no time left for a moment, then none at all.
void UIObjectSimpleEventQuestInfo::IvkUpdateTime() {
    // SetData can call this while a scheduled call is pending; cancelling first keeps a single
    // chain running.
    cancelInvoke("IvkUpdateTime");
    if (!m_questData) return;
    const TimeSpan remaining = EventQuests::GetEventQuestRemainTime(*m_questData);
    const bool isFirst = std::exchange(m_isFirstTimeUpdate, false);
    // The label's own text serves as memory: the first call at zero writes the zero time, and the
    // next one finds it there, writes the dashes and schedules nothing more.
    const bool isZeroShown = labelRemainTime && labelRemainTime->text == UIUtility::GetTimeString(0);
    if (remaining <= TimeSpan{} && (isFirst || isZeroShown)) return SafeText(labelRemainTime, "--:--:--");
    SafeText(labelRemainTime, UIUtility::GetTimeString(remaining));
    invokeLater("IvkUpdateTime", 1, [this] { IvkUpdateTime(); });
}

}  // namespace archery
