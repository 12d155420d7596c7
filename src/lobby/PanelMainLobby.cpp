/*
 * Runs the lobby's home page, from the moment its tab is selected until a hunt or another page
 * takes over. OnMainActive(true) refreshes the lure, chests and quests, then starts
 * TutorialCoroutine(), which waits for popups to close, lets arrange() decide which parts are
 * visible, and finally puts the coach mark on the current target. arrange() stores the step in
 * m_TutorialStep, which the tap handlers consult later. Manager events registered in OnIn() keep
 * the parts up to date while the page is open. Rewards won in a duel fly to their chests once the
 * tutorial routine has finished, so the order of calls in OnMainActive() matters.
 */
#include "lobby/PanelMainLobby.h"

#include "core/GameObjectUtility.h"
#include "data/tables/PlayerTables.h"
#include "engine/object/ComponentRegistry.h"
#include "hunt/round/RoundManager.h"
#include "lobby/DisplayPopupManager.h"
#include "lobby/LobbyTutorial.h"
#include "lobby/PanelMainBottomMenu.h"
#include "net/game/CNetworkManager.h"
#include "pages/animalbook/PanelAnimalBook.h"
#include "pages/chests/PanelPopupChestOpenDirect.h"
#include "phases/PhaseManager.h"
#include "platform/LocalData.h"
#include "player/account/AccountManager.h"
#include "player/chests/ChestManager.h"
#include "player/quests/QuestManager.h"
#include "player/ranking/RankingManager.h"
#include "ui/controls/BubbleTail.h"
#include "ui/controls/Motion.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelMainLobby);

using namespace GameObjectUtility;
using LocalizeUtility::Localize;

// Passed as the slot to RefreshVictoryChest() when no chest has to keep its earlier look for a
// reward still in flight.
static constexpr uint8_t NoSlot = 0;

void PanelMainLobby::awake() {
    PanelMainLobbyBoard::awake();
    SafeSetClickEvent(m_btnPlay, [] {
        RoundManager* round = RoundManager::Instance();
        round->StartInGameReady(EGameMode::Solo, round->CurrStageID());
    });
    // The coach mark goes away even if the duel is still locked. m_isDuelUnlock also stays false
    // while the unlock animation plays, so a tap during it starts nothing.
    SafeSetClickEvent(m_btnDuelPlay, [this] {
        hideCoachMark();
        if (m_isDuelUnlock) RoundManager::Instance()->StartInGameReady(EGameMode::Duel, 0);
    });
    SafeSetClickEvent(m_AnimalLureInfo, [this] { openLure(); });
    ChestManager::Instance()->ShowOpenedChest.add(this, [] {
        UIPopupPanelManager::PlayPopup(PrefabManager::panel<PanelPopupChestOpenDirect>(), false, UIPopupLevel::Middle);
    });
    // The chests share one tooltip, so each callback sets the text and then moves the tail to the
    // chest that asked.
    const auto explain = [this](const auto& chest) {
        if (!chest || !m_ToolTip) return;
        chest->OnToolTip = [this, chest](const std::string& text) {
            m_ToolTip->OnActive(text, "");
            BubbleTail::Point(m_ToolTip->object(), chest->object());
        };
    };
    std::ranges::for_each(m_liseVictoryChest, explain);
    explain(m_DuelChest);
    // The boosters are wired last because of this return: anything added below it would be skipped
    // on a page without m_ConsumItem.
    if (!m_ConsumItem) return;
    for (const auto& item : m_ConsumItem->m_listBoosterItems)
        if (item) item->OnTap = [this](const UIConsumItemInfo& tapped) { return mayToggle(tapped); };
}

// --- opening and closing ---

void PanelMainLobby::OnIn(bool) {
    // Only registers handlers, all bound to whileOpen(). The first refresh of the page is left to
    // OnMainActive().
    AccountManager& account = AccountManager::Instance();
    account.RefreshAnimalLureInfo.add(whileOpen(), [this] { RefreshAnimalLureInfo(); });
    account.RefreshConsumItem.add(whileOpen(), [this] {
        if (m_ConsumItem) m_ConsumItem->RefreshConsumItem();
    });
    ChestManager& chests = *ChestManager::Instance();
    chests.RefreshVictoryChest.add(whileOpen(), [this] { RefreshVictoryChest(NoSlot); });
    chests.RefreshDuelhest.add(whileOpen(), [this] { RefreshDuelChest(ChestManager::NoDuelPoint); });
    QuestManager& quests = *QuestManager::Instance();
    quests.RefreshQuest.add(whileOpen(), [this] {
        RefreshQuest();
        RefreshAnimalLureNewInfo(false);  // maybe a new day has begun
    });
    LocalizeUtility::ObserveLocalizeEvent(whileOpen(), "quest", [this] { RefreshQuest(); });
    quests.RefreshEventQuestCampaigns.add(whileOpen(), [this] {
        // RefreshEventQuest() shows the event button as soon as there are quests, so it must not
        // run before arrange() has found that the tutorial has introduced them.
        if (m_isMainActive && m_hasEvents) RefreshEventQuest();  // a new round may have begun
    });
    RankingManager& rankings = *RankingManager::Instance();
    // Passes false because the ranks have an event of their own, handled on the next line.
    rankings.RefreshRankSeasonInfo.add(whileOpen(), [this] { RefreshRankSeasonInfo(false); });
    rankings.RefreshRankInfo.add(whileOpen(), [this](ERankingType type) { RefreshRankInfo(type); });
}

// Makes the next OnMainActive(true) count as the first one again, so that SetLobbyChest() looks
// for new duel rewards.
void PanelMainLobby::OnOut() {
    m_isInit = false;
}

// Everything above the lobby has closed, which the tab bar handles. Ignored while the lobby closes for a hunt.
void PanelMainLobby::OnFocus() {
    if (IsIn()) PrefabManager::panel<PanelMainBottomMenu>()->Focus();
}

void PanelMainLobby::OnBackButton() {
    UIPopupPanelManager::Instance()->PlayPopupExit();
}

// Returns how long the closing animation lasts, or 0 without one. The play button's handler does
// not hide the coach mark that SoloMode2 puts on it, so that is done here.
float PanelMainLobby::StartMainLobbyOutro() {
    if (m_TutorialStep == ETutorialStep::SoloMode2) PanelPopupTutorial::HideTutorial();
    Out();
    return OutroAnimation ? OutroAnimation->length : 0;
}

void PanelMainLobby::OnMainActive(bool isActive, bool) {
    // Must be set before the refreshes below: RefreshAnimalLureInfo() does nothing while it is
    // false.
    m_isMainActive = isActive;
    SafeSetActive(m_Root, isActive);
    if (!isActive) return;
    RefreshAnimalLureInfo();
    // The exchange returns the old value and leaves true behind. The first activation after
    // opening therefore takes the else branch with the reward flight, while coming back from
    // another tab only refreshes the chests.
    if (std::exchange(m_isInit, true)) {
        RefreshVictoryChest(NoSlot);
        RefreshDuelChest(ChestManager::NoDuelPoint);
    } else {
        SetLobbyChest();
        if (m_ToolTip) m_ToolTip->Clear();
        SafeSetActive(m_ToolTipConsumItem, false);
        // Has to follow SetLobbyChest(), which still asks the manager for the previous chests and
        // the increase in duel points.
        ChestManager::Instance()->InitPrevItem();
    }
    RefreshQuest();
    SetTutorial();
}

// The player opens another page: hides the coach mark that has led there.
void PanelMainLobby::hideCoachMark() {
    // m_TutorialStep keeps its value: hiding the mark does not complete the step.
    if (m_TutorialStep != ETutorialStep::None) PanelPopupTutorial::HideTutorial();
}

// --- the lure ---

void PanelMainLobby::RefreshAnimalLureInfo() {
    if (!m_isMainActive || !m_AnimalLureInfo) return;
    LocalizeUtility::ObserveLocalizeEvent(whileOpen(), "lure", [this] {
        m_AnimalLureInfo->SetAnimalInfo(AccountManager::Instance().GetEquippedAnimalLure());
    });
    RefreshAnimalLureNewInfo(false);
}

// The badge for new and upgradable lures. Once the player has opened the lures, it stays hidden for the rest of the day
// unless there are more of them. Beginners always see it.
void PanelMainLobby::RefreshAnimalLureNewInfo(bool isSave) {
    constexpr auto Day = "playerprefs_animallurenewInfoday", Count = "playerprefs_animallurenewInfocount";
    const AccountManager& account = AccountManager::Instance();
    const int count = account.GetAnimalLureUpgradeAbleAndNewItemCount(-1);
    const int today = CNetworkManager::Instance().ServerTime().day();
    const bool isBeginner = account.Level() <= CommonDefine::HighFrequencyLevelUpNotification;
    // If the lures were opened today with a count of 3, the badge stays hidden at 3 or fewer and
    // returns at 4. On another day, a count of 1 is enough.
    const bool isNews = playerSettings().getInt(Day) != today || playerSettings().getInt(Count) < count;
    SafeSetActive(m_objNewInfo, count > 0 && (isBeginner || isNews));
    // Saving comes after the badge was set from the old values, so a badge that was visible stays
    // until the next refresh. A count of 0 is not saved and leaves the stored values alone.
    if (!isSave || count <= 0) return;
    playerSettings().setInt(Day, today);
    playerSettings().setInt(Count, count);
}

void PanelMainLobby::openLure() {
    const bool isLevelUp = m_TutorialStep == ETutorialStep::LureLevelUp;
    hideCoachMark();
    RefreshAnimalLureNewInfo(true);
    AccountManager& account = AccountManager::Instance();
    // During the level-up step the book opens at a lure that can be upgraded: the equipped one if
    // possible, otherwise the one the account suggests.
    if (isLevelUp) {
        const auto equipped = account.GetEquippedAnimalLure();
        const bool canGrow = equipped && account.GetAnimalLureUpgradeAble(equipped->ItemID);
        const int32_t animal = canGrow ? equipped->ItemID : account.GetAnimalLureUpgradeAble();
        if (animal > 0) return PanelAnimalBook::PlayPopupAnimalBook(0, animal);
        // No lure can be upgraded, so the step is marked as done instead of leading the player to
        // something impossible. The book then opens for the current stage, as it does outside this
        // step.
        account.SetTutorialStep(ETutorialStep::LureLevelUp, true);
    }
    PanelAnimalBook::PlayPopupAnimalBook(account.CurrStageID(), 0);
}

// --- the boosters ---

bool PanelMainLobby::mayToggle(const UIConsumItemInfo& item) {
    // Returning false keeps the booster from being toggled. While the booster step is due, the tap
    // goes to the tutorial instead.
    if (AccountManager::Instance().ValidCheckTutorial(ETutorialStep::BoosterItem, false)) {
        OnClickBoosterItem();
        return false;
    }
    // The description appears only for a booster that is not toggled yet, so switching one off
    // does not bring it up.
    if (!item.isToggle() && item.RefData() && m_ToolTipConsumItem) {
        m_ToolTipConsumItem->Show(Localize(item.RefData()->Desc), Localize(item.RefData()->Name));
        BubbleTail::Point(m_ToolTipConsumItem->object(), item.object());
    }
    return true;
}

// Reached from the coach mark as well as from a tap on a booster, hence the check of the step. The
// step has to be recorded before SetTutorial(), which looks for the next one.
void PanelMainLobby::OnClickBoosterItem() {
    if (m_TutorialStep != ETutorialStep::BoosterItem) return;
    PanelPopupTutorial::HideTutorial();
    AccountManager::Instance().SetTutorialStep(ETutorialStep::BoosterItem, true);
    SetTutorial();
}

// --- the chests ---

void PanelMainLobby::RefreshVictoryChest(uint8_t prevSlotEmpty) {
    for (const auto& chest : m_liseVictoryChest)
        if (chest) chest->RefreshVictoryChest(prevSlotEmpty);
}

void PanelMainLobby::RefreshDuelChest(uint8_t prevValue) {
    if (m_DuelChest) m_DuelChest->RefreshDuelChest(prevValue);
}

// Finds the first chest, in the order of m_liseVictoryChest, whose slot the manager reports. Even
// if it reports several, only one chest gets a flying reward. Returns null if none matches.
UIVictoryChestInfo* PanelMainLobby::firstWonChest() const {
    const auto slots = ChestManager::Instance()->ValidPrevVictoryChest();
    for (const auto& chest : m_liseVictoryChest)
        if (chest && std::ranges::find(slots, chest->SlotIndex()) != slots.end()) return chest.get();
    return nullptr;
}

// After a duel, the rewards fly to their chests, which look as before until the rewards arrive.
void PanelMainLobby::SetLobbyChest() {
    using enum CommonDefine::EffectDirectionType;
    // After anything but a duel, points stays NoDuelPoint and won stays null. No targets are
    // collected then, and the chests are simply refreshed.
    const bool isBack = PhaseManager::Instance()->IsLastPhaseInGameDuel(false, true);
    const uint8_t points = isBack ? ChestManager::Instance()->ValidDuelPointIncrease() : ChestManager::NoDuelPoint;
    UIVictoryChestInfo* won = isBack ? firstWonChest() : nullptr;
    std::vector<EffectDirectionTargetInfo> targets;
    const Vec3 from = object().position();
    // The duel chest must be added before the victory chest: PrevEffectCoroutine() looks only at
    // the first target to learn whether the duel chest takes part.
    if (points != ChestManager::NoDuelPoint && m_DuelChest)
        targets.push_back({DuelChest, from, m_DuelChest->object().position()});
    if (won) targets.push_back({VictroyChest, from, won->object().position()});
    RefreshVictoryChest(won ? won->SlotIndex() : NoSlot);
    RefreshDuelChest(points);
    // Without a reward, a flight still waiting from an earlier call is dropped.
    if (targets.empty())
        m_PrevEffectCoroutine.clear();
    else
        m_PrevEffectCoroutine.play(this, PrevEffectCoroutine(std::move(targets), won));
}

// Takes its arguments by value because it goes on after SetLobbyChest() has returned and its local
// variables are gone.
Routine PanelMainLobby::PrevEffectCoroutine(std::vector<EffectDirectionTargetInfo> targets,
                                            Ref<UIVictoryChestInfo> won) {
    constexpr float Flight = 0.5f;
    while (IsInOrOutAnimationPlaying()) co_await nextFrame();
    // OnMainActive() calls SetLobbyChest() before SetTutorial(). This frame gives the tutorial
    // routine time to start; otherwise the next loop could find it not running and let the rewards
    // fly under a popup.
    co_await nextFrame();
    while (m_TutorialCoroutine.isRunning()) co_await nextFrame();
    const bool isDuelChest = targets.front().EffectType == CommonDefine::EffectDirectionType::DuelChest;
    // The callback tells the chests that their rewards have arrived, which ends the earlier look
    // set by SetLobbyChest().
    ShowExpEffectDirection(
        &object(), targets,
        [this, isDuelChest, won] {
            if (isDuelChest && m_DuelChest) m_DuelChest->OnCompleteEffectMove();
            if (won) won->OnCompleteEffectMove();
        },
        Flight);
}

// --- arrangement ---

void PanelMainLobby::SetTutorial() {
    m_TutorialCoroutine.play(this, TutorialCoroutine());
}

// The tutorial's own panel does not count as a cover. Otherwise a coach mark still on screen would
// keep TutorialCoroutine() waiting for itself.
static bool isCovered() {
    const UIPopupPanel* popup = UIPopupPanelManager::Instance()->CurrentPopup();
    return popup && !dynamic_cast<const PanelPopupTutorial*>(popup);
}

// Hides what the tutorial has not introduced yet. While popups cover the page (isInSight is false), the duel button is
// not unlocked and no tutorial step is skipped: what a step needs may still arrive.
void PanelMainLobby::arrange(bool isInSight) {
    using enum ETutorialStep;
    const LobbyGuidance guidance = NextGuidance();
    if (isInSight) AccountManager::Instance().SetTutorialStep(guidance.done, true);
    m_TutorialStep = guidance.step;
    SafeSetActive(m_objPlayEffect, guidance.isPlayGlowing);
    SafeSetActive(m_objDuelPlayEffect, guidance.isDuelGlowing);
    const bool isDuelNew = m_TutorialStep == DuelMode;
    // Relies on the order of ETutorialStep: steps before DuelMode must have smaller values. A
    // player who has already duelled keeps the button.
    const bool isDuelToCome =
        m_TutorialStep != None && m_TutorialStep < DuelMode && !AccountManager::Instance().HasDuelled();
    // At the DuelMode step in sight, this passes (true, false) and the unlock animation plays. The
    // same step under a popup passes (false, true), which keeps the button locked until the page
    // can be seen.
    SetBottomContents(isDuelNew && isInSight, isDuelNew ? !isInSight : isDuelToCome);
    RefreshRankSeasonInfo(true);
    // With no step pending, the last completed step decides. A pending step other than EventQuest
    // keeps the events hidden. The boosters below follow the same rule, but are shown during the
    // EventQuest step, too.
    m_hasEvents = m_TutorialStep == EventQuest || (m_TutorialStep == None && guidance.done >= EventQuest);
    if (m_hasEvents)
        RefreshEventQuest();
    else
        SafeSetActive(btnEventQuest, false);
    const bool hasBoosters = m_TutorialStep == BoosterItem || m_TutorialStep == EventQuest ||
                             (m_TutorialStep == None && guidance.done >= BoosterItem);
    SafeSetActive(m_ConsumItem, hasBoosters);
    if (hasBoosters && m_ConsumItem) m_ConsumItem->OnInConsumItem();
}

// Arranges the page provisionally if something covers it, so that nothing appears too early behind
// a popup, and once more when the view is clear. Only the second pass can start the duel animation
// and record progress.
Routine PanelMainLobby::TutorialCoroutine() {
    const auto isInSight = [] { return !isCovered() && !DisplayPopupManager::Instance()->IsShowing(); };
    if (!isInSight()) arrange(false);
    while (!isInSight()) co_await nextFrame();
    arrange(true);
    if (m_TutorialStep == ETutorialStep::None) co_return;

    while (m_DuelUnlockDirection.isRunning()) co_await nextFrame();
    PanelPopupTutorial::PlayTutorial();
    while (IsInOrOutAnimationPlaying()) co_await nextFrame();
    // Reached only after the page's own animation has ended, so the target no longer moves with
    // it.
    pointAt(m_TutorialStep);
}

void PanelMainLobby::pointAt(ETutorialStep step) {
    using Mark = CommonDefine::TutorialStep;
    const auto point = [](const auto& target, Mark mark, std::function<void()> onTap = {}) {
        PanelPopupTutorial::SetTutorialTarget(Target(target).object(), mark, std::move(onTap));
    };
    switch (step) {
        case ETutorialStep::Championship:
            return point(m_btnChampionship, Mark::Championship);
        case ETutorialStep::LureChange:
            return point(m_AnimalLureInfo, Mark::LureChangeLobby);
        case ETutorialStep::SoloMode2:
            return point(m_btnPlay, Mark::SoloMode);
        case ETutorialStep::Championship2:
            return point(m_btnChampionship, Mark::Championship2);
        case ETutorialStep::Quest:
            return point(m_btnQuest, Mark::QuestLobby);
        case ETutorialStep::LureLevelUp:
            return point(m_AnimalLureInfo, Mark::LureLevelUpLobby);
        case ETutorialStep::DuelMode:
            return point(m_btnDuelPlay, Mark::DuelMode);
        // The step always uses the chest in slot 1. Its mark depends on whether that chest is
        // still locked; if the manager has no chest there, the mark for opening is used.
        case ETutorialStep::ChestOpen: {
            const auto first = std::ranges::find_if(m_liseVictoryChest,
                                                    [](const auto& chest) { return chest && chest->SlotIndex() == 1; });
            if (first == m_liseVictoryChest.end()) return PanelPopupTutorial::HideTutorial();
            const auto chest = ChestManager::Instance()->GetSlotVictoryChestInfo(1);
            const bool isLocked = chest && chest->OpenType == CommonDefine::VictoryChestOpenType::Lock;
            return point(*first, isLocked ? Mark::ChestUnlockLobby : Mark::ChestOpenLobby);
        }
        case ETutorialStep::BoosterItem:
            // The only mark here with a tap handler, as tapping a booster opens no page and the
            // step has to be completed on the spot.
            return point(m_ConsumItem, Mark::BoosterItem, [this] { OnClickBoosterItem(); });
        case ETutorialStep::EventQuest:
            return point(btnEventQuest, Mark::EventQuest);
        default:
            return PanelPopupTutorial::HideTutorial();
    }
}

// --- the duel button ---

void PanelMainLobby::SetBottomContents(bool isAniPlay, bool isUnlockForce) {
    // Despite its name, isUnlockForce keeps the button locked, whatever level the player has
    // reached.
    const bool isLocked = isUnlockForce || !AccountManager::Instance().IsUnlockDuel();
    m_isDuelUnlock = !isLocked && !isAniPlay;
    // Both routines drive the same animation, so neither may be left running when the other
    // starts.
    m_DuelUnlockDirection.clear();
    m_DuelAniInitCoroutine.clear();
    if (!isLocked && isAniPlay)
        m_DuelUnlockDirection.play(this, DuelUnlockDirection());
    else
        m_DuelAniInitCoroutine.play(this, DuelAniInitCoroutine(!isLocked));
    LocalizeUtility::ObserveLocalizeEvent(whileOpen(), "duel", [this] {
        // Even at the required level, the duel stays locked until the tutorial introduces it.
        const char* term = AccountManager::Instance().IsUnlockDuel() ? "Lobby_DuelUnlockSoon" : "Lobby_DuelUnlockLevel";
        SafeText(m_labelUnlockDuel, LocalizeUtility::LocalizeFormat(term, CommonDefine::UnlockDuelUserLevel));
    });
}

// Sets the locked or unlocked look without playing the transition. It waits until the object is
// active, since the root may be hidden while another tab is open.
Routine PanelMainLobby::DuelAniInitCoroutine(bool isUnlock) {
    if (!m_aniBottomContents || !m_aniBottomContents->clip) co_return;
    while (!m_aniBottomContents->object().activeInHierarchy()) co_await nextFrame();
    UIUtility::InitAnimation(m_aniBottomContents, isUnlock ? -1.0f : 0.0f);
}

Routine PanelMainLobby::DuelUnlockDirection() {
    if (m_aniBottomContents && m_aniBottomContents->clip) {
        while (!m_aniBottomContents->object().activeInHierarchy()) co_await nextFrame();
        // The time limit unblocks the input even if the page closes meanwhile.
        UIPopupPanelManager::Instance()->OpenTouchDefence(m_aniBottomContents->clip->length);
        m_aniBottomContents->stop();
        m_aniBottomContents->play();
        while (m_aniBottomContents->isPlaying()) co_await nextFrame();
        UIPopupPanelManager::Instance()->CloseTouchDefence();
    }
    // Outside the condition, so that the duel becomes playable even without an animation.
    m_isDuelUnlock = true;
}

}  // namespace archery
