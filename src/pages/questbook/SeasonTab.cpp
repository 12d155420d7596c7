/*
 * Runs the season's list of tiers and lets the player look at or claim their rewards. The list's
 * callback hands a tier to a UIQuestPassSlot, which passes it on to its free and its pro reward. A
 * reward works out its lock and claim state when it is filled and press relies on that state, so
 * changes take effect when Refresh fills the rows again. Awake must precede Open, which resets the
 * list that uses the callback.
 */
#include "pages/questbook/SeasonTab.h"

#include "core/GameObjectUtility.h"
#include "data/tables/QuestTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/chests/PanelPopupChestInfo.h"
#include "pages/questbook/PanelPopupItemDetailInfo.h"
#include "pages/questbook/PanelPopupQuest.h"
#include "player/quests/QuestManager.h"
#include "player/rewards/RewardManager.h"
#include "player/server/ServerRequests.h"
#include "ui/controls/Motion.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIQuestPassRewardInfo);
REGISTER_COMPONENT(UIQuestPassSlot);
REGISTER_COMPONENT(UIQuestPassShortCutInfo);

using namespace GameObjectUtility;

// --- the tab ---

void SeasonTab::Awake() {
    SafeSetClickEvent(page.m_ShortCutInfo, [this] { MoveShotCut(page.m_ShortCutInfo->TierID()); });
    // The page is named as the subscriber, but the callback captures this tab, so the tab must
    // live as long as the subscription.
    if (page.m_panelQuestPass) page.m_panelQuestPass->onClipMove.add(&page, [this](UIPanel&) { SetShotCutTier(); });
    if (!page.m_wcQuestPass) return;
    page.m_wcQuestPass->onInitializeItem = [](SceneObject* go, int, int index) {
        auto* slot = go->getComponent<UIQuestPassSlot>();
        const CRefQuestPass* tier = DataManager::Instance().GetQuestPassRefIndex(index);
        if (slot && tier) slot->SetSlotData(*tier);
    };
}

void SeasonTab::Open() {
    if (page.m_wcQuestPass)
        page.m_wcQuestPass->ResetContents(DataManager::Instance().GetQuestPassCount(),
                                          QuestManager::Instance()->GetQuestPassTierPos() - 1);
    // Comes after the reset because it reads the tiers that the rows hold now.
    SetShotCutTier();
}

void SeasonTab::Refresh(bool isOpen) {
    SafeSetActive(page.m_objQuestPass, isOpen);
    SafeSetActive(page.m_objFinish, !isOpen);
    if (page.m_wcQuestPass) page.m_wcQuestPass->UpdateItemForRefresh();
    // Fills the button again with its own tier. SetShotCutTier skips an unchanged tier, so a
    // changed reward or name would otherwise stay unseen.
    if (page.m_ShortCutInfo) page.m_ShortCutInfo->SetSlotData(page.m_ShortCutInfo->TierID());
}

// Finds the next tier with a special reward below the visible tiers.
void SeasonTab::SetShotCutTier() {
    if (!page.m_ShortCutInfo || !page.m_wcQuestPass || !page.m_panelQuestPass) return;
    // Zero stands for no visible tier and leads to a hidden button. With tiers 5 to 9 in sight the
    // search starts from 9.
    uint8_t lastViewID = 0;
    for (int i = 0; i < page.m_wcQuestPass->object().childCount(); ++i) {
        const SceneObject& row = *page.m_wcQuestPass->object().child(i);
        const auto* slot = row.getComponent<UIQuestPassSlot>();
        if (slot && row.activeSelf() && page.m_panelQuestPass->isPointVisible(row.position()))
            lastViewID = std::max(lastViewID, slot->TierID());
    }
    const uint8_t next = lastViewID > 0 ? DataManager::Instance().GetQuestPassShortcut(lastViewID) : 0;
    if (next == 0 || next != page.m_ShortCutInfo->TierID()) page.m_ShortCutInfo->SetSlotData(next);
}

void SeasonTab::MoveShotCut(uint8_t tierID) {
    if (page.m_wcQuestPass && tierID > 0)
        page.m_wcQuestPass->StartScrollMoveSpring(tierID - 1, WrapContentMoveTypes::LeftorTop);
}

// --- a reward ---

void UIQuestPassRewardInfo::awake() {
    SafeSetClickEvent(m_texReward, [this] { press(); });
}

void UIQuestPassRewardInfo::SetUIData(const CRefQuestPass& tier, bool isFree) {
    const QuestManager& quests = *QuestManager::Instance();
    m_TierID = tier.ID;
    m_isFreeReward = isFree;
    m_reward = quests.GetQuestPassTierRewardInfo(tier, isFree);
    // A received reward counts as unlocked whatever the pass says. Otherwise the tier must be
    // reached and a pro reward also needs the pass: with tier 5 unlocked and no pass, tier 5's
    // free reward is open and its pro reward locked.
    m_isUnLock =
        m_reward.IsReceived || (quests.QuestPassUnlockTierID() >= tier.ID && (isFree || quests.IsHaveQuestProPass()));
    const bool isClaimable = m_isUnLock && !m_reward.IsReceived && m_reward.Type != EItemType::None;
    SafeSetActive(m_objCollected, m_reward.IsReceived);
    SafeSetActive(m_objAbleCollect, isClaimable);
    SafeSetActive(m_objLock, !m_isUnLock);
    SafeSetActive(m_aniRewardGet, m_reward.Type != EItemType::None);
    // Without a reward the animated part is already hidden, so the count and icon are left as they
    // were.
    if (m_reward.Type == EItemType::None) return;

    if (m_aniRewardGet && m_aniRewardGet->clip) {
        // The list reuses its rows, so the animation may still be running for the tier shown
        // before.
        m_aniRewardGet->stop();
        if (isClaimable)
            m_aniRewardGet->play(m_aniRewardGet->clip->clipName());
        else
            UIUtility::InitAnimation(m_aniRewardGet, -1);
    }
    // Characters and costumes are shown without a count.
    SafeSetActive(m_labelCount, m_reward.Type != EItemType::Character && m_reward.Type != EItemType::Costume);
    SafeTextFormat(m_labelCount, "x{0}", m_reward.Amount);
    RewardManager::ShowIcon(m_icon, m_texReward, m_reward.Type, m_reward.ID);
}

void UIQuestPassRewardInfo::press() {
    if (m_reward.IsReceived) return;
    // A locked chest shows its contents. Other locked rewards go to the detail popup below, with
    // claim left empty.
    if (!m_isUnLock && m_reward.Type == EItemType::Chest) return PanelPopupChestInfo::OpenChestInfoPopup(m_reward.ID);
    std::function<void()> claim;
    if (m_isUnLock)
        claim = [tier = m_TierID, isPro = !m_isFreeReward] {
            // Tested when the player claims, not when the popup opens. If a new season has begun
            // meanwhile with only tier 1 unlocked, a claim for tier 12 is dropped.
            const bool isOfThisSeason = tier <= QuestManager::Instance()->QuestPassUnlockTierID();
            if (isOfThisSeason) ServerRequests::SendRewardQuestPassTierReq(tier, isPro);
        };
    PanelPopupItemDetailInfo::PlayPopupItemDetailInfo(m_reward.Type, m_reward.ID, m_reward.Amount, std::move(claim));
}

// --- a tier ---

void UIQuestPassSlot::SetSlotData(const CRefQuestPass& tier) {
    // The ID serves lookups and scrolling, while TierNo is the number that the player sees.
    m_TierID = tier.ID;
    SafeText(m_labelTier, std::to_string(tier.TierNo));
    if (m_FreeReward) m_FreeReward->SetUIData(tier, true);
    if (m_ProReward) m_ProReward->SetUIData(tier, false);
}

// --- the button to a special tier ---

void UIQuestPassShortCutInfo::SetSlotData(uint8_t tierID) {
    const CRefQuestPass* tier = DataManager::Instance().GetQuestPassRef(tierID);
    // An unknown tier is stored as 0, which MoveShotCut ignores.
    m_TierID = tier ? tierID : 0;
    SetActive(tier != nullptr);
    if (!tier) return;
    // The button advertises the tier's pro reward, not the free one.
    const auto reward = QuestManager::Instance()->GetQuestPassTierRewardInfo(*tier, false);
    const std::string name = LocalizeUtility::Localize(RewardManager::GetRewardItemInfo(reward.Type, reward.ID).Name);
    SafeText(m_labelTierName, LocalizeUtility::LocalizeFormat("QuestPass_TierInfo", tier->TierNo, name));
    RewardManager::ShowIcon(m_icon, m_texTierReward, reward.Type, reward.ID);
}

}  // namespace archery
