/*
 * Carries the game from the splash scene into play. SplashPanel loads the main scene,
 * PhaseInitialize sets up sound, constants and settings and then logs out, and PhaseMain or
 * PhaseTutorialTerms shows the first pages. EnterGame() is a routine because it may have to wait
 * for a stage to load before it chooses between hunt and lobby. The panels come from
 * PrefabManager, so the pages that Prepare() requests early are the ones that PhaseMain::OnEnter()
 * asks for later.
 */
#include "title/Phases.h"

#include "backdrop/LobbyManager.h"
#include "core/AudioManager.h"
#include "core/CommonDefine.h"
#include "core/SettingManager.h"
#include "engine/base/Log.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"
#include "engine/scene/SceneRenderer.h"
#include "hunt/EventManager.h"
#include "hunt/round/RoundManager.h"
#include "ingame/duel/MissedDuel.h"
#include "lobby/PanelMainBottomMenu.h"
#include "lobby/PanelMainLobby.h"
#include "lobby/PanelMainTopInfo.h"
#include "pages/legal/PanelTerms.h"
#include "pages/questbook/PanelPopupQuestNoti.h"
#include "phases/PhaseManager.h"
#include "platform/Device.h"
#include "player/account/AccountManager.h"
#include "player/chests/ChestManager.h"
#include "player/quests/QuestManager.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

REGISTER_COMPONENT(SplashPanel);
REGISTER_COMPONENT(PhaseInitialize);
REGISTER_COMPONENT(PhaseMain);
REGISTER_COMPONENT(PhaseTutorialTerms);

static Routine loadMainScene() {
    co_await nextFrame();
    world().loadScene("Main");
}

void SplashPanel::start() {
    startRoutine(loadMainScene());
}

// Opens the title by logging out: after a restart of the game, the previous player must not count as logged in.
static Routine enterTitle() {
    co_await nextFrame();
    AccountManager::Instance().Logout();
}

// The limit itself counts as enough: 3072 MB selects the small shadow map, 4096 MB does not.
void PhaseInitialize::SetQuality(int systemMemory) {
    constexpr int EnoughMemory = 4096;
    SceneRenderer::s_useSmallShadowMap = systemMemory < EnoughMemory;
}

void PhaseInitialize::OnInit() {
    SetQuality(Device::SystemMemory());
}

void PhaseInitialize::OnEnter() {
    AudioManager::Instance()->Initialize();
    CommonDefine::Initialize();
    SettingManager::Instance()->Initialize();
    startRoutine(enterTitle());
}

static UIPopupPanelManager::SubPanels homeBars() {
    return {PrefabManager::panel<PanelMainBottomMenu>(), PrefabManager::panel<PanelMainTopInfo>(),
            PrefabManager::panel<PanelPopupQuestNoti>()};
}

// The returned panels are dropped on purpose, since only the requests matter here.
void PhaseMain::Prepare() {
    PrefabManager::panel<PanelMainLobby>();
    homeBars();
    PhaseManager::Instance()->PrepareMusic(CommonDefine::Phase::Main);
}

// The direct call covers a duel that ended before the lobby opened, the subscription one that ends
// while the player is there.
void PhaseMain::OnEnter() {
    showMissedDuel();
    EventManager::SetEvent_GameEnd(&showMissedDuel, true);  // the duel's end may arrive later
    AccountManager::Instance().GameClear();
    UIPopupPanelManager::Play(PrefabManager::panel<PanelMainLobby>(), homeBars());
}

// Must name the same function as OnEnter(), which is why a plain function is registered there and
// not a lambda.
void PhaseMain::OnLeave() {
    EventManager::SetEvent_GameEnd(&showMissedDuel, false);
}

bool HasPlayerArrived() {
    return AccountManager::Instance().IsLoggedIn() && ChestManager::Instance()->IsChestInfo() &&
           QuestManager::Instance()->IsQuestInfo();
}

// A new player sees the lobby only after the first hunt.
Routine EnterGame() {
    if (AccountManager::Instance().ValidCheckTutorial(ETutorialStep::SoloMode, false)) {
        LobbyManager::Instance()->LoadingStageWait(CommonDefine::LoadStageWating::None);
        RoundManager* round = RoundManager::Instance();
        while (!round->IsLoadComplete()) co_await nextFrame();
        // The stage is started only after loading is complete. If the start is refused, the
        // routine logs it and falls through to the lobby, so the player is not left waiting.
        if (round->StartInGameReady(EGameMode::Solo, round->CurrStageID())) co_return;
        log::error("cannot start the first hunt on stage ", round->CurrStageID());
    }
    PhaseManager::Instance()->MovePhaseMain();
}

void PhaseTutorialTerms::OnEnter() {
    AccountManager::Instance().GameClear();
    PanelTerms* terms = PrefabManager::panel<PanelTerms>();
    // Unless the login's start action is still pending, the button records the tutorial step and enters the game.
    if (terms && !terms->HasStartEvent()) {
        // A pending start action is the one that sends the login, set in
        // QORNetworkManager::OnJoinServerComplete(), so it must stay in place. The step is
        // recorded before EnterGame() because that routine consults the tutorial's progress.
        terms->SetStartEvent([this] {
            AccountManager::Instance().SetTutorialStep(ETutorialStep::Terms, true);
            startRoutine(EnterGame());
        });
    }
    UIPopupPanelManager::Play(terms);
}

}  // namespace archery
