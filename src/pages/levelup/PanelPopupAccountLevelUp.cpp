/*
 * Walks through the player's new levels. OnIn() picks the first of them, SetLevelUpData() shows it
 * with its rewards, and a press of the claim or back button moves one level on until the account's
 * level is reached and the popup closes. Closing calls RefreshLevel() and, if a stage was
 * unlocked, opens the popup for it.
 */
#include "pages/levelup/PanelPopupAccountLevelUp.h"

#include "core/AudioManager.h"
#include "core/GameObjectUtility.h"
#include "data/tables/CReferenceManager.h"
#include "data/tables/PlayerTables.h"
#include "data/tables/RewardTables.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/levelup/PanelPopupStageUnlock.h"
#include "player/account/AccountManager.h"
#include "player/rewards/RewardManager.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

REGISTER_COMPONENT(UILevelupRewardInfo);
REGISTER_COMPONENT(PanelPopupAccountLevelUp);

using namespace GameObjectUtility;

void UILevelupRewardInfo::SetLevelUpInfo(EItemType rewardType, int32_t rewardID, int32_t amount) {
    SafeText(m_labelCount, "x" + UIUtility::GetNumberChange(amount));
    RewardManager::ShowIcon(m_icon, m_texReward, rewardType, rewardID);
}

void PanelPopupAccountLevelUp::awake() {
    SafeSetClickEvent(m_btnClaim, [this] { OnBackButton(); });
}

void PanelPopupAccountLevelUp::OnIn(bool) {
    const AccountManager& account = AccountManager::Instance();
    // From level 4 to 6 this starts at 5, and the button then leads to 6. Without a new level,
    // min() keeps it at the current one instead of one too high.
    SetLevelUpData(std::min(account.PrevLevel() + 1, account.Level()));
}

void PanelPopupAccountLevelUp::SetLevelUpData(int32_t level) {
    m_Level = level;
    AudioManager::Instance()->PlayAudioClip(m_clipLevelUp, false, AudioType::Effect);
    SafeText(m_labelLevel, std::to_string(level));
    const CReferenceManager& tables = CReferenceManager::Instance();
    const CRefUserLevel* row = tables.FindRefUserLevel(level);
    const auto* rewards = row ? tables.FindRefUserLevelUpRewardGroup(row->UserLevelUpRewardGroup) : nullptr;
    // The loop runs over the slots, not the rewards: with 2 rewards and 4 slots the last two are
    // hidden, and a level without a row or reward group hides them all.
    for (size_t i = 0; i < m_listRewardInfo.size(); ++i) {
        const auto* reward = rewards && i < rewards->size() ? (*rewards)[i] : nullptr;
        SafeSetActive(m_listRewardInfo[i], reward != nullptr);
        if (reward && m_listRewardInfo[i])
            m_listRewardInfo[i]->SetLevelUpInfo(static_cast<EItemType>(reward->RewardType), reward->RewardKey,
                                                reward->RewardAmount);
    }
    if (m_Grid) m_Grid->Reposition();
}

void PanelPopupAccountLevelUp::OnBackButton() {
    // A press during the animation is ignored, so that no level is skipped unseen.
    if (IsInOrOutAnimationPlaying()) return;
    if (m_Level >= AccountManager::Instance().Level()) return OutNow();
    if (const auto* animation = object().getComponent<Animation>()) PlayAnimation(animation->clip);
    SetLevelUpData(m_Level + 1);
}

void PanelPopupAccountLevelUp::OnOut() {
    AccountManager& account = AccountManager::Instance();
    account.RefreshLevel();
    if (account.IsUnlockStage()) UIPopupPanelManager::PlayPopup(PrefabManager::panel<PanelPopupStageUnlock>());
}

}  // namespace archery
