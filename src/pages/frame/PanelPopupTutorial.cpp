/*
 * Covers the screen with an overlay and lifts one object, the target, above it, marked by an arrow
 * and hint texts. PlayTutorialTarget opens the overlay and hands over target, step and callback;
 * liftTarget raises the target's panels, and RecoveryPanel restores them before the next target or
 * on closing. The look of a step comes from s_looks. While open, OnUpdate follows the target and
 * closes the overlay once the target is gone or the player has been stuck too long.
 */
#include "pages/frame/PanelPopupTutorial.h"

#include <algorithm>

#include "core/GameObjectUtility.h"
#include "core/TimeHelper.h"
#include "data/tables/AnimalTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/ui/UICollider.h"
#include "engine/ui/UIEvents.h"
#include "engine/ui/UIRoot.h"
#include "player/account/AccountManager.h"
#include "player/server/ServerRequests.h"
#include "ui/panels/LastTap.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupTutorial);

using namespace GameObjectUtility;
using LocalizeUtility::Localize;

namespace {

using Step = CommonDefine::TutorialStep;

constexpr float ArrowLength = 140;  // including the distance that it moves

// How a step is shown. Steps that s_looks does not list have an arrow from above and no text.
struct StepLook {
    Step step;
    struct {
        bool isShown = true;
        // Rotation about the z axis. SetPosAndOffset adds another 180 if the arrow does not fit on
        // this side.
        float degrees = 0;
        // Added to the arrow's local position, so it does not turn with `degrees`.
        Vec3 offset{0};
    } arrow;
    const char* noti = nullptr;  // text in the hint box m_objNoti
    // 1 to 3 select m_objLabelType1 to m_objLabelType3; 0 shows none of them.
    int labelType = 0;
    const char* label = nullptr;
    const char* championshipNoti = nullptr;  // text about an example animal
    const char* exampleAnimal = nullptr;     // key of that animal's id in the tutorial's configuration
};

// The initializers have to follow the order of StepLook's members. An entry with a labelType needs
// a label, and one with a championshipNoti needs an exampleAnimal, because both are used without a
// null check. For a step listed twice, the first entry would win.
const StepLook s_looks[] = {
    {.step = Step::Championship, .noti = "TutorialChampionship"},
    {.step = Step::Championship2, .noti = "TutorialChampionship"},
    {.step = Step::ChampionshipAnimal,
     .arrow = {.isShown = false},
     .championshipNoti = "TutorialChampionshipContent4",
     .exampleAnimal = "1stChampionship_Example1AnimalID"},
    {.step = Step::ChampionshipAnimal2,
     .arrow = {.isShown = false},
     .championshipNoti = "TutorialChampionshipContent5",
     .exampleAnimal = "1stChampionship_Example2AnimalID"},
    {.step = Step::LureChangeLobby,
     .arrow = {.degrees = 90, .offset = {-60, 0, 0}},
     .labelType = 2,
     .label = "TutorialMainMenu5"},
    {.step = Step::LureChangeSelect, .arrow = {.offset = {0, 50, 0}}},
    {.step = Step::LureLevelUpLobby,
     .arrow = {.degrees = 90, .offset = {-60, 0, 0}},
     .labelType = 2,
     .label = "Tutorial7"},
    {.step = Step::LureLevelUpBook, .labelType = 2, .label = "Tutorial5"},
    {.step = Step::LureLevelUpPopup, .labelType = 2, .label = "Tutorial6"},
    {.step = Step::SoloMode, .labelType = 1, .label = "Tutorial1"},
    {.step = Step::DuelMode, .noti = "TutorialMainMenu2", .labelType = 1, .label = "Tutorial1"},
    {.step = Step::QuestLobby, .arrow = {.degrees = 180}},
    {.step = Step::QuestDaily, .arrow = {.offset = {-140, 10, 0}}},
    {.step = Step::ChestUnlockLobby,
     .arrow = {.degrees = -90},
     .noti = "TutorialMainMenu3",
     .labelType = 3,
     .label = "Tutorial2"},
    {.step = Step::ChestOpenLobby,
     .arrow = {.degrees = -90},
     .noti = "TutorialMainMenu3",
     .labelType = 3,
     .label = "Tutorial4"},
    {.step = Step::ChestOpen, .labelType = 1, .label = "Tutorial3"},
    {.step = Step::ChestOpenNow, .labelType = 1, .label = "Tutorial3"},
    {.step = Step::BoosterItem, .noti = "TutorialBoostContent"},
    {.step = Step::BoosterItemDuel, .arrow = {.isShown = false}},
    {.step = Step::EventQuest,
     .arrow = {.degrees = -90, .offset = {40, 0, 0}},
     .labelType = 3,
     .label = "TutorialEvent"},
};

const StepLook& lookOf(Step step) {
    // Static, so that the returned reference outlives the call.
    static const StepLook s_plain{};
    const auto found = std::ranges::find(s_looks, step, &StepLook::step);
    return found == std::end(s_looks) ? s_plain : *found;
}

// Null while the overlay is closed: PlayTutorial then opens it, whereas SetTutorialTarget and
// HideTutorial do nothing.
PanelPopupTutorial* shownTutorial() {
    auto* overlay = PrefabManager::panel<PanelPopupTutorial>();
    return overlay && overlay->activeSelf() ? overlay : nullptr;
}

// The area of all colliders of the target or, if it has none, of its widgets.
UIBounds areaOf(const SceneObject& target, const SceneObject& relativeTo) {
    UIBounds area;
    const auto add = [&](const SceneObject& object, Vec2 from, Vec2 size) {
        // All four corners are needed because the two objects may be rotated against each other;
        // for a tilted target, two opposite corners would not span its area.
        for (const Vec2 corner : {Vec2(0, 0), Vec2(1, 0), Vec2(0, 1), Vec2(1, 1)})
            area.add(Vec2(relativeTo.inverseTransformPoint(object.transformPoint(Vec3(from + corner * size, 0)))));
    };
    for (const UICollider* collider : target.getComponentsInChildren<UICollider>())
        add(collider->object(), {collider->area().x, collider->area().y}, collider->area().size());
    const UIBounds seen = widgetBounds(target, target);
    if (area.isEmpty() && !seen.isEmpty()) add(target, seen.min, seen.size());
    return area;
}

// Runs a hit test at the centre of each collider and looks whether the object found belongs to the
// target. One collider that can be reached is enough; without a UIRoot or a collider the answer is
// false.
bool canBeTouched(const SceneObject& target) {
    const UIRoot* root = UIRoot::current();
    return root && std::ranges::any_of(target.getComponentsInChildren<UICollider>(), [&](const UICollider* collider) {
               const Rect area = collider->area();
               const Vec3 center(Vec2(area.x, area.y) + area.size() / 2.f, 0);
               const SceneObject* touched =
                   UIEvents::objectAt(root->screenPoint(collider->object().transformPoint(center)));
               return touched && touched->isBelow(&target);
           });
}

// Changes the target's widget panels while it is switched off: widgets look for their panel when they are switched on.
void changePanels(SceneObject& target, const std::function<void()>& change) {
    const bool isOn = target.activeSelf();
    target.setActive(false);
    change();
    // A target that was off before stays off.
    target.setActive(isOn);
}

}  // namespace

// --- showing ---

void PanelPopupTutorial::PlayTutorial() {
    // An open overlay is not played again, so going from one target to the next keeps it as it is.
    if (!shownTutorial())
        UIPopupPanelManager::PlayPopup(PrefabManager::panel<PanelPopupTutorial>(), false, UIPopupLevel::Middle);
}

void PanelPopupTutorial::PlayTutorialTarget(SceneObject* target, TutorialStep step, Action callback) {
    if (!target) return;  // the player would be stuck
    PlayTutorial();
    SetTutorialTarget(target, step, std::move(callback));
}

void PanelPopupTutorial::SetTutorialTarget(SceneObject* target, TutorialStep step, Action callback) {
    PanelPopupTutorial* overlay = shownTutorial();
    if (!overlay) return;
    // Has to come first: it clears the callback and the target that are set below, and it restores
    // the old panels' depths before liftTarget records those of the new target. With a null
    // target, this release is all that happens and the overlay stays open.
    overlay->RecoveryPanel();
    if (!target) return;
    LastTap::Instance().Outdate();
    overlay->m_OnClickCallBack = std::move(callback);
    overlay->m_stuckTime = 0;
    overlay->m_step = step;
    overlay->liftTarget(*target);
    overlay->SetPosAndOffset(step, *target);
    overlay->SetNoti(step);
    overlay->SetLabelType(step);
}

void PanelPopupTutorial::HideTutorial() {
    if (PanelPopupTutorial* overlay = shownTutorial()) overlay->OutNow();
}

void PanelPopupTutorial::awake() {
    SafeSetClickEvent(&object(), [this] {
        // Calls a copy, because setting the next target clears m_OnClickCallBack while the
        // callback is still running.
        if (const Action callback = m_OnClickCallBack) callback();  // may set the next target
    });
    SafeSetClickEvent(m_btnBoosterAll, [this] { SetTutorialBoosterItemAll(); });
    AccountManager::Instance().TutorialEnded.add(this, HideTutorial);
    // The resting place is stored once; placeNoti measures each shift of the hint box from it.
    if (m_objNoti) m_notiPlace = m_objNoti->localPosition();
}

void PanelPopupTutorial::OnIn(bool) {
    m_stuckTime = 0;
    UIEvents::Instance().onTap.add(whileOpen(), [this](const SceneObject* tapped) {
        const SceneObject* target = m_TutorialInfo.trPanelTarget.get();
        // Accumulates, so a later tap elsewhere does not undo it. It is reset when the overlay
        // regains the focus or the target is released.
        m_isTargetTapped |= tapped && target && tapped->isBelow(target);
    });
    for (const auto& part : {m_objNoti, m_objArrow, m_objBoosterNoti, m_objChampionshipNoti})
        SafeSetActive(part, false);
    // No look is listed for None, so the label type is 0 and all three labels are hidden.
    SetLabelType(TutorialStep::None);
}

void PanelPopupTutorial::OnOut() {
    RecoveryPanel();
}

// Whatever the player opened by tapping the target has closed again.
void PanelPopupTutorial::OnFocus() {
    m_isTargetTapped = false;
}

// True while the player can get further: a server's answer is awaited, something else lies above the overlay, or a tap
// on the target or on the overlay leads on. A tap on the target that has led to nothing counts as being stuck.
bool PanelPopupTutorial::canContinue() const {
    if (!IsFocus() || UIPopupPanelManager::IsActiveInputDefence()) return true;
    const SceneObject* target = m_TutorialInfo.trPanelTarget.get();
    // Without a target, only the cases above count as progress.
    if (!target || m_isTargetTapped) return false;
    // At BoosterItemDuel the button m_btnBoosterAll can finish the step without a tap on the
    // target.
    return m_OnClickCallBack || m_step == TutorialStep::BoosterItemDuel || canBeTouched(*target);
}

void PanelPopupTutorial::OnUpdate() {
    constexpr float Patience = 8;
    // Only uninterrupted time counts: after 5 stuck seconds, a single frame in which the player
    // can continue starts the count at 0 again.
    m_stuckTime = canContinue() ? 0 : m_stuckTime + TimeHelper::CheckDeltaTime();
    const SceneObject* target = m_TutorialInfo.trPanelTarget.get();
    // m_isTarget tells a target that has disappeared from one that was not set yet; a null
    // reference alone would fit both. As this case returns below, *target can be used afterwards.
    const bool isTargetGone = m_isTarget && (!target || !target->activeInHierarchy());
    if (isTargetGone || m_stuckTime > Patience) return HideTutorial();
    if (!m_isTarget) return;
    SetPosAndOffset(m_step, *target);  // it may have moved with the window's size
    placeNoti(*target);
}

void PanelPopupTutorial::OnBackButton() {
    SceneObject* target = m_TutorialInfo.trPanelTarget.get();
    if (target && m_step == TutorialStep::ChampionshipBack)
        UIEventListener::get(*target).onClick();
    else
        UIPopupPanelManager::Instance()->PlayPopupExit();
}

// --- the target ---

void PanelPopupTutorial::liftTarget(SceneObject& target) {
    // One above the overlay's own depth, so an overlay at depth 20 gives the target 21 as its
    // base.
    const int base = CalculatePanelDepth() + 1;
    m_isTarget = true;
    m_TutorialInfo.trPanelTarget = &target;
    changePanels(target, [&] {
        // A panel is added only if the target has none, and only an added one is remembered, so
        // RecoveryPanel does not remove a panel that belongs to the target.
        if (!target.getComponent<UIPanel>()) m_TutorialInfo.addedPanel = target.addComponent<UIPanel>();
        archery::CalculationPanelDepth(base, target, m_TutorialInfo.PanelChild);
    });
}

void PanelPopupTutorial::RecoveryPanel() {
    // The fields are emptied before the panels are touched. Switching the target off and on can
    // run other code, and a nested call then finds nothing left to restore.
    const PanleTutorialInfo info = std::exchange(m_TutorialInfo, {});
    m_isTarget = m_isTargetTapped = false;
    m_OnClickCallBack = nullptr;
    if (!info.trPanelTarget) return;
    changePanels(*info.trPanelTarget, [&] {
        // Depths go back to the recorded values; a panel that has been destroyed meanwhile is
        // skipped.
        for (const UIPanelChild& child : info.PanelChild)
            if (child.panel) child.panel->depth = child.oridepth;
        if (info.addedPanel) info.trPanelTarget->destroyComponent(info.addedPanel.get());
    });
}

// --- the step ---

void PanelPopupTutorial::SetPosAndOffset(TutorialStep step, const SceneObject& target) {
    if (!m_objArrow) return;
    const auto& arrow = lookOf(step).arrow;
    m_objArrow->setActive(arrow.isShown);
    // Starts from the target's position each time. OnUpdate calls this every frame, and the offset
    // would otherwise add up.
    m_objArrow->setPosition(target.position());
    m_objArrow->setLocalEulerAngles({0, 0, arrow.degrees});
    m_objArrow->setLocalPosition(m_objArrow->localPosition() + arrow.offset);
    // If the arrow does not fit on the chosen side, it is turned round, for example from 90 to 270
    // degrees. The second result is ignored: the arrow stays there even if it has no room on that
    // side either.
    if (placeArrow(target)) return;
    m_objArrow->setLocalEulerAngles({0, 0, arrow.degrees + 180});
    placeArrow(target);
}

// Moves the arrow off the target. Returns false if there is no room for the arrow on this side.
bool PanelPopupTutorial::placeArrow(const SceneObject& target) {
    const UIRoot* root = UIRoot::current();
    // Without an edge object or a root nothing can be measured; true keeps the arrow from being
    // turned.
    if (!m_trArrowEdge || !root) return true;
    // The area is measured in the arrow's own axes, so max.y is the target's border on the side
    // where the arrow lies, whatever its rotation. If that border is 60 away, the edge moves to 60
    // and the far end checked below is another 140 out.
    m_trArrowEdge->setLocalPosition({0, std::max(0.f, areaOf(target, *m_objArrow).max.y), 0});
    const Vec2 end = root->screenPoint(m_trArrowEdge->transformPoint({0, ArrowLength, 0}));
    // Clamping leaves a point unchanged only if it is on the screen.
    return glm::clamp(end, Vec2(0), UIRoot::screenSize()) == end;
}

// Moves the hint box so that it covers neither the target nor the arrow.
void PanelPopupTutorial::placeNoti(const SceneObject& target) {
    if (!m_objNoti || !m_objNoti->activeSelf()) return;
    // Back to the resting place first, so that the box is measured there and earlier shifts do not
    // add up.
    m_objNoti->setLocalPosition(m_notiPlace);
    UIBounds taken = areaOf(target, object());
    if (m_trArrowEdge)
        taken.add(Vec2(object().inverseTransformPoint(m_trArrowEdge->transformPoint({0, ArrowLength, 0}))));
    const UIBounds noti = widgetBounds(object(), *m_objNoti);
    // If the two areas are apart on either axis, they do not overlap and the box stays where it
    // is.
    if (taken.min.x > noti.max.x || taken.max.x < noti.min.x || taken.min.y > noti.max.y || taken.max.y < noti.min.y)
        return;
    // If the taken area spans y from -50 to 100 and the box from 40 to 120, up is 60 and down is
    // -170. The box then ends at 100 to 180 or at -130 to -50, just touching the area. Up is
    // preferred as long as the box's top stays below half the screen's height.
    const float up = taken.max.y - noti.min.y, down = taken.min.y - noti.max.y;
    const bool hasRoom = noti.max.y + up < UIRoot::size().y / 2;
    m_objNoti->setLocalPosition(m_notiPlace + Vec3(0, hasRoom ? up : down, 0));
}

void PanelPopupTutorial::SetNoti(TutorialStep step) {
    const StepLook& look = lookOf(step);
    SafeSetActive(m_objNoti, look.noti != nullptr);
    if (look.noti) SafeText(m_labelNoti, Localize(look.noti));
    SafeSetActive(m_objBoosterNoti, step == TutorialStep::BoosterItemDuel);
    SafeSetActive(m_objChampionshipNoti, look.championshipNoti != nullptr);
    if (!look.championshipNoti) return;
    const DataManager& data = DataManager::Instance();
    // The step's key leads to an animal id in the tutorial's configuration, the id to the animal's
    // row, and its translated name is put into the translated text.
    if (const CRefAnimal* animal = data.GetAnimalRef(data.GetTutorialConfig<int32_t>(look.exampleAnimal)))
        SafeText(m_labelChampionshipNoti,
                 LocalizeUtility::LocalizeFormat(look.championshipNoti, Localize(std::string(animal->Name))));
}

void PanelPopupTutorial::SetLabelType(TutorialStep step) {
    const StepLook& look = lookOf(step);
    int type = 0;
    for (const auto& label : {m_objLabelType1, m_objLabelType2, m_objLabelType3}) {
        // Counts the labels from 1 in the order of the list, so that order must match the
        // labelType numbers.
        const bool isShown = ++type == look.labelType;
        SafeSetActive(label, isShown);
        if (isShown) SafeText(label, Localize(look.label));
    }
}

void PanelPopupTutorial::SetTutorialBoosterItemAll() {
    AccountManager::Instance().SetTutorialStep(ETutorialStep::DuelModeBoosterItem, true);
    HideTutorial();
    const auto items = AccountManager::Instance().GetConsumeItemsToggle(false);
    // With an empty list no request is sent, but the step has been recorded and the overlay closed
    // all the same.
    if (!items.empty()) ServerRequests::SendToggleConsumableItemsReq(items, true);
}

}  // namespace archery
