/*
 * Opens a popup with one slot for each reward of a gift; Show decides whether there is anything to
 * show and fills the slots before the popup plays.
 */
#include "pages/gifts/PanelPopupRewardBoxGet.h"

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "ui/controls/Motion.h"
#include "ui/controls/UIUtility.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupRewardBoxGet);

using namespace GameObjectUtility;

void PanelPopupRewardBoxGet::Show(const CGiftInfo& gift) {
    const auto& rewards = gift.RewardInfos;
    // A chest together with coins still gets the popup. The null check comes before ItemType is
    // read, as a reward may be null.
    const bool isChestAlone = rewards.size() == 1 && rewards[0] && rewards[0]->ItemType == EItemType::Chest;
    auto* panel = PrefabManager::panel<PanelPopupRewardBoxGet>();
    if (!panel || rewards.empty() || isChestAlone) return;
    panel->SetRewardBox(gift);
    UIPopupPanelManager::PlayPopup(panel);
}

void PanelPopupRewardBoxGet::awake() {
    SafeSetClickEvent(m_btnOK, [this] { OnBackButton(); });
}

void PanelPopupRewardBoxGet::OnIn(bool) {
    startRoutine(UIUtility::ScrollViewWaitAnchorResetPositon(m_scvReward, m_gridReward, nullptr));
}

void PanelPopupRewardBoxGet::SetRewardBox(const CGiftInfo& gift) {
    UIUtility::CopyUpTo(m_listRewardSlots, gift.RewardInfos.size(), Target(m_gridReward).object());
    for (size_t i = 0; i < m_listRewardSlots.size(); ++i) {
        // There may be more slots than rewards, left from an earlier gift: with 5 slots and 3
        // rewards, the slots at 3 and 4 are hidden. A null reward hides its slot as well.
        const bool isShown = i < gift.RewardInfos.size() && gift.RewardInfos[i];
        SafeSetActive(m_listRewardSlots[i], isShown);
        if (isShown && m_listRewardSlots[i]) m_listRewardSlots[i]->SetSlotData(*gift.RewardInfos[i]);
    }
}

}  // namespace archery
