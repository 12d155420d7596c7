/*
 * Runs the page of one campaign: its banner, the progress to the next milestone and the tabs.
 * PlayPopupEventQuest stores the campaign before it opens the page, and the other methods rely on
 * it without checking. RefreshData computes the texts and the gauge, then passes through
 * ToggleClick to redraw the current tab. It runs again whenever the campaigns or the language
 * change.
 */
#include "pages/events/PanelPopupEventQuestDetailInfo.h"

#include "core/GameObjectUtility.h"
#include "data/tables/EventQuestTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "net/game/QuestInfos.h"
#include "pages/events/EventQuestWidgets.h"
#include "player/account/AccountManager.h"
#include "player/quests/QuestManager.h"
#include "ui/controls/UIUtility.h"
#include "ui/panels/PrefabManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupEventQuestDetailInfo).madeFrom("UI/PanelPopupEventQuestInfo");

using namespace GameObjectUtility;
using LocalizeUtility::Localize;
using LocalizeUtility::LocalizeFormat;

void PanelPopupEventQuestDetailInfo::PlayPopupEventQuest(int32_t campaignID) {
    auto* page = PrefabManager::panel<PanelPopupEventQuestDetailInfo>();
    const auto data = QuestManager::Instance()->GetEventQuest(campaignID);
    // These checks let OnIn and RefreshData use m_questData and its table row without testing for
    // null.
    if (!page || !data || !data->refQuestCampaign()) return;
    page->m_questData = data;
    page->Open();
}

void PanelPopupEventQuestDetailInfo::awake() {
    if (scriptToggle)
        scriptToggle->SetCallback([this](const UIObjectToggle* toggle) { ToggleClick(toggle->ToggleIndex()); });
}

void PanelPopupEventQuestDetailInfo::OnIn(bool) {
    QuestManager& quests = *QuestManager::Instance();
    ShowBanner(m_icon, texIcon, *m_questData->refQuestCampaign(), false);
    // The page opens on the quests, even if another tab was chosen the last time. RefreshData
    // later shows the tab held in m_tabType.
    m_tabType = TabType::Quest;
    if (scriptToggle) {
        scriptToggle->SetLockToggle(static_cast<int>(TabType::Ranking), !m_questData->HasRankings());
        scriptToggle->ResetToggle(static_cast<int>(m_tabType), false);
    }
    quests.RefreshEventQuestCampaigns.add(whileOpen(), [this] { RefreshData(); });
    LocalizeUtility::ObserveLocalizeEvent(whileOpen(), "texts", [this] { RefreshData(); });
    AccountManager& account = AccountManager::Instance();
    if (account.ValidCheckTutorial(ETutorialStep::EventQuest, false))
        account.SetTutorialStep(ETutorialStep::EventQuest, true);
}

void PanelPopupEventQuestDetailInfo::OnOut() {
    m_remainTime.clear();
}

// Also marks the present progress as seen: the badge of the lobby's tile only counts quests with newer points.
void PanelPopupEventQuestDetailInfo::RefreshData() {
    m_questData->UpdateClearedCount();
    QuestManager::Instance()->SaveEventQuestProcessStatus();
    m_remainTime.play(this, ShowRemainTime(labelRemainTime, m_questData));  // a new round may have begun

    // Without campaignInfo, both the points and the milestone reached count as 0.
    const int points = m_questData->campaignInfo ? m_questData->campaignInfo->EventQuestPoint : 0;
    const uint8_t reached = m_questData->campaignInfo ? m_questData->campaignInfo->UnlockTierID : 0;
    int total = 0;
    const CRefEventQuestPointReward* next = nullptr;
    // Fills in total and next. The points are counted anew towards each milestone, so total has to
    // be added for the sum: with a total of 300, 40 points and 100 required, the gauge reads "40 /
    // 100" and the label gets 340.
    DataManager::Instance().GetNextTierReward(m_questData->CampaignID, reached, total, next);
    // After the last milestone next stays null. The points then serve as their own goal, as in "40
    // / 40", and the gauge is set to full.
    const int goal = next ? next->EventQuestPointRequired : points;
    SafeText(labelName, Localize(m_questData->refQuestCampaign()->Name));
    SafeText(labelCurrTier, std::to_string(reached));
    SafeText(labelNextTierReward, std::to_string(next ? next->TierID : reached));
    SafeTextFormat(labelQuestGauge, "{0} / {1}", points, goal);
    if (gaugeQuestBar) gaugeQuestBar->setValue(next ? UIUtility::ShareOf(points, goal) : 1);
    SafeText(labelGainedPoints, LocalizeFormat("EventQuest_Quest_Points", total + points));
    // Shows the current tab again, so that it takes over the new data too.
    ToggleClick(static_cast<int>(m_tabType));
}

// The toggle's index, the value of TabType and the position in tabs must agree. A tab is made
// active before its Show is called, and the hidden ones get no data.
void PanelPopupEventQuestDetailInfo::ToggleClick(int index) {
    m_tabType = static_cast<TabType>(index);
    for (size_t i = 0; i < tabs.size(); ++i) {
        const bool isShown = static_cast<int>(i) == index;
        SafeSetActive(tabs[i], isShown);
        if (isShown && tabs[i]) tabs[i]->Show(m_questData);
    }
}

}  // namespace archery
