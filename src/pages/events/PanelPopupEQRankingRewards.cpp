/*
 * Finds the reward row that applies to the player and fills the list of rank ranges. The static
 * Show takes the ranges from the design tables, works out the player's row and stores both in the
 * panel before it is played. OnIn then sizes the list from these members, and the callback set in
 * awake fills a row by its index. That index must mean the same in m_listRankingRewards and
 * m_myReward.
 */
#include "pages/events/PanelPopupEQRankingRewards.h"

#include "core/GameObjectUtility.h"
#include "data/tables/CReferenceManager.h"
#include "data/tables/EventQuestTables.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/events/UIObjectSimpleItem.h"
#include "player/ranking/RankingManager.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

REGISTER_COMPONENT(UIObjectEQRankingRewardItem);
REGISTER_COMPONENT(PanelPopupEQRankingRewards).madeFrom("UI/PanelPopupEventQuestRankingReward");

using namespace GameObjectUtility;

void UIObjectEQRankingRewardItem::SetData(const CRefEventQuestRankingReward& range, bool isMine) {
    // A single place reads "4", while a range from 4 to 10 is spread over three lines: 4, ~ and
    // 10.
    const std::string places = range.RankStart == range.RankEnd
                                   ? std::to_string(range.RankStart)
                                   : Utility::SafeStringFormat("{0}\n~\n{1}", range.RankStart, range.RankEnd);
    SafeText(labelMyRank, places);
    SafeText(labelRank, places);
    SafeSetActive(objMyBack, isMine);
    SafeSetActive(objBack, !isMine);
    ShowRewards(wrapContent, CReferenceManager::Instance().FindRefEventQuestRankingRewardGroup(range.RewardGroupID));
}

void PanelPopupEQRankingRewards::Show(int32_t campaignID) {
    auto* panel = PrefabManager::panel<PanelPopupEQRankingRewards>();
    const CReferenceManager& tables = CReferenceManager::Instance();
    const CRefEventQuestCampaign* campaign = tables.FindRefEventQuestCampaign(campaignID);
    const auto* ranges = campaign ? tables.FindRefEventQuestRankingReward(campaign->EventQuestRankingReward) : nullptr;
    // The panel's members are untouched up to here, so a campaign without ranges changes nothing.
    if (!panel || !ranges || ranges->empty()) return;
    panel->m_listRankingRewards = *ranges;
    const auto* own = RankingManager::Instance()->GetMyRankingInfo({ERankingType::EventQuestCampaign, campaignID});
    // Without an entry in the ranking the rank is 0, which lies below a range that starts at 1.
    const int32_t rank = own ? own->Rank : 0;
    // Both ends of a range belong to it: rank 10 matches 4 to 10.
    const auto mine = std::ranges::find_if(
        *ranges, [rank](const auto* range) { return range->RankStart <= rank && rank <= range->RankEnd; });
    panel->m_myReward = mine == ranges->end() ? -1 : static_cast<int>(mine - ranges->begin());
    UIPopupPanelManager::PlayPopup(panel);
}

void PanelPopupEQRankingRewards::awake() {
    SafeSetClickEvent(btnClose, [this] { Out(); });
    if (!wrapContent) return;
    wrapContent->onInitializeItem = [this](SceneObject* go, int, int index) {
        auto* row = go->getComponent<UIObjectEQRankingRewardItem>();
        if (row && index < static_cast<int>(m_listRankingRewards.size()))
            row->SetData(*m_listRankingRewards[static_cast<size_t>(index)], index == m_myReward);
    };
}

void PanelPopupEQRankingRewards::OnIn(bool) {
    m_photo.ShowMine(texPhoto);
    SafeSetActive(objPhoto, m_myReward >= 0);
    if (!wrapContent) return;
    // m_myReward is -1 if no row is the player's, so 0 is passed instead.
    wrapContent->ResetContents(static_cast<int>(m_listRankingRewards.size()), std::max(m_myReward, 0));
    if (!objPhoto) return;
    Vec3 place = objPhoto->localPosition();
    // Half a row is added to reach the row's middle: with an itemSize of 100 and row 2, y is -250.
    // For -1 the place has no meaning, but the picture is hidden then.
    place.y = -static_cast<float>(wrapContent->itemSize) * (static_cast<float>(m_myReward) + 0.5f);
    objPhoto->setLocalPosition(place);
}

}  // namespace archery
