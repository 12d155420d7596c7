/*
 * Runs the page that lists stages and their animals and shows the chosen animal with its lure. Two
 * members, the selected stage and animal, drive everything: the lists read them through callbacks,
 * and each change ends in Refresh, which redraws the rows and calls SetAnimalInfo.
 * PlayPopupAnimalBook sets the selection before opening, OnIn fills the lists and subscribes to
 * events, and OnOut clears the selection. The tutorial runs beside this as a small state machine
 * in m_TutorialStep.
 */
#include "pages/animalbook/PanelAnimalBook.h"

#include "backdrop/LobbyManager.h"
#include "core/GameObjectUtility.h"
#include "data/tables/AnimalTables.h"
#include "data/tables/WorldTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "net/game/GS2CProtocolData.h"
#include "pages/animalbook/PanelAnimalBookAnimalInfoSlot.h"
#include "pages/animalbook/UISlotStageInfo.h"
#include "pages/cards/UpgradeStep.h"
#include "pages/frame/PanelPopupMainTopInfo.h"
#include "pages/frame/PanelPopupTutorial.h"
#include "pages/lures/PanelPopupLureUpgrade.h"
#include "pages/profile/PanelPopupProfile.h"
#include "player/account/AccountManager.h"
#include "player/server/ServerRequests.h"
#include "ui/controls/UIUtility.h"
#include "ui/lists/RowFiller.h"
#include "ui/panels/PrefabManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelAnimalBook).madeFrom("UI/PanelPopupAnimalBook");

using namespace GameObjectUtility;
using LocalizeUtility::Localize;
using Mark = CommonDefine::TutorialStep;

// Picks the stage in three steps: the given one, else the animal's own, else the player's current
// one. With stageID 0 and an animal of stage 3, the page opens on stage 3. If the animal does not
// belong to the chosen stage, ActiveAnimalSlot replaces it later.
void PanelAnimalBook::PlayPopupAnimalBook(int32_t stageID, int32_t animalID) {
    auto* page = PrefabManager::panel<PanelAnimalBook>();
    if (!page) return;
    const int32_t home = DataManager::Instance().GatAnimalStage(animalID);
    // The selection must be in place before Open, because OnIn reads it to fill the lists.
    page->m_SelectAnimalID = animalID;
    page->m_SelectStage = stageID > 0 ? stageID : home > 0 ? home : AccountManager::Instance().CurrStageID();
    page->Open();
}

void PanelAnimalBook::awake() {
    // Static, so that the row callbacks can use it without capturing it.
    static const auto data = []() -> const DataManager& { return DataManager::Instance(); };
    FillRows<PanelAnimalBookStageSlot, CRefStage>(
        m_wrapStageList, [](int index) { return data().GetStageRefIndex(index); },
        [this](const CRefStage& row) { return row.StageID == m_SelectStage; },
        [this](const CRefStage& row) { SelectStage(row.StageID); });
    // The callback reads m_SelectStage at each call, not once here, so after a change of stage the
    // same binding delivers the new stage's animals.
    FillRows<PanelAnimalBookAnimalInfoSlot, CRefAnimal>(
        m_wrapAnimalList, [this](int index) { return data().GetAnimalRefStageIndex(m_SelectStage, index); },
        [this](const CRefAnimal& row) { return row.AnimalID == m_SelectAnimalID; },
        [this](const CRefAnimal& row) {
            // Selecting comes first, as it refreshes the visibility of the equip button that the
            // coach mark then points at. The coach mark moves only here, on the player's choice,
            // not when ActiveAnimalSlot selects an animal by itself.
            SelectAnimal(row.AnimalID);
            pointAtEquip();
        });
    SafeSetClickEvent(m_btnLevelUpgrade, [this] { OnClickUpgrade(); });
    SafeSetClickEvent(m_btnEquip, [this] { OnClickEquip(); });
    SafeSetDragEvent(m_RenderTexture, [](Vec2 movement) { AnimalManager::Instance()->DragAnimal(movement); });
}

// --- opening and closing ---

void PanelAnimalBook::OnIn(bool) {
    LobbyManager::Instance()->SetGameState(CommonDefine::GameStateTypes::AnimalBook, false);
    if (m_NoUpgradeToolTip) m_NoUpgradeToolTip->Clear();
    const DataManager& data = DataManager::Instance();
    // Finds the row of the selected stage: with the IDs 1, 2, 3 and stage 3 selected, it stops at
    // 2. It also stops at the first missing row or at MaxStageCount, in which case the stage was
    // not found.
    int stage = 0;
    while (stage < CommonDefine::MaxStageCount && data.GetStageRefIndex(stage) &&
           data.GetStageRefIndex(stage)->StageID != m_SelectStage)
        ++stage;
    if (m_wrapStageList) m_wrapStageList->ResetContents(CommonDefine::MaxStageCount, stage);
    // Also sets m_isUpgradePayable by way of SetAnimalInfo; pointAtStep reads it once the opening
    // animation is over.
    ActiveAnimalSlot();
    subscribe();
    SetTutorial();
}

void PanelAnimalBook::OnOut() {
    LobbyManager::Instance()->ResetGameState(CommonDefine::GameStateTypes::AnimalBook);
    // Hides the overlay only if this page has a tutorial step under way. The exchange also resets
    // the step for the next opening.
    if (std::exchange(m_TutorialStep, Mark::None) != Mark::None) PanelPopupTutorial::HideTutorial();
    // Needs the stage that was open, so it must run before the next line resets the selection.
    AccountManager::Instance().UpdateAnimalLureNewItemStage(m_SelectStage);
    m_SelectAnimalID = m_SelectStage = 0;
    AnimalManager::Instance()->ClearLobby();
}

// Called at each opening. A handler that outlived the page's closing would be added again next
// time and run twice, hence whileOpen() as the first argument of each subscription.
void PanelAnimalBook::subscribe() {
    CNetworkManager::Instance().LevelUpLureAckEvent.add(whileOpen(), [this](const auto& ack) {
        if (ack->ErrorCode == EErrorCode::SUCCESS) Refresh();
    });
    AccountManager& account = AccountManager::Instance();
    account.RefreshAnimalLureInfo.add(whileOpen(), [this] { Refresh(); });   // a gift may bring cards
    account.RefreshLevelInfo.add(whileOpen(), [this](bool) { Refresh(); });  // a new level may unlock a stage
    PanelPopupProfile::OnStandFree.add(whileOpen(), [this] { SetAnimalInfo(); });
    PanelPopupLureUpgrade::OnTutorialLeft.add(whileOpen(), [this] { SetTutorial(); });
    // Second half of equipping: OnClickEquip merely sends the request for a lure that is not
    // attached, and the page is left here once the lobby reports it.
    LobbyManager::Instance()->OnLureAttached.add(
        whileOpen(), [] { PanelPopupMainTopInfo::MoveMainPanel(CommonDefine::MainStateTypes::Main); });
    LocalizeUtility::ObserveLocalizeEvent(whileOpen(), "texts", [this] { Refresh(); });
}

// --- choosing ---

void PanelAnimalBook::SelectStage(int32_t stageID) {
    if (stageID == m_SelectStage) return;
    // Concerns the stage being left, so it must come before m_SelectStage changes.
    AccountManager::Instance().UpdateAnimalLureNewItemStage(m_SelectStage);
    m_SelectStage = stageID;
    // Drops the old stage's animal, so that ActiveAnimalSlot picks one through firstChoice.
    m_SelectAnimalID = 0;
    if (m_wrapStageList) m_wrapStageList->UpdateItemForRefresh();
    ActiveAnimalSlot();
}

// The equipped lure's animal if it lives here, else the stage's first one.
int32_t PanelAnimalBook::firstChoice() const {
    const DataManager& data = DataManager::Instance();
    const auto equipped = AccountManager::Instance().GetEquippedAnimalLure();
    if (equipped && data.GatAnimalStage(equipped->ItemID) == m_SelectStage) return equipped->ItemID;
    const CRefAnimal* first = data.GetAnimalRefStageIndex(m_SelectStage, 0);
    // 0 stands for a stage without animals; if the tables have no animal 0, SetAnimalInfo then
    // returns early.
    return first ? first->AnimalID : 0;
}

// Keeps a selected animal that lives in the selected stage, such as one passed to
// PlayPopupAnimalBook, and otherwise takes firstChoice. This has to happen before the list is
// reset, which needs the index of the final choice.
void PanelAnimalBook::ActiveAnimalSlot() {
    const DataManager& data = DataManager::Instance();
    if (data.GatAnimalStage(m_SelectAnimalID) != m_SelectStage) m_SelectAnimalID = firstChoice();
    if (m_wrapAnimalList)
        m_wrapAnimalList->ResetContents(data.GetStageAnimalCount(m_SelectStage),
                                        data.GetStageAnimalIndex(m_SelectStage, m_SelectAnimalID));
    SelectAnimal(m_SelectAnimalID);
}

void PanelAnimalBook::SelectAnimal(int32_t animalID) {
    m_SelectAnimalID = animalID;
    const auto lure = AccountManager::Instance().GetAnimalLureEquipItem(animalID);
    // Done before Refresh, so that the rows are redrawn after the update.
    if (lure && lure->IsNew) AccountManager::Instance().UpdateAnimalLureNewItem(animalID);
    Refresh();
}

// Redraws the existing rows without resetting the lists; a changed stage needs ActiveAnimalSlot
// instead, which sets the new row count.
void PanelAnimalBook::Refresh() {
    for (const auto& list : {m_wrapStageList, m_wrapAnimalList})
        if (list) list->UpdateItemForRefresh();
    SetAnimalInfo();
}

// --- the chosen animal ---

void PanelAnimalBook::SetAnimalInfo() {
    const CRefAnimal* animal = DataManager::Instance().GetAnimalRef(m_SelectAnimalID);
    // Without a table row, the details shown before stay as they are.
    if (!animal) return;
    const auto lure = AccountManager::Instance().GetAnimalLureEquipItem(m_SelectAnimalID);
    // Having a lure record is not enough: it may exist while still incomplete, and then counts as
    // not owned.
    const bool isOwned = lure && lure->IsCompletion();
    CommonDefine::SetAnimalRarity(m_labelGrade.get(), static_cast<EAnimalRarity>(animal->Rarity), true);
    SafeText(m_labelName, Localize(animal->Name));
    SafeText(m_labelDesc, Localize(animal->Desc));

    const LureStep step = StepOf(*animal);
    // Needs both a lure record and a next level; the short circuit also yields false for a null
    // lure.
    const bool hasNext = lure && step.Next;
    // A number above 0 does not hide the upgrade button. It makes OnClickUpgrade show the missing
    // cards instead of opening the upgrade.
    m_LevelUpgradeRequire = step.Missing();
    m_isUpgradePayable = hasNext && IsPayable(step);
    SafeSetActive(m_btnEquip, isOwned);
    SafeSetActive(m_btnLevelUpgrade, hasNext);
    SafeSetActive(m_objNoLevelUpgrade, hasNext && m_LevelUpgradeRequire > 0);
    // The test of hasNext also protects the access to step.Next, which is null at the last level.
    const int32_t experience = hasNext ? step.Next->UserEXPGain : 0;
    SafeSetActive(m_labelLevelUpExp, experience > 0);
    SafeText(m_labelLevelUpExp, "+" + UIUtility::GetNumberChange(experience));
    // Comes after the buttons were shown or hidden, so that the grid is laid out with their new
    // state.
    if (m_gridKeys) m_gridKeys->Reposition();

    SafeSetActive(m_objNotHaveAnimalBack, !isOwned);
    SafeText(m_labelNotHaveAnimal, Localize(lure && step.IsReady() ? "Gear_LureReady" : "Gear_NoLure"));
    SafeSetActive(m_LureInfo, isOwned);
    SafeSetActive(m_PointInfo, isOwned);
    if (m_LureInfo && step.Current) m_LureInfo->SetLureInfo(*step.Current);
    if (m_PointInfo) m_PointInfo->SetAnimalDetailPoint(lure.get());
    AnimalManager::Instance()->CreateLobbyAnimal(animal, LobbyAnimalType::AnimalBook, !isOwned);
}

void PanelAnimalBook::OnClickUpgrade() {
    if (m_LevelUpgradeRequire > 0) return ShowMissingCards(m_NoUpgradeToolTip, m_LevelUpgradeRequire);
    // m_TutorialStep stays set here; SetTutorial determines it anew when OnTutorialLeft fires.
    if (m_TutorialStep != Mark::None) PanelPopupTutorial::HideTutorial();
    PanelPopupLureUpgrade::PlayPopupAnimalLureLevelUp(m_SelectAnimalID, {.IsTopButtonClickAble = false});
}

void PanelAnimalBook::OnClickEquip() {
    const auto lure = AccountManager::Instance().GetAnimalLureEquipItem(m_SelectAnimalID);
    if (!lure) return;
    // Does not leave the page yet: that waits for OnLureAttached. A lure that is already attached
    // needs no request and goes straight to the lobby below.
    if (!lure->IsAttach) return ServerRequests::SendAttachAnimalReq(m_SelectAnimalID);
    if (m_TutorialStep == Mark::LureChangeEquip) EndTutorialStep();
    PanelPopupMainTopInfo::MoveMainPanel(CommonDefine::MainStateTypes::Main);
}

// --- tutorial ---

void PanelAnimalBook::SetTutorial() {
    const AccountManager& account = AccountManager::Instance();
    // The order decides: while the lure change is due, it comes before the level-up, even if both
    // are valid.
    m_TutorialStep = account.ValidCheckTutorial(ETutorialStep::LureChange, false)   ? Mark::LureChangeSelect
                     : account.ValidCheckTutorial(ETutorialStep::LureLevelUp, true) ? Mark::LureLevelUpBook
                                                                                    : Mark::None;
    if (m_TutorialStep != Mark::None) m_TutorialCoroutine.play(this, pointAtStep());
}

Routine PanelAnimalBook::pointAtStep() {
    PanelPopupTutorial::PlayTutorial();
    // Waits at least one frame, even if no animation is playing, and then until the page stands
    // still, so that the target is looked up in its final place.
    do co_await nextFrame();
    while (IsInOrOutAnimationPlaying());
    // Stays null if the example animal has no slot in the list or the upgrade cannot be paid; the
    // step is then ended instead of pointing at nothing.
    SceneObject* target = nullptr;
    if (m_TutorialStep == Mark::LureChangeSelect)
        target = slotOf(DataManager::Instance().GetTutorialConfig<int32_t>("1stChampionship_Example2AnimalID"));
    else if (m_isUpgradePayable)
        target = Target(m_btnLevelUpgrade).object();
    if (target)
        pointAt(target);
    else
        EndTutorialStep();
}

// Also called if the player cannot take the step: otherwise the tutorial would lead them here again and again.
void PanelAnimalBook::EndTutorialStep() {
    // Clears the running step and remembers which tutorial it belonged to. Both LureChangeSelect
    // and LureChangeEquip are saved as LureChange, only LureLevelUpBook as LureLevelUp.
    const bool isLevelUp = std::exchange(m_TutorialStep, Mark::None) == Mark::LureLevelUpBook;
    AccountManager::Instance().SetTutorialStep(isLevelUp ? ETutorialStep::LureLevelUp : ETutorialStep::LureChange,
                                               true);
    PanelPopupTutorial::HideTutorial();
}

// The player has selected the animal: now points at the button that equips its lure.
void PanelAnimalBook::pointAtEquip() {
    if (m_TutorialStep != Mark::LureChangeSelect) return;
    // Must change before pointAt, which passes m_TutorialStep on as the step to show.
    m_TutorialStep = Mark::LureChangeEquip;
    pointAt(Target(m_btnEquip).object());
}

void PanelAnimalBook::pointAt(SceneObject* target) {
    // Acts only while the overlay is shown, so it relies on the PlayTutorial call at the start of
    // pointAtStep.
    PanelPopupTutorial::SetTutorialTarget(target, m_TutorialStep);
}

SceneObject* PanelAnimalBook::slotOf(int32_t animalID) const {
    if (!m_wrapAnimalList) return nullptr;
    // Searches the slot objects under the list, not the data, so an animal without a slot object
    // gives null; pointAtStep handles that case.
    for (auto* slot : m_wrapAnimalList->object().getComponentsInChildren<PanelAnimalBookAnimalInfoSlot>())
        if (slot->AnimalID() == animalID) return &slot->object();
    return nullptr;
}

}  // namespace archery
