/*
 * Runs the logic on entering several phases of the game. The splash panel loads the main scene,
 * and PhaseInitialize sets up sound, common definitions and settings before it asks for the title
 * phase. The main and terms phases first call GameClear() on the account and then open their
 * panel.
 */
#include "core/Phases.h"

#include "core/AudioManager.h"
#include "core/CommonDefine.h"
#include "core/PhaseManager.h"
#include "core/SettingManager.h"
#include "data/account/AccountManager.h"
#include "engine/object/World.h"
#include "lobby/PanelMainLobby.h"
#include "ui/PanelTerms.h"
#include "ui/PrefabManager.h"
#include "ui/UIPopupPanelManager.h"

namespace archery {

static Routine loadMainScene() {
    // Waits a frame, so the scene is not replaced while start() is still running.
    co_await nextFrame();
    world().loadScene("Main");
}

void SplashPanel::start() {
    startRoutine(loadMainScene());
}

static Routine enterTitle() {
    // The next phase is entered a frame later, when OnEnter() of the current one has returned.
    co_await nextFrame();
    PhaseManager::Instance()->ChangePhase(CommonDefine::Phase::Title, true, true, true);
}

void PhaseInitialize::OnEnter() {
    AudioManager::Instance()->Initialize();
    CommonDefine::Initialize();
    // Passes the stored sound options to the AudioManager, so it follows that manager's own
    // Initialize().
    SettingManager::Instance()->Initialize();
    startRoutine(enterTitle());
}

void PhaseMain::OnEnter() {
    AccountManager::Instance().GameClear();
    UIPopupPanelManager::Play(PrefabManager::Instance()->panelMainLobby());
}

void PhaseTutorialTerms::OnEnter() {
    AccountManager::Instance().GameClear();
    PanelTerms* terms = PrefabManager::Instance()->panelTerms();
    // Without a stored action the login has used it up already: record the step and go on.
    if (terms && !terms->HasStartEvent()) {
        terms->SetStartEvent([] {
            AccountManager::Instance().SetTutorialStep(ETutorialStep::Terms, true);
            PhaseManager::Instance()->MovePhaseMain();
        });
    }
    UIPopupPanelManager::Play(terms);
}

}  // namespace archery
