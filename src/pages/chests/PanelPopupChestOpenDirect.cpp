/*
 * Plays the opening of a chest as one chain of routines: play() waits for taps and calls reveal()
 * for one card after the other, then showAll() lays them out together. Input and routines meet in
 * two flags. A tap sets m_isOpenCardSkip, which the routines poll every frame and reveal() clears;
 * m_isAllCardOpen is set at the very end and turns the back key from a tap into closing. OnIn must
 * fetch the opened chest from ChestManager before it starts the chain, and OnOut reports the end
 * of the opening to the manager.
 */
#include "pages/chests/PanelPopupChestOpenDirect.h"

#include "core/AudioManager.h"
#include "core/GameObjectUtility.h"
#include "data/tables/RankingTables.h"
#include "data/tables/RewardTables.h"
#include "engine/object/ComponentRegistry.h"
#include "net/game/CNetworkManager.h"
#include "player/ranking/RankingManager.h"
#include "player/rewards/RewardManager.h"
#include "ui/controls/UIUtility.h"
#include "ui/panels/LastTap.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupChestOpenDirect);

using namespace GameObjectUtility;
using UISoundType = CommonDefine::UISoundType;

static void playSound(UISoundType sound) {
    AudioManager::Instance()->PlaySound(sound, false);
}

void PanelPopupChestOpenDirect::awake() {
    // The whole panel takes taps while cards are being revealed. Once all are shown it ignores
    // them, so a tap that misses a card does not close the popup.
    SafeSetClickEvent(&object(), [this] {
        if (!m_isAllCardOpen) OnBackButton();
    });
    SafeSetClickEvent(m_btnOk, [this] { OnBackButton(); });
}

void PanelPopupChestOpenDirect::OnBackButton() {
    if (m_isAllCardOpen)
        OutNow();
    else
        m_isOpenCardSkip = true;
}

void PanelPopupChestOpenDirect::OnIn(bool) {
    // Reset for each opening, or a second chest would start with the flags of the first and close
    // at the first tap.
    m_isAllCardOpen = m_isOpenCardSkip = false;
    m_chest = ChestManager::Instance()->CurrOpenChest();
    for (const Target part : {Target(m_btnOk), Target(m_objTap), Target(m_OpenCardDetailInfo), Target(m_objOpenCount),
                              Target(m_aniRewardItem)})
        SafeSetActive(part, false);
    if (!m_chest.row) return;
    SafeSetActive(m_texChest, true);
    if (m_texChest) m_texChest->mainTexture = ResourceManager::LoadTexture("UI/ChestIcon/" + m_chest.row->IconID);
    if (m_texOpened) m_texOpened->mainTexture = ResourceManager::LoadTexture("UI/ChestOpen/" + m_chest.row->IconID);
    showDivisionBonus();
    // Loads the cards' pictures in advance.
    for (const auto& reward : m_chest.rewards)
        RewardManager::GetRewardIcon(reward->ItemType,
                                     RewardManager::GetRewardItemInfo(reward->ItemType, reward->ItemID).AssetID,
                                     [](bool, const std::string&, AssetEnum, const AssetObject&) {});
    // An upgrade started from a card changes what the cards show, so both kinds of acknowledgement
    // refresh them.
    const auto refresh = [this](const auto&) { RefreshItem(); };
    CNetworkManager::Instance().LevelUpBowAckEvent.add(whileOpen(), refresh);
    CNetworkManager::Instance().LevelUpLureAckEvent.add(whileOpen(), refresh);
    startRoutine(play());
}

void PanelPopupChestOpenDirect::OnOut() {
    ChestManager::Instance()->EndChestOpen();
}

void PanelPopupChestOpenDirect::showDivisionBonus() {
    const auto holds = [this](EItemType type) {
        return std::ranges::any_of(m_chest.rewards, [&](const auto& reward) { return reward->ItemType == type; });
    };
    // The bonus counts only if the chest grants it for a kind of card that it really holds. A
    // chest with the bonus for bow cards alone that contains nothing but lure cards shows no
    // division.
    const bool applies = (m_chest.row->IsDivisionBonusAppliedToBowCard && holds(EItemType::BowCard)) ||
                         (m_chest.row->IsDivisionBonusAppliedToLureCard && holds(EItemType::AnimalCard));
    const auto* row = applies ? RankingManager::Instance()->GetMyWinPointDivision() : nullptr;
    const bool isShown = row && row->DivisionBonusValue > 0;
    SafeSetActive(m_objDivision, isShown);
    if (!isShown) return;
    SafeText(m_labelDivisionName, LocalizeUtility::Localize(row->DivisionName));
    SafeText(m_labelDivisionBonus, "+" + UIUtility::GetPercent(row->DivisionBonusValue));
}

// --- card by card ---

Routine PanelPopupChestOpenDirect::play() {
    playSound(UISoundType::BagAppear);
    while (IsInOrOutAnimationPlaying()) co_await nextFrame();
    // A tap during the opening animation is kept: the hint stays hidden, and the first wait below
    // ends at once.
    SafeSetActive(m_objTap, !m_isOpenCardSkip);
    SafeSetActive(m_objOpenCount, true);
    SafeText(m_labelOpenCount, UIUtility::GetNumberChange(m_chest.rewards.size()));
    for (size_t i = 0; i < m_chest.rewards.size(); ++i) {
        // With INFINITY the time limit is never reached, so only a tap goes on. The flag may still
        // be set from the end of the previous reveal(), and then the next card follows without a
        // pause.
        Routine wait = untilTapped(INFINITY);
        co_await std::move(wait);
        Routine card = reveal(i);
        co_await std::move(card);
    }
    // The last card stays until one more tap, before it gives way to the view of all cards.
    Routine wait = untilTapped(INFINITY);
    co_await std::move(wait);
    SafeSetActive(m_objTap, false);
    co_await seconds(m_AllCardOpenWatingTime);
    Routine all = showAll();
    co_await std::move(all);
}

// Returns after a tap or after `atMost` seconds and leaves the flag as it is, so that the caller
// can tell the two apart.
Routine PanelPopupChestOpenDirect::untilTapped(float atMost) {
    const double end = gameClock().time + atMost;
    while (!m_isOpenCardSkip && gameClock().time < end) co_await nextFrame();
}

Routine PanelPopupChestOpenDirect::reveal(size_t index) {
    const CRewardInfo& reward = *m_chest.rewards[index];
    // Uses up the tap that asked for this card. Otherwise it would also cut short the animation
    // below.
    m_isOpenCardSkip = false;
    SafeSetActive(m_objTap, false);
    SafeSetActive(m_OpenCardDetailInfo, true);
    InitAnimation(m_clipDirection, 0);
    if (m_OpenCardDetailInfo)
        m_OpenCardDetailInfo->SetOpenCardInfo(reward.ItemType, reward.ItemID, reward.ItemAmount,
                                              {.GrowsAfter = m_clipDirection ? m_clipDirection->length : 0});
    // Counts the cards after this one: of 5 cards, the first leaves 4 and the last leaves 0.
    SafeText(m_labelOpenCount, UIUtility::GetNumberChange(m_chest.rewards.size() - index - 1));
    playSound(UISoundType::ItemAppear);
    PlayAnimation(m_clipDirection);
    while (IsInOrOutAnimationPlaying() && !m_isOpenCardSkip) co_await nextFrame();

    // The loop above may have ended early through a tap, with the animation still running.
    if (auto* animation = object().getComponent<Animation>()) animation->stop();
    InitAnimation(m_clipDirection, -1);
    playSound(UISoundType::ItemGet);
    // The tap that cut the animation short must not dismiss the card as well. Taps from here on
    // count, but take effect after the minimum time: with the default values, a tap after 0.1
    // seconds brings the next card at 0.3, and without a tap the hint appears at 1.3.
    m_isOpenCardSkip = false;
    co_await seconds(m_SkipWaitingTIme);
    Routine wait = untilTapped(m_NormalWaitingTime);
    co_await std::move(wait);
    SafeSetActive(m_objTap, !m_isOpenCardSkip);
}

// --- all cards ---

// The animation lets the first nine cards grow one after the other. All further cards grow together with the ninth.
static void growFurtherCards(const std::vector<Ref<UIOpenCardInfo>>& cards) {
    constexpr size_t Animated = 9;
    // With 12 cards, indexes 9 to 11 copy the scale of index 8. With nine or fewer the loop does
    // not run, so the ninth card is not accessed when it does not exist.
    for (size_t i = Animated; i < cards.size(); ++i)
        if (cards[i]) cards[i]->object().setLocalScale(cards[Animated - 1]->object().localScale());
}

Routine PanelPopupChestOpenDirect::showAll() {
    playSound(UISoundType::ItemAll);
    for (const Target part : {Target(m_texChest), Target(m_OpenCardDetailInfo), Target(m_objOpenCount)})
        SafeSetActive(part, false);
    SafeSetActive(m_aniRewardItem, true);
    UIUtility::CopyUpTo(m_listOpenCardInfo, m_chest.rewards.size(), Target(m_gridRewardItem).object());
    // Runs over the whole list and not just the rewards, so entries beyond the number of rewards
    // are hidden.
    for (size_t i = 0; i < m_listOpenCardInfo.size(); ++i) {
        const auto& card = m_listOpenCardInfo[i];
        SafeSetActive(card, i < m_chest.rewards.size());
        if (!card || i >= m_chest.rewards.size()) continue;
        const CRewardInfo& reward = *m_chest.rewards[i];
        card->SetOpenCardInfo(reward.ItemType, reward.ItemID, reward.ItemAmount,
                              {.HidesCardAmount = true, .OpensLevelUp = true});
    }
    if (m_gridRewardItem) m_gridRewardItem->Reposition();
    while (m_aniRewardItem && m_aniRewardItem->isPlaying()) {
        if (m_scvRewardItem) m_scvRewardItem->ResetPosition();  // the cards grow meanwhile
        // Ignores accidental extra taps: a card that appears under the finger would open its upgrade.
        LastTap::Instance().Outdate();
        // The scale is copied after the frame has passed, when the ninth card has its new size.
        // This also covers the last frame: the loop body finishes once more after the animation
        // has ended, so the further cards reach the final size.
        co_await nextFrame();
        growFurtherCards(m_listOpenCardInfo);
    }
    SafeSetActive(m_btnOk, true);
    // Set last, so that the back key cannot close the popup while the cards are still growing.
    m_isAllCardOpen = true;
}

void PanelPopupChestOpenDirect::RefreshItem() {
    for (const auto& card : m_listOpenCardInfo)
        if (m_isAllCardOpen && card && card->activeSelf()) card->RefreshItem();
}

}  // namespace archery
