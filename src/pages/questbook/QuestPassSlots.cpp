/*
 * Shows the tiers of the season's pass and lets the player claim their rewards. A slot passes its
 * tier to two reward widgets, one free and one pro, and each works out whether its reward is
 * locked, claimable or received. A tap opens a popup with details, which sends the claim to the
 * server. The short cut widget shows one tier's pro reward by name and picture.
 */
#include "pages/questbook/QuestPassSlots.h"

#include "core/GameObjectUtility.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/chests/PanelPopupChestInfo.h"
#include "pages/questbook/PanelPopupItemDetailInfo.h"
#include "player/quests/QuestManager.h"
#include "player/rewards/RewardManager.h"
#include "player/server/ServerRequests.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIQuestPassRewardInfo);
REGISTER_COMPONENT(UIQuestPassSlot);
REGISTER_COMPONENT(UIQuestPassShortCutInfo);

using namespace GameObjectUtility;

// --- a reward ---

void UIQuestPassRewardInfo::awake() {
    SafeSetClickEvent(m_texReward, [this] { press(); });
}

void UIQuestPassRewardInfo::SetUIData(const CRefQuestPass& tier, bool isFree) {
    const QuestManager& quests = *QuestManager::Instance();
    m_TierID = tier.ID;
    m_isFreeReward = isFree;
    m_reward = quests.GetQuestPassTierRewardInfo(tier, isFree);
    // A received reward counts as unlocked whatever the tier or pass. Otherwise the tier must be
    // reached, and a pro reward also needs the pass. With tier 5 reached and no pass, the free
    // reward of tier 4 is open, its pro reward is locked, and both of tier 6 are locked.
    m_isUnLock =
        m_reward.IsReceived || (quests.QuestPassUnlockTierID() >= tier.ID && (isFree || quests.IsHaveQuestProPass()));
    const bool isClaimable = m_isUnLock && !m_reward.IsReceived && m_reward.Type != EItemType::None;
    SafeSetActive(m_objCollected, m_reward.IsReceived);
    SafeSetActive(m_objAbleCollect, isClaimable);
    SafeSetActive(m_objLock, !m_isUnLock);
    SafeSetActive(m_aniRewardGet, m_reward.Type != EItemType::None);
    // A tier may have no reward on this side. The widget is hidden above, and the rest would have
    // nothing to show.
    if (m_reward.Type == EItemType::None) return;

    if (m_aniRewardGet && m_aniRewardGet->clip) {
        // The widget can be filled again for another tier, so an animation still running from the
        // previous reward is stopped first.
        m_aniRewardGet->stop();
        if (isClaimable)
            m_aniRewardGet->play(m_aniRewardGet->clip->clipName());
        else
            UIUtility::InitAnimation(m_aniRewardGet.get(), m_aniRewardGet->clip->clipName(), -1);
    }
    // Characters and costumes are shown without an amount.
    SafeSetActive(m_labelCount, m_reward.Type != EItemType::Character && m_reward.Type != EItemType::Costume);
    SafeTextFormat(m_labelCount, "x{0}", m_reward.Amount);
    RewardManager::ShowIcon(m_icon, m_texReward, m_reward.Type, m_reward.ID);
}

void UIQuestPassRewardInfo::press() {
    if (m_reward.IsReceived) return;
    // A locked chest goes straight to its contents, since there is nothing to claim. Other locked
    // items open the detail popup without a claim button.
    if (!m_isUnLock && m_reward.Type == EItemType::Chest) return PanelPopupChestInfo::OpenChestInfoPopup(m_reward.ID);
    std::function<void()> claim;
    if (m_isUnLock)
        claim = [tier = m_TierID, isPro = !m_isFreeReward] { ServerRequests::SendRewardQuestPassTierReq(tier, isPro); };
    // An empty claim opens the popup for viewing only.
    PanelPopupItemDetailInfo::PlayPopupItemDetailInfo(m_reward.Type, m_reward.ID, m_reward.Amount, std::move(claim));
}

// --- a tier ---

void UIQuestPassSlot::SetSlotData(const CRefQuestPass& tier) {
    m_TierID = tier.ID;
    SafeText(m_labelTier, std::to_string(tier.TierNo));
    if (m_FreeReward) m_FreeReward->SetUIData(tier, true);
    if (m_ProReward) m_ProReward->SetUIData(tier, false);
}

// --- the way to a tier ---

void UIQuestPassShortCutInfo::SetSlotData(uint8_t tierID) {
    const CRefQuestPass* tier = DataManager::Instance().GetQuestPassRef(tierID);
    // An unknown tier is stored as 0 and hides the widget.
    m_TierID = tier ? tierID : 0;
    SetActive(tier != nullptr);
    if (!tier) return;
    // Passes false for isFree, so the short cut advertises the pro reward of the tier.
    const auto reward = QuestManager::Instance()->GetQuestPassTierRewardInfo(*tier, false);
    const std::string name = LocalizeUtility::Localize(RewardManager::GetRewardItemInfo(reward.Type, reward.ID).Name);
    SafeText(m_labelTierName, LocalizeUtility::LocalizeFormat("QuestPass_TierInfo", tier->TierNo, name));
    RewardManager::ShowIcon(m_icon, m_texTierReward, reward.Type, reward.ID);
}

}  // namespace archery
