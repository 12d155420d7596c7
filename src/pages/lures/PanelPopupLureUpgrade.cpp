/*
 * Offers the next level of one lure and follows the upgrade through to its result.
 * SetAnimalLureInfo() works out the current step and showStep() draws it, both before opening and
 * when the lure changes. The upgrade button sends a request, and the server's answer then closes
 * the page and opens the result page. m_AnimalID ties the answer to the page, and m_isTutorial
 * tells whether the tutorial step is still open.
 */
#include "pages/lures/PanelPopupLureUpgrade.h"

#include "core/GameObjectUtility.h"
#include "data/tables/AnimalTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "net/game/GS2CProtocolData.h"
#include "pages/frame/PanelPopupTutorial.h"
#include "pages/lures/PanelPopupLureUpgradedirect.h"
#include "player/account/AccountManager.h"
#include "player/server/ServerRequests.h"
#include "ui/controls/UIUtility.h"
#include "ui/panels/PrefabManager.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupLureUpgrade);

using namespace GameObjectUtility;

void PanelPopupLureUpgrade::PlayPopupAnimalLureLevelUp(int32_t animalID, const Bar& bar) {
    auto* page = PrefabManager::panel<PanelPopupLureUpgrade>();
    // The data comes first, so an unknown animal or a lure without a current level doesn't open an
    // empty page.
    if (page && page->SetAnimalLureInfo(animalID)) page->Open(bar);
}

// --- opening and closing ---

void PanelPopupLureUpgrade::OnIn(bool) {
    CNetworkManager::Instance().LevelUpLureAckEvent.add(whileOpen(), [this](const auto& ack) {
        if (ack->ErrorCode != EErrorCode::SUCCESS) return endTutorial();  // or the player would be stuck
        if (ack->AnimalID == m_AnimalID) SetNextUpgradeInfo();
    });
    // When the lure changes, the page is updated, so that the price matches the level shown.
    AccountManager::Instance().RefreshAnimalLureInfo.add(whileOpen(), [this] { SetAnimalLureInfo(m_AnimalID); });
    m_isTutorial = AccountManager::Instance().ValidCheckTutorial(ETutorialStep::LureLevelUp, true);
    if (m_isTutorial) m_TutorialCoroutine.play(this, pointAtUpgrade());
}

Routine PanelPopupLureUpgrade::pointAtUpgrade() {
    PanelPopupTutorial::PlayTutorial();
    while (IsInOrOutAnimationPlaying()) co_await nextFrame();
    // The target is set only after the opening animation, when the button has stopped moving.
    PanelPopupTutorial::SetTutorialTarget(Target(m_btnUpgradeOn).object(),
                                          CommonDefine::TutorialStep::LureLevelUpPopup);
}

// Clears the animal, so that an answer that arrives later does not open the result page.
void PanelPopupLureUpgrade::OnOut() {
    m_AnimalID = 0;
    // endTutorial() clears the flag, so it is still set here only if the player left before an
    // answer to the upgrade.
    if (!std::exchange(m_isTutorial, false)) return;
    PanelPopupTutorial::HideTutorial();
    OnTutorialLeft();
}

// --- the next level ---

bool PanelPopupLureUpgrade::SetAnimalLureInfo(int32_t animalID) {
    // own may be null: the step comes from the animal's data, and own only tells whether the lure
    // is attached.
    const auto own = AccountManager::Instance().GetAnimalLureEquipItem(animalID);
    const CRefAnimal* animal = DataManager::Instance().GetAnimalRef(animalID);
    if (!animal) return false;
    const LureStep step = StepOf(*animal);
    if (!step.Current) return false;
    m_AnimalID = animalID;
    if (m_AnimalLureInfo) m_AnimalLureInfo->SetAnimalInfo(animal, step.Level, step.Cards, own && own->IsAttach);
    showStep(step);
    return true;
}

void PanelPopupLureUpgrade::showStep(const LureStep& step) {
    for (const auto& line : m_listUpgradeInfo)
        if (line) line->SetUpgradeInfo(*step.Current, step.Next);
    SafeSetActive(m_objExp, step.Next != nullptr);
    // Without a next level the row is hidden, and its text is merely "+0".
    SafeText(m_labelExp, "+" + UIUtility::GetNumberChange(step.Next ? step.Next->UserEXPGain : 0));
    UpgradeOffer{m_btnUpgradeOn, m_btnUpgradeOff, m_objFullUpgrade}.Show(
        step, [this] { ServerRequests::SendLevelUpLureReq(m_AnimalID); }, {whileOpen(), [this] { OnBackButton(); }});
}

void PanelPopupLureUpgrade::endTutorial() {
    if (!std::exchange(m_isTutorial, false)) return;
    AccountManager::Instance().SetTutorialStep(ETutorialStep::LureLevelUp, true);
    PanelPopupTutorial::HideTutorial();
}

void PanelPopupLureUpgrade::SetNextUpgradeInfo() {
    // The tutorial must end before the page closes, or OnOut() would report it as abandoned.
    endTutorial();
    // Copied because OnOut() sets m_AnimalID to 0, and the result page still needs it.
    const int32_t animal = m_AnimalID;
    const UIPopupLevel level = PopupLevel;
    OnBackButton();
    PanelPopupLureUpgradedirect::PlayPopupAnimalLureLevelUpDirect(animal, level);
}

}  // namespace archery
