/*
 * Lists the gifts held by RewardManager, one reused row for each, and refills the whole list when
 * RewardManager reports a change or the language changes. Each row writes its own texts, counts
 * down to the gift's expiry if it has one, and sends the claim request. When a countdown ends, the
 * row asks RewardManager to check the gifts again, and a gift that has been taken is passed on to
 * PanelPopupRewardBoxGet.
 */
#include "pages/gifts/PanelPopupRewardBox.h"

#include "core/GameObjectUtility.h"
#include "data/tables/CReferenceManager.h"
#include "data/tables/EventQuestTables.h"
#include "data/tables/RewardTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/gifts/PanelPopupRewardBoxGet.h"
#include "player/account/AccountManager.h"
#include "player/rewards/RewardManager.h"
#include "player/server/ServerRequests.h"
#include "ui/controls/Motion.h"
#include "ui/panels/PrefabManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIRewardBoxInfo);
REGISTER_COMPONENT(PanelPopupRewardBox);

using namespace GameObjectUtility;
using LocalizeUtility::Localize;
using LocalizeUtility::LocalizeFormat;

// --- a gift ---

void UIRewardBoxInfo::SetRewardBox(const Ref<SceneObject>& slot, const CGiftInfo& gift) {
    SetTexts(gift);
    // The id is copied into the handler, because the gift reference need not outlive this call.
    SafeSetClickEvent(m_btnClaim, [id = gift.GiftID] { ServerRequests::SendRecvGiftReq(id); });
    // Rows are reused, so a gift without an expiry has to hide the label and stop the countdown
    // left by the row's previous gift.
    SafeSetActive(m_labelTime, gift.ExpirationTime.has_value());
    if (gift.ExpirationTime)
        m_TimeUpdateCoroutine.play(this, awaitEnd(*gift.ExpirationTime));
    else
        m_TimeUpdateCoroutine.clear();
    m_slots.HideAll();
    // A null reward takes no slot, so it leaves no gap in the grid.
    for (const auto& reward : gift.RewardInfos)
        if (auto* shown = reward ? m_slots.Next(slot, m_gridReward) : nullptr) shown->SetSlotData(*reward);
    if (m_gridReward) m_gridReward->Reposition();
    if (m_scvReward) m_scvReward->ResetPosition();
}

// A gift that has expired already is removed a frame later: the page is still filling its rows from the list of gifts.
Routine UIRewardBoxInfo::awaitEnd(DateTime end) {
    Routine countDown = UIUtility::CountDown(m_labelTime, end);
    co_await std::move(countDown);
    co_await nextFrame();
    RewardManager::Instance().ValidCheckGiftInfo();
}

// If the gift is for a ranking, gift.Comment contains the rank after a colon. For the ranking of an event campaign, the
// campaign's id comes before that colon, and more text may follow after a second one.
void UIRewardBoxInfo::SetTexts(const CGiftInfo& gift) {
    const CRefRewardBox* row = CReferenceManager::Instance().FindRefRewardBox(static_cast<int32_t>(gift.GiftType));
    const std::string title = row ? row->RewardTitleKey : TableText(), text = row ? row->RewardDescKey : TableText();
    // With "12: 3" the colon is at 2 and afterColon ends up as "3"; without a colon it is the
    // whole comment. If nothing but spaces follows, find_first_not_of returns npos and erase
    // empties the text.
    const size_t colon = gift.Comment.find(':');
    std::string afterColon = colon == std::string::npos ? gift.Comment : gift.Comment.substr(colon + 1);
    afterColon.erase(0, afterColon.find_first_not_of(' '));

    std::string titleText = Localize(title), descText = Localize(text);
    if (gift.GiftType == EGiftType::EventQuestCampaignRankingReward) {
        // For "7:15:abc" the id is 7 and afterColon is "15:abc", which is cut at its own colon to
        // "15". Without a colon, substr takes the whole comment as the id, and the description
        // keeps the plain localized text.
        const int32_t id = DataManager::ToType<int32_t>(gift.Comment.substr(0, colon));
        const auto* campaign = CReferenceManager::Instance().FindRefEventQuestCampaign(id);
        if (campaign) titleText = LocalizeFormat(title, Localize(campaign->Name));
        if (colon != std::string::npos) descText = LocalizeFormat(text, afterColon.substr(0, afterColon.find(':')));
    } else if (gift.GiftType == EGiftType::WinPointRankingReward ||
               gift.GiftType == EGiftType::ChampionshipRankingReward ||
               gift.GiftType == EGiftType::EventChampionshipRankingReward) {
        descText = LocalizeFormat(text, afterColon);
    }
    SafeText(m_labelTitle, titleText);
    SafeText(m_labelDesc, descText);
}

// --- the gift box ---

void PanelPopupRewardBox::PlayPopupRewardBox() {
    auto* page = PrefabManager::panel<PanelPopupRewardBox>();
    if (page && !page->activeSelf()) page->Open();
}

void PanelPopupRewardBox::awake() {
    // The two models are the templates for the rows and for the slots within them, so they are not
    // shown themselves.
    for (const auto& model : {m_baseRewardList, m_baseRewardBoxSlot}) SafeSetActive(model, false);
}

void PanelPopupRewardBox::OnIn(bool) {
    if (m_ToggleController) {
        m_ToggleController->SetLockToggle(static_cast<int>(PopupRewardType::News), true);
        m_ToggleController->ResetToggle(static_cast<int>(PopupRewardType::RewardBox), false);
    }
    RewardManager::Instance().ValidCheckGiftInfo();
    RewardManager::Instance().RefreshRewardBox.add(whileOpen(), [this] { RefreshRewardList(); });
    RewardManager::Instance().OnGiftTaken.add(whileOpen(), PanelPopupRewardBoxGet::Show);
    LocalizeUtility::ObserveLocalizeEvent(whileOpen(), "texts", [this] { RefreshRewardList(); });
    // The jump to the start of the list belongs to opening; RefreshRewardList does not reset the
    // position, so claiming a gift does not throw the player back.
    startRoutine(UntilOpen([this] {
        if (m_scvRewardBox) m_scvRewardBox->ResetPosition();
    }));
}

void PanelPopupRewardBox::RefreshRewardList() {
    m_rows.HideAll();
    const auto& gifts = RewardManager::Instance().ListGiftBoxInfo();
    SafeSetActive(m_objEmpty, gifts.empty());
    const int depth = ResetPanelDepth();
    for (const auto& gift : gifts)
        if (auto* row = m_rows.Next(m_baseRewardList, m_gridRewardBox)) row->SetRewardBox(m_baseRewardBoxSlot, *gift);
    CalculationPanelDepth(depth);
    if (m_gridRewardBox) m_gridRewardBox->Reposition();
    if (!m_scvRewardBox) return;
    // The list may have become shorter, so the old bounds are dropped before the view is pulled
    // back inside them.
    m_scvRewardBox->InvalidateBounds();
    m_scvRewardBox->RestrictWithinBounds(true);
}

}  // namespace archery
