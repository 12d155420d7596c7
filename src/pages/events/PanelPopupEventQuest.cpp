/*
 * Shows the event campaigns as rows that open the campaign's own page when clicked. UpdateData
 * fetches the campaigns, asks for the player's rank where there is a ranking, and resets the list,
 * whose callback then has each row fill itself. It runs on focus, when the campaigns or the
 * language change, and when a row's time is over. Newly arrived ranks only refresh the existing
 * rows.
 */
#include "pages/events/PanelPopupEventQuest.h"

#include "core/GameObjectUtility.h"
#include "data/tables/EventQuestTables.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/events/EventQuestWidgets.h"
#include "pages/events/PanelPopupEventQuestDetailInfo.h"
#include "player/account/AccountManager.h"
#include "player/quests/QuestManager.h"
#include "player/ranking/RankingManager.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIObjectEventQuest);
REGISTER_COMPONENT(PanelPopupEventQuest);

using namespace GameObjectUtility;
using LocalizeUtility::Localize;

// --- a campaign ---

void UIObjectEventQuest::SetData(const std::shared_ptr<EventQuestData>& data, std::function<void()> onOver) {
    const CRefEventQuestCampaign* row = data->refQuestCampaign();
    if (!row) return;
    SafeText(labelName, Localize(row->Name));
    SafeText(labelDesc, Localize(row->Desc));
    ShowBanner(m_icon, texIcon, *row, true);
    // The slot belongs to the row, so a row that is reused for another campaign plays its new
    // countdown in the same slot. onOver is handed on to that countdown.
    m_remainTime.play(this, ShowRemainTime(labelRemainTime, data, std::move(onOver)));
    const auto* own =
        RankingManager::Instance()->GetMyRankingInfo({ERankingType::EventQuestCampaign, data->CampaignID});
    // A dash stands for the rank unless the campaign has rankings and the player's entry has a
    // rank above 0.
    const bool isRanked = own && own->Rank > 0 && data->HasRankings();
    SafeText(labelRank, LocalizeUtility::LocalizeFormat("Event_Rank", isRanked ? std::to_string(own->Rank) : "-"));
    SafeSetActive(objRootBadge, !data->HasPoints());
    SafeText(labelBadge, Localize("Lobby_EventQuest_Badge"));
    // Only the ID is captured, so the page looks the campaign up again at the time of the click.
    SafeSetClickEvent(&object(), [id = data->CampaignID] { PanelPopupEventQuestDetailInfo::PlayPopupEventQuest(id); });
}

// --- all of them ---

void PanelPopupEventQuest::PlayPopupEventQuest() {
    if (auto* panel = PrefabManager::panel<PanelPopupEventQuest>()) UIPopupPanelManager::PlayPopup(panel);
}

void PanelPopupEventQuest::awake() {
    SafeSetClickEvent(btnClose, [this] { Out(); });
    if (!wrapContent) return;
    wrapContent->onInitializeItem = [this](SceneObject* go, int, int index) {
        auto* row = go->getComponent<UIObjectEventQuest>();
        if (row && index < static_cast<int>(m_listQuestData.size()))
            row->SetData(m_listQuestData[static_cast<size_t>(index)], [this] { UpdateData(); });
    };
}

void PanelPopupEventQuest::OnIn(bool) {
    // UpdateData would send the ranking searches again, so an answer to them must not lead there.
    // The rows read the new rank from RankingManager themselves.
    RankingManager::Instance()->RefreshRankInfo.add(whileOpen(), [this](ERankingType) {
        if (wrapContent) wrapContent->UpdateItemForRefresh();
    });
    QuestManager::Instance()->RefreshEventQuestCampaigns.add(whileOpen(), [this] { UpdateData(); });
    LocalizeUtility::ObserveLocalizeEvent(whileOpen(), "texts", [this] { UpdateData(); });
    AccountManager& account = AccountManager::Instance();
    // The page of a single campaign makes the same check, so either of the two can set this step.
    if (account.ValidCheckTutorial(ETutorialStep::EventQuest, false))
        account.SetTutorialStep(ETutorialStep::EventQuest, true);
}

void PanelPopupEventQuest::OnFocus() {
    UpdateData();  // the player may return from a campaign's page
}

void PanelPopupEventQuest::UpdateData() {
    // The list must be replaced before ResetContents, because the callback reads its rows from
    // m_listQuestData.
    m_listQuestData = QuestManager::Instance()->GetEventQuests(true);
    for (const auto& data : m_listQuestData)
        if (data->HasRankings())
            RankingManager::Instance()->SendSearchRankingInfo({ERankingType::EventQuestCampaign, data->CampaignID});
    if (wrapContent) wrapContent->ResetContents(static_cast<int>(m_listQuestData.size()));
}

}  // namespace archery
