/*
 * Leads the player through a duel as a cycle of ready screen and round. ReadyHunting shows the
 * lures, boosters and start button; a tap there only sends a request, and StartHunting later
 * switches to the controls of the round. SetResultPacket takes in the result of either side,
 * updates the scores kept by the base class and derives from them which lure to advise.
 * SetFinishMode sets m_isFinished, after which ReadyHunting and StartHunting do nothing until OnIn
 * opens the next duel. In the player's first duel, hints are laid over the ready screen one tap at
 * a time.
 */
#include "ingame/duel/PanelInGamePvP.h"

#include <algorithm>

#include "core/GameObjectUtility.h"
#include "data/tables/AnimalTables.h"
#include "data/tables/PlayerTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "hunt/EventManager.h"
#include "hunt/round/RoundManager.h"
#include "hunt/shots/PlayerManager.h"
#include "ingame/result/PanelInGameResult.h"
#include "net/game/GS2CProtocolData.h"
#include "pages/frame/PanelPopupTutorial.h"
#include "pages/lures/PanelPopupLureUpgrade.h"
#include "player/account/AccountManager.h"
#include "player/server/ServerRequests.h"
#include "ui/controls/Motion.h"
#include "ui/panels/LastTap.h"
#include "ui/panels/PrefabManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelInGamePvP).operation("OnAnimaitonEventAnimalLure", &PanelInGamePvP::OnAnimaitonEventAnimalLure);

using GameObjectUtility::SafeSetActive;
using GameObjectUtility::SafeText;
using Tutorial = CommonDefine::TutorialStep;

void PanelInGamePvP::OnAwake() {
    PanelInGamePvPBoard::OnAwake();
    GameObjectUtility::SafeSetClickEvent(m_btnStartHunt, [this] { StartHunt(); });
    GameObjectUtility::SafeSetClickEvent(m_btnAnimalLureUpgrade, [this] {
        // During a swap the front card still holds the lure that is leaving, as the cards get
        // their new data only after the animation. A tap then would open the upgrade of the wrong
        // lure.
        if (!IsAnimalLureAniPlay() && m_AnimalLureInfo1)
            PanelPopupLureUpgrade::PlayPopupAnimalLureLevelUp(m_AnimalLureInfo1->ItemID(),
                                                              {.IsTopButtonClickAble = false});
    });
    GameObjectUtility::SafeSetClickEvent(m_btnTutorialStep, [this] { RefreshTutorialReadyStep(); });
    for (const auto* list : {&m_listStartCounsumItems, &m_listCounsumItems})
        for (const auto& widget : *list)
            if (widget) widget->OnTap = [this](const UIConsumItemInfo& tapped) { return mayToggle(tapped); };
    AccountManager& account = AccountManager::Instance();
    account.RefreshConsumItem.add(this, [this] { RefreshConsumItem(); });
    account.RefreshAnimalLureInfo.add(this, [this] {
        if (activeInHierarchy()) RefreshSelectAnimalLure();
    });
}

void PanelInGamePvP::OnIn(bool isFirstCall) {
    // The base class goes first: it clears m_isFinished and resets the scoreboard. The ready
    // screen then stays hidden until ReadyHunting is called.
    PanelInGamePvPBoard::OnIn(isFirstCall);
    InitConsumItem();
    SetTutorial();
    HideReady();
}

// --- from round to round ---

// Stops whatever the player was doing and resets the controls for the next round.
void PanelInGamePvP::endHunting() {
    stopWalking();
    StopRaderAnimalCoroutine();
    m_ShotStep = ShotSteps::None;
    SetShotStepNone(true);
    m_isReload = false;
    SetActiveInGame(false);
    SetVisibleTrigger(false);
    SetVisibleBooster(false, false, false);
    SafeSetActive(m_aniRader, false);
    HideWarning();
}

void PanelInGamePvP::HideReady() {
    endHunting();
    SafeSetActive(m_aniReady, false);
    SafeSetActive(m_aniStartHuntingButton, false);
    SafeSetActive(m_btnGiveUp, false);
    SafeSetActive(m_objFinish, false);
    // Drops the timer of a round's banner. Otherwise it could go off after SetFinishMode has shown
    // the final banner and hide that one.
    m_FinishAniCoroutine.clear();
    HideTutorialStep();
}

void PanelInGamePvP::ReadyHunting() {
    if (m_isFinished) return;
    m_isStartHunting = false;
    const auto* trophy = PrefabManager::panel<PanelInGameResult>();
    // The trophy page may still lie on top. The button's entrance then plays unseen, so OnFocus
    // has to repeat it.
    m_isReadyBeneath = trophy && trophy->activeSelf();
    endHunting();
    RefreshConsumItem();
    RefreshSelectAnimalLure();
    SafeSetActive(m_btnStartHunt, true);
    SafeSetActive(m_aniStartHuntingButton, true);
    PlayAnimaition(m_aniStartHuntingButton, m_clipStartHuntingButtonIn);
    const bool hasBoosters = !AccountManager::Instance().ValidCheckTutorial(ETutorialStep::BoosterItem, false);
    SafeSetActive(m_aniReady, hasBoosters);
    if (hasBoosters) PlayAnimaition(m_aniReady, m_clipReadyIn);
    // Has to come last, as the first two hints hide the start button that was switched on above.
    RefreshTutorialReadyStep();
}

// The start button is where the trophy page above has its own button. It appears only after that page has closed, so
// that one tap too many does not start a round.
void PanelInGamePvP::OnFocus() {
    // The exchange clears the flag, so the entrance is repeated at most once for each ready phase.
    // If the round has begun meanwhile, the button is already on its way out and stays away.
    if (std::exchange(m_isReadyBeneath, false) && !m_isStartHunting)
        PlayAnimaition(m_aniStartHuntingButton, m_clipStartHuntingButtonIn);
}

void PanelInGamePvP::StartHunt() {
    if (m_isStartHunting) return;  // a second tap, while the button leaves the screen
    m_isTutorialStart = false;
    showArrows();
    ServerRequests::StartHuntingRoundReq(RoundManager::Instance()->GetSelectAnimalLureID());
}

void PanelInGamePvP::StartHunting() {
    if (m_isFinished) return;
    m_isStartHunting = true;
    HideTutorialStep();
    clearWarning();
    SafeSetActive(m_aniRader, true);
    PlayAnimaition(m_aniRader, m_clipRaderIn);
    PlayAnimaition(m_aniReady, m_clipReadyOut);
    PlayAnimaition(m_aniStartHuntingButton, m_clipStartHuntingButtonOut);
    SetBoosterItem();
    showArrows();
}

void PanelInGamePvP::SetResultPacket(const std::shared_ptr<CNotifyHuntingRoundEndInfo>& info) {
    if (!info) return;
    const bool isMy = AccountManager::Instance().IsMyPidCheck(info->PID);
    addScore(*info);
    RefreshWinningAnimalInfo();
    if (!isMy)
        SetOpponetHutingResult(*info);
    else if (info->AnimalID <= 0 && !m_isFinished)
        showBanner(false);
}

void PanelInGamePvP::SetFinishMode() {
    m_isFinished = true;
    EventManager::ExcuteEvent_ShotStep(ShotSteps::None, true);
    HideReady();
    InitOpponetHuntingInfo();
    // The banner comes last, because HideReady hides the same banner object.
    showBanner(true);
}

void PanelInGamePvP::showBanner(bool isDuelOver) {
    SafeSetActive(m_objFinish, false);  // restarts its animation
    SafeSetActive(m_objFinish, true);
    SafeSetActive(m_objlabelFisish, isDuelOver);
    SafeSetActive(m_labelResult, !isDuelOver);
    if (isDuelOver) return;
    SafeText(m_labelResult, LocalizeUtility::Localize("Result_TargetRanAway"));
    m_FinishAniCoroutine.play(this, hideBanner());
}

Routine PanelInGamePvP::hideBanner() {
    while (m_aniFinish && m_aniFinish->isPlaying()) co_await nextFrame();
    co_await seconds(0.2f);
    SafeSetActive(m_objFinish, false);
}

// --- the lures ---

void PanelInGamePvP::RefreshSelectAnimalLure() {
    const auto show = [this](const Ref<UIAnimalLureSelectSlot>& card, bool isSelect) {
        if (!card) return;
        card->SetAnimalInfo(RoundManager::Instance()->GetSelectAnimalLureInfo(isSelect),
                            [this](int32_t, bool) { OnClickSelectAnimalLure(); });
        // Undoes the exchange of depths made by OnAnimaitonEventAnimalLure halfway through a swap.
        card->ResetPanelDepth();
    };
    show(m_AnimalLureInfo1, true);
    show(m_AnimalLureInfo2, false);
    // If new data arrives in mid-swap, the rest of the swap is cancelled. The animation returns to
    // its start, where the first widget is the front card, and that widget already holds the
    // selected lure.
    m_AnimalLureInfoCoroutine.clear();
    UIUtility::InitAnimation(m_aniAniamlLure, 0);
    RefreshWinningAnimalInfo();
}

// A tap on either card brings the other lure to the front.
void PanelInGamePvP::OnClickSelectAnimalLure() {
    m_isTutorialAnimalLure = false;
    showArrows();
    if (IsAnimalLureAniPlay() || !m_AnimalLureInfo2 || m_AnimalLureInfo2->ItemID() == 0) return;
    // The selection changes at once, so a round started during the animation already uses the new
    // lure. The two objects hidden next belong to the old front lure; RefreshWinningAnimalInfo
    // decides on them again after the swap.
    RoundManager::Instance()->SelectAnimalLure(m_AnimalLureInfo2->ItemID());
    SafeSetActive(m_btnAnimalLureUpgrade, false);
    SafeSetActive(m_objChangeLureCard, false);
    m_AnimalLureInfoCoroutine.play(this, swapLures());
}

// The widgets trade places only on screen. With lure A in front and B behind, the clip moves B's
// card forward; then RefreshSelectAnimalLure puts B into the first widget and A into the second,
// and rewinds the clip. The first widget is thus the front card whenever no swap is running.
Routine PanelInGamePvP::swapLures() {
    for (const auto& card : {m_AnimalLureInfo1, m_AnimalLureInfo2})
        if (card) card->SetSelect(false, false);
    if (m_aniAniamlLure) PlayAnimaition(m_aniAniamlLure, m_aniAniamlLure->clip);
    while (IsAnimalLureAniPlay()) co_await nextFrame();
    RefreshSelectAnimalLure();
}

void PanelInGamePvP::OnAnimaitonEventAnimalLure() {
    if (!m_AnimalLureInfo1 || !m_AnimalLureInfo2) return;
    m_AnimalLureInfo1->SetPanelDepth(m_AnimalLureInfo2->OriPanelDepth());
    m_AnimalLureInfo2->SetPanelDepth(m_AnimalLureInfo1->OriPanelDepth());
}

// The lure's ID doubles as the animal's ID on the scoreboard. A tie, an empty card and an animal
// without an entry all count as not ahead, so at 0 to 0 no card is marked as winning.
bool PanelInGamePvP::isAhead(const Ref<UIAnimalLureSelectSlot>& card) const {
    const AnimalScore* best = card ? score(card->ItemID()) : nullptr;
    return best && best->my > best->opponent;
}

// A player who leads on the front lure's animal, but not on the other, is advised to hunt the other one.
void PanelInGamePvP::RefreshWinningAnimalInfo() {
    for (const auto& card : {m_AnimalLureInfo1, m_AnimalLureInfo2})
        if (card) card->SetVisibleWinning(isAhead(card));
    // At 120 to 90 in front and 0 to 50 behind, the change is advised. If the player leads on both
    // or on neither, it is not. With the advice, the start button is only dimmed and still works.
    const bool isChange = isAhead(m_AnimalLureInfo1) && !isAhead(m_AnimalLureInfo2);
    SafeSetActive(m_objChangeLureCard, isChange);
    SafeSetActive(m_objStartHuntDimmed, isChange);
    SafeSetActive(m_objStartHuntEffect, !isChange);
    SafeSetActive(m_btnAnimalLureUpgrade, m_AnimalLureInfo1 && m_AnimalLureInfo1->IsUpgradeAble() && !isChange &&
                                              m_tutorialStep == Tutorial::None);
}

// --- boosters ---

void PanelInGamePvP::InitConsumItem() {
    for (const CRefGameItem* row : DataManager::Instance().GetConsumBoosterItemList())
        for (const auto* list : {&m_listStartCounsumItems, &m_listOpHuntingCounsumItems, &m_listCounsumItems}) {
            const auto widget = std::ranges::find_if(*list, [&](const auto& candidate) {
                return candidate && static_cast<int32_t>(candidate->EffectType()) == row->EffectType;
            });
            if (widget != list->end()) (*widget)->SetData(row);
        }
    // Widgets that found no row are hidden, and the grids close the gaps. m_listCounsumItems is
    // left out, as SetBoosterItem decides which of its widgets appear in a round.
    for (const auto* list : {&m_listStartCounsumItems, &m_listOpHuntingCounsumItems})
        for (const auto& widget : *list) SafeSetActive(widget, widget && widget->RefData());
    for (const auto& grid : {m_gridOpConsumItem, m_gridStartConsumItem})
        if (grid) grid->Reposition();
}

void PanelInGamePvP::RefreshConsumItem() {
    for (const auto* list : {&m_listStartCounsumItems, &m_listCounsumItems})
        for (const auto& widget : *list)
            if (widget) widget->RefreshItem();
}

// The boosters that are switched on now are used in this round.
void PanelInGamePvP::SetBoosterItem() {
    std::set<EConsumableItemEffectType> effects;
    for (const auto& widget : m_listCounsumItems) {
        if (!widget) continue;
        // The player may have switched the booster on another widget, the one on the ready screen,
        // so this one is refreshed before its state is read.
        widget->RefreshItem();
        widget->SetActive(widget->isToggle());
        if (widget->isToggle()) effects.insert(widget->EffectType());
    }
    useBoosters(effects);
}

// Returns whether a tap may switch the booster. If it is off, its description is shown, too. Until the booster lesson
// is over, single taps do nothing: the lesson switches all boosters on together.
bool PanelInGamePvP::mayToggle(const UIConsumItemInfo& widget) {
    if (AccountManager::Instance().ValidCheckTutorial(ETutorialStep::DuelModeBoosterItem, true)) return false;
    const auto item = AccountManager::Instance().GetConsumeItem(widget.ConsumItemID());
    if (!item || item->Amount <= 0) return false;
    if (!widget.isToggle() && m_ToolTipConsumItem) {
        m_ToolTipConsumItem->Show(LocalizeUtility::Localize(widget.RefData()->Desc),
                                  LocalizeUtility::Localize(widget.RefData()->Name));
    }
    return true;
}

// --- in a round ---

// Highlights the score if it would be the player's best on that animal.
void PanelInGamePvP::SetFindAnimalInfo(Animal* animal, bool isMoveAim) {
    PanelInGamePvPBoard::SetFindAnimalInfo(animal, isMoveAim);
    const CRefAnimal* row = animal ? animal->RefAnimal() : nullptr;
    if (!row || !m_labelFindAnimalScore) return;
    // The best is null for an animal outside the scoreboard, and a missing prediction counts as 0.
    // With a best of 80, a predicted 81 is highlighted and 80 is not.
    const AnimalScore* best = score(row->AnimalID);
    const bool isBetter = best && PredictedScore(*animal).value_or(0) > best->my;
    m_labelFindAnimalScore->color = isBetter ? CommonDefine::ColorWin : CommonDefine::ColorDraw;
}

bool PanelInGamePvP::OnPressFunction(SceneObject* touched, bool isPressed) {
    if (isPressed && touched && touched == m_btnArrowRight) m_isTutorialArrowRight = false;
    if (isPressed && touched && touched == m_btnArrowLeft) m_isTutorialArrowLeft = false;
    showArrows();
    return PanelInGamePvPBoard::OnPressFunction(touched, isPressed);
}

// --- hints ---

void PanelInGamePvP::SetTutorial() {
    const AccountManager& account = AccountManager::Instance();
    const bool isFirstDuel = account.IsFirstDuel();
    const bool isBoosterDuel = account.ValidCheckTutorial(ETutorialStep::DuelModeBoosterItem, true);
    // The first duel goes before the booster lesson, which then waits for a later duel. The arrows
    // are armed only in this method; elsewhere they are only cleared.
    m_tutorialStep = isFirstDuel ? Tutorial::DuelMode : isBoosterDuel ? Tutorial::BoosterItemDuel : Tutorial::None;
    m_nextHint = isFirstDuel ? Hint::Scores : Hint::None;
    m_isTutorialAnimalLure = m_isTutorialStart = m_isTutorialArrowRight = m_isTutorialArrowLeft = isFirstDuel;
}

// Runs at the start of each ready phase and again on each tap on the covering button. Each call
// shows one hint and notes the next, so the tap after the third hint finds None and just clears
// the screen.
void PanelInGamePvP::RefreshTutorialReadyStep() {
    HideTutorialStep();
    switch (m_nextHint) {
        case Hint::Scores:
            m_nextHint = Hint::Lures;
            SafeSetActive(m_aniStartHuntingButton, false);
            SafeSetActive(m_objTutorialStep1Arrow, true);
            showHint("TutorialDuel1");
            break;
        case Hint::Lures:
            m_nextHint = Hint::Start;
            SafeSetActive(m_btnStartHunt, false);
            SafeSetActive(m_aniStartHuntingButton, true);
            PlayAnimaition(m_aniStartHuntingButton, m_clipStartHuntingButtonIn);
            showHint("TutorialDuel2");
            break;
        case Hint::Start:
            m_nextHint = Hint::None;
            m_isTutorialAnimalLure = false;  // the arrow disappears with its hint
            SafeSetActive(m_btnStartHunt, true);
            showHint("TutorialDuel3");
            break;
        case Hint::None:
            break;
    }
    // Comes after the switch, because the start arrow depends on whether the start button is
    // active by now.
    showArrows();
    if (m_tutorialStep == Tutorial::BoosterItemDuel) startBoosterLesson();
}

// Starts the booster lesson. A player without boosters skips it.
void PanelInGamePvP::startBoosterLesson() {
    // Cleared right away, as RefreshTutorialReadyStep runs again in later rounds and must not
    // start the lesson twice.
    m_tutorialStep = Tutorial::None;
    AccountManager& account = AccountManager::Instance();
    if (!account.GetConsumeItemAble() || !m_aniReady || !m_clipReadyIn)
        return account.SetTutorialStep(ETutorialStep::DuelModeBoosterItemEnd, true);
    PanelPopupTutorial::PlayTutorialTarget(&m_aniReady->object(), Tutorial::BoosterItemDuel);
    UIUtility::InitAnimation(m_aniReady.get(), m_clipReadyIn->clipName(), -1);  // to its end: the lesson would stop it
    m_TutorialContinueCoroutine.play(this, endBoosterLesson());
}

// The duel's clock stands still during the lesson, unless the opponent is a real player. Then the lesson ends by itself
// after a few seconds, as it covers the running duel.
Routine PanelInGamePvP::endBoosterLesson() {
    constexpr double Longest = 8;
    AccountManager& account = AccountManager::Instance();
    const auto left = [] { return PlayerManager::Instance()->PlayerRemainTime(); };
    // Time is measured on the duel's clock, not the real one. From 100 seconds left, the lesson is
    // ended at 92; while the clock stands still, the difference stays 0 and the loop just waits.
    const double begin = left();
    while (begin - left() < Longest) co_await nextFrame();
    if (!account.ValidCheckTutorial(ETutorialStep::DuelModeBoosterItem, true)) co_return;  // the lesson is done
    account.SetTutorialStep(ETutorialStep::DuelModeBoosterItem, true);
    PanelPopupTutorial::HideTutorial();
}

void PanelInGamePvP::showHint(std::string_view term) {
    LastTap::Instance().Outdate();
    SafeSetActive(m_objTutorialStepMsg, true);
    SafeText(m_labelTutorialsStepMsg, LocalizeUtility::Localize(std::string(term)));
    m_TutorialContinueCoroutine.play(this, waitToContinue());
}

Routine PanelInGamePvP::waitToContinue() {
    SafeSetActive(m_btnTutorialStep, true);
    co_await seconds(1);
    SafeSetActive(m_objTutorialStepContinue, true);
}

void PanelInGamePvP::HideTutorialStep() {
    // Without this, a waitToContinue still running would bring up the prompt after the hint is
    // gone.
    m_TutorialContinueCoroutine.clear();
    for (const auto& part :
         {m_btnTutorialStep, m_objTutorialStepContinue, m_objTutorialStepMsg, m_objTutorialStep1Arrow})
        SafeSetActive(part, false);
}

void PanelInGamePvP::showArrows() {
    // The start arrow needs a second condition, since the hints hide the start button while its
    // arrow is still armed.
    SafeSetActive(m_objTutorialArrowStart, m_isTutorialStart && m_btnStartHunt && m_btnStartHunt->activeSelf());
    SafeSetActive(m_objTutorialArrowAnimalLure, m_isTutorialAnimalLure);
    SafeSetActive(m_objTutorialArrowRight, m_isTutorialArrowRight);
    SafeSetActive(m_objTutorialArrowLeft, m_isTutorialArrowLeft);
}

}  // namespace archery
