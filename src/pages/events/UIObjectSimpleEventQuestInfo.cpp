/*
 * Shows a campaign on its tile and keeps the texts and the countdown current. SetData stores the
 * campaign in m_questData, from which the tap handler, the countdown and Refresh read it; Clear
 * ends the text observer and the countdown before it lets go of the campaign.
 */
#include "pages/events/UIObjectSimpleEventQuestInfo.h"

#include "core/GameObjectUtility.h"
#include "data/tables/EventQuestTables.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/events/EventQuestWidgets.h"
#include "player/quests/QuestManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIObjectSimpleEventQuestInfo);

using GameObjectUtility::SafeSetActive;
using GameObjectUtility::SafeText;
using LocalizeUtility::Localize;

void UIObjectSimpleEventQuestInfo::awake() {
    GameObjectUtility::SafeSetClickEvent(&object(), [this] {
        // Both are checked at the time of the tap, so the callback may be set after awake, and a
        // tap without a campaign does nothing.
        if (m_questData && m_callback) m_callback(*m_questData);
    });
}

void UIObjectSimpleEventQuestInfo::SetData(const std::shared_ptr<EventQuestData>& data) {
    const CRefEventQuestCampaign* row = data ? data->refQuestCampaign() : nullptr;
    if (!row) return;
    SetActive(true);
    m_questData = data;
    ShowBanner(m_icon, texIcon, *row, true);
    // Called directly because the tile may have been active already, and because SetActive above
    // ran before m_questData was replaced.
    onEnable();
    LocalizeUtility::ObserveLocalizeEvent(this, "texts", [this] { Refresh(); });
}

// Starts the countdown again: routines stop when their object is deactivated.
void UIObjectSimpleEventQuestInfo::onEnable() {
    if (m_questData) m_remainTime.play(this, ShowRemainTime(labelRemainTime, m_questData, OnOver));
}

void UIObjectSimpleEventQuestInfo::Clear() {
    LocalizeUtility::DropLocalizeEvents(this);
    m_remainTime.clear();
    m_questData = nullptr;
    m_icon.Forget();
    SetActive(false);
}

void UIObjectSimpleEventQuestInfo::Refresh() {
    const CRefEventQuestCampaign* row = m_questData ? m_questData->refQuestCampaign() : nullptr;
    if (!row || !m_questData->campaignInfo) return;
    SafeText(labelTitle, Localize(row->Name));
    const int newCount = m_questData->GetNewCompletedQuestCount();
    // A campaign without points gets the worded badge whatever the count is. Otherwise a count of
    // 3 shows "3", and 0 hides the badge.
    const bool isNew = !m_questData->HasPoints();
    SafeSetActive(objRootBadge, isNew || newCount > 0);
    SafeText(labelBadge, isNew ? Localize("Lobby_EventQuest_Badge") : std::to_string(newCount));
}

}  // namespace archery
