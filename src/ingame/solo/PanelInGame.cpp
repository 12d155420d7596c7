/*
 * Adds to the common hunt panel what a solo hunt shows: the boosters in use, the give-up button,
 * the closing caption and the hints for beginners. OnIn puts all of this back to its starting
 * state for each hunt. The overrides for the steps of a shot let PanelIngameHunt act first and
 * then choose the hint, since SetTutorialStep reads m_ShotStep. The hint on how to draw is
 * separate and is decided anew in each update.
 */
#include "ingame/solo/PanelInGame.h"

#include "core/GameObjectUtility.h"
#include "core/TimeHelper.h"
#include "engine/object/ComponentRegistry.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/round/RoundManager.h"
#include "hunt/shots/PlayerManager.h"
#include "player/account/AccountManager.h"
#include "player/server/ServerRequests.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelInGame);

using GameObjectUtility::SafeSetActive;
using GameObjectUtility::SafeText;

void PanelInGame::OnAwake() {
    PanelIngameHunt::OnAwake();
    GameObjectUtility::SafeSetClickEvent(m_btnGiveup, [this] { OnBackButton(); });
    const auto mayToggle = [](const UIConsumItemInfo&) {
        return !AccountManager::Instance().ValidCheckTutorial(ETutorialStep::DuelModeBoosterItem, true);
    };
    for (const auto& item : m_listCounsumItems)
        if (item) item->OnTap = mayToggle;
    // Subscribed here and not in OnIn, which runs at each opening and would add one more handler
    // every time.
    AccountManager::Instance().RefreshConsumItem.add(this, [this] {
        for (const auto& item : m_listCounsumItems)
            if (item) item->RefreshItem();
    });
}

void PanelInGame::OnIn(bool isFirstCall) {
    PanelIngameHunt::OnIn(isFirstCall);
    // Read once per opening. SetVisibleGiveUp uses it to keep the button hidden in the tutorial,
    // even when it is asked to show it.
    m_isTutorial = AccountManager::Instance().ValidCheckTutorial(ETutorialStep::Championship2, false);
    SafeSetActive(m_AnimalFindNear, false);
    SafeSetActive(m_AnchorL, true);
    SafeSetActive(m_AnchorB, true);
    SafeSetActive(m_objResult, false);
    SetVisibleGiveUp(false);
    SafeSetActive(m_objTutorial, RoundManager::Instance()->IsTutorial());
    SetTutorialStep(TutorialInGameStep::DragAim);
    // 0 stands for "not drawn yet in this hunt" and makes the drawing hint due at once.
    m_lastDrawn = 0;
    SetBoosterItem();
}

// Shows the boosters that were switched on when the hunt began. The archer carries them.
void PanelInGame::SetBoosterItem() {
    const ArcherPlayer* archer = PlayerManager::Instance()->m_MyCharacter.get();
    std::set<EConsumableItemEffectType> effects;
    for (const auto& widget : m_listCounsumItems) {
        if (!widget) continue;
        // Without an archer, no widget gets an item: all are hidden and the set of effects stays
        // empty.
        const auto item = archer ? archer->GetEquippedConsumItem(widget->EffectType()) : nullptr;
        widget->SetActive(item != nullptr);
        if (!item) continue;
        widget->SetData(item->RefData);
        effects.insert(widget->EffectType());
    }
    // Called with an empty set too. Two widgets with the same effect count once.
    useBoosters(effects);
}

// --- giving up, and the end of the hunt ---

void PanelInGame::SetVisibleGiveUp(bool isVisible) {
    SafeSetActive(m_btnGiveup, isVisible && !m_isTutorial);
}

// While the give-up button is hidden, the back button offers to quit the game.
void PanelInGame::OnBackButton() {
    if (!m_btnGiveup || !m_btnGiveup->activeSelf()) return UIPopupPanelManager::Instance()->PlayPopupExit();
    AskToGiveUp("Hunt_GiveUpQuestion", [] {
        // The round can end while the question is still open, so this is checked when the player
        // answers and not when the question appears.
        if (!PlayerManager::Instance()->m_isRoundEnd) ServerRequests::SendNotifyLeaveFieldInfo(false);
    });
}

// Swaps the controls at the left and bottom for the closing caption. OnIn reverses this for the
// next hunt.
void PanelInGame::SetResultMode() {
    SafeSetActive(m_AnchorL, false);
    SafeSetActive(m_AnchorB, false);
    SafeSetActive(m_objResult, true);
    const bool isKill = AnimalManager::Instance()->CheckAnimalDie();
    SafeText(m_labelResult, LocalizeUtility::Localize(isKill ? "Result_FlawlessHunt" : "Result_TargetRanAway"));
}

// --- hints ---

// While the bow is drawn, shows two hints: first to find an animal, then to let go. Each change restarts the animation.
void PanelInGame::SetTutorialStep(TutorialInGameStep step) {
    // The Shot step counts as not drawn whatever m_ShotStep says, so the hint disappears with the
    // shot.
    const bool isDrawn = m_ShotStep == ShotSteps::Ready && step != TutorialInGameStep::Shot;
    // CheckAnimalInAim may ask for the same step over and over. Without this return the hint would
    // be switched off and on each time and its animation would never get past the start.
    if (isDrawn && m_objTutorialNoti && m_objTutorialNoti->activeSelf() && step == m_TutorialStep) return;
    m_TutorialStep = step;
    SafeSetActive(m_objTutorialNoti, false);
    if (!isDrawn) return;
    const bool isAimed = step == TutorialInGameStep::ReleaseShot;
    // The value of the step is the index of its picture, so the list in the layout must have the
    // order of the enum.
    for (size_t i = 0; i < m_listTutorialPictures.size(); ++i)
        SafeSetActive(m_listTutorialPictures[i], i == static_cast<size_t>(step));
    SafeText(m_labelTutorialNoti, LocalizeUtility::Localize(isAimed ? "Tutorial_ReleaseShot" : "Tutorial_DragAim"));
    SafeSetActive(m_objTutorialNoti, true);
}

void PanelInGame::OnUpdate() {
    PanelIngameHunt::OnUpdate();
    updateDrawHint();
}

// Shows how to draw the bow until the player has drawn it once, and again if they have not drawn it for a while.
void PanelInGame::updateDrawHint() {
    constexpr float Patience = 7;
    // Renewed as long as the bow is drawn, so the patience counts from the moment it is let go:
    // after a release at 20 s, the hint is due again once the clock has passed 27 s.
    if (IsDrawn()) m_lastDrawn = TimeHelper::time();
    const bool isDue = m_lastDrawn == 0 || TimeHelper::time() - m_lastDrawn > Patience;
    // Even when due, the hint stays hidden during a shot, while the hunt is not active and after
    // it has ended.
    const bool mayDraw =
        m_isActiveIngame && m_ShotStep == ShotSteps::None && !PlayerManager::Instance()->IsGameEndCheck();
    SafeSetActive(m_objTutorialDraw, isDue && mayDraw);
}

bool PanelInGame::CheckAnimalInAim() {
    const bool isAimed = PanelIngameHunt::CheckAnimalInAim();
    // The hint follows each check of the aim, so it changes back to finding an animal as soon as
    // the aim leaves it. The result itself is passed on unchanged.
    SetTutorialStep(isAimed ? TutorialInGameStep::ReleaseShot : TutorialInGameStep::DragAim);
    return isAimed;
}

void PanelInGame::SetShotReadyCancel() {
    PanelIngameHunt::SetShotReadyCancel();
    SetTutorialStep(TutorialInGameStep::DragAim);
}

void PanelInGame::SetShotStepNone(bool isEvent) {
    PanelIngameHunt::SetShotStepNone(isEvent);
    SafeSetActive(m_AnimalFindNear, false);
    SetTutorialStep(TutorialInGameStep::DragAim);
}

void PanelInGame::SetShotStepShot() {
    PanelIngameHunt::SetShotStepShot();
    SafeSetActive(m_AnimalFindNear, false);
    SetTutorialStep(TutorialInGameStep::Shot);
}

// The first hunts also show the way to the nearest animal, until it is in the aim.
void PanelInGame::findAnimals(std::vector<Vec3>& offScreen) {
    constexpr int HuntsWithHint = 2;
    // Counts of 0 and 1 get the extra hint. From 2 on, or without the widget or the aim, the
    // common panel does the search alone. `offScreen` is handed on either way, as the caller
    // expects its positions there.
    if (!m_AnimalFindNear || !m_objAim || AccountManager::Instance().TutorialAnimalFindDirCount() >= HuntsWithHint)
        return PanelIngameHunt::findAnimals(offScreen);
    const AnimalManager& animals = *AnimalManager::Instance();
    Vec3 nearest;
    animals.GetAnimalOutViewportAndNearPos(offScreen, nearest, m_objAim.get(), true);
    // With an animal in the aim, Vec3(0) is passed in place of a position and means that there is
    // nothing to point to.
    m_AnimalFindNear->SetAnimalPos(animals.AimAnimal() ? Vec3(0) : nearest);
}

}  // namespace archery
