/*
 * Shows a popup table of rewards by rank for the player's division. PlayPopupRankingRewardInfo
 * copies the rows of one of two tables into PlaceReward, so the rest works with a single type, and
 * stores them before the popup plays. OnIn then tells the wrap content how many there are, and the
 * callback set in awake fills a row for the index it is given.
 */
#include "pages/leaderboards/PanelPopupRankingRewardInfo.h"

#include "core/GameObjectUtility.h"
#include "data/tables/CReferenceManager.h"
#include "data/tables/RankingTables.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/chests/PanelPopupChestInfo.h"
#include "player/ranking/RankingManager.h"
#include "player/rewards/RewardManager.h"
#include "ui/controls/UIUtility.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

REGISTER_COMPONENT(UIRankingRewardInfoSlot);
REGISTER_COMPONENT(PanelPopupRankingRewardInfo);

using namespace GameObjectUtility;

// --- a row ---

void UIRankingRewardInfoSlot::UpdateData(const PlaceReward& reward) {
    // Ranks 1 to 1 read "1", ranks 4 to 10 read "4~10".
    const bool isOnePlace = reward.RankStart == reward.RankEnd;
    SafeText(m_labelRank, isOnePlace ? UIUtility::GetNumberChange(reward.RankStart)
                                     : Utility::SafeStringFormat("{0}~{1}", reward.RankStart, reward.RankEnd));
    // A range takes its colour from its first rank.
    CommonDefine::SetPlayerRankColor(m_sprRankBg.get(), reward.RankStart);
    const bool hasReward = reward.Type != EItemType::None;
    const bool isMoney = reward.Type == EItemType::Coin || reward.Type == EItemType::Cash;
    SafeSetActive(m_texReward, hasReward);
    SafeSetActive(m_labelRewardCount, hasReward);
    // The picture and the count are hidden by now, so what a reused row held before can stay in
    // them.
    if (!hasReward) return;
    RewardManager::ShowIcon(m_icon, m_texReward, reward.Type, reward.ID);
    PanelPopupChestInfo::OpenOnTap(m_texReward, reward.Type, reward.ID);
    SafeText(m_labelRewardCount,
             isMoney ? UIUtility::GetNumberChange(reward.Amount) : "x" + std::to_string(reward.Amount));
}

// --- the table ---

template <class Row>
static std::vector<PlaceReward> rewardsOf(const std::vector<const Row*>* rows) {
    // A null pointer gives an empty list, and with that the caller opens no popup.
    std::vector<PlaceReward> rewards;
    if (rows)
        for (const Row* row : *rows)
            rewards.push_back({row->RankStart, row->RankEnd, static_cast<EItemType>(row->RewardType), row->RewardKey,
                               row->RewardAmount});
    // Rows with the same RankStart keep the order they have in the table.
    std::ranges::stable_sort(rewards, {}, &PlaceReward::RankStart);
    return rewards;
}

void PanelPopupRankingRewardInfo::PlayPopupRankingRewardInfo(ERankingType type) {
    const CReferenceManager& tables = CReferenceManager::Instance();
    const int32_t division = RankingManager::Instance()->GetMyDivisionID(type);
    // Any type other than WinPoint reads the championship table.
    auto rewards = type == ERankingType::WinPoint ? rewardsOf(tables.FindRefWinPointReward(division))
                                                  : rewardsOf(tables.FindRefChampionshipReward(division));
    auto* panel = PrefabManager::panel<PanelPopupRankingRewardInfo>();
    if (!panel || rewards.empty()) return;
    panel->m_rewards = std::move(rewards);
    UIPopupPanelManager::PlayPopup(panel);
}

void PanelPopupRankingRewardInfo::awake() {
    SafeSetClickEvent(m_btnOK, [this] { OutNow(); });
    if (!m_wrapContent) return;
    // Reads m_rewards at the time of the call, so the callback set once here also serves lists
    // that are stored later.
    m_wrapContent->onInitializeItem = [this](SceneObject* go, int, int index) {
        auto* row = go->getComponent<UIRankingRewardInfoSlot>();
        if (row && index < static_cast<int>(m_rewards.size())) row->UpdateData(m_rewards[static_cast<size_t>(index)]);
    };
}

void PanelPopupRankingRewardInfo::OnIn(bool) {
    if (m_wrapContent) m_wrapContent->ResetContents(static_cast<int>(m_rewards.size()));
}

}  // namespace archery
