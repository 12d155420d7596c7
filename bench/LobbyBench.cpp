// Measures what a frame of the home page costs, without drawing: the page with all its tiles and bars, over the archer
// on their hunting ground. It should stay below 3 ms.
//
//     build/bench/LobbyBench   (from the project's root)

#include <benchmark/benchmark.h>

#include <thread>

#include "app/GameApp.h"
#include "assets/AssetManager.h"
#include "hunt/round/RoundManager.h"
#include "lobby/PanelMainLobby.h"
#include "net/game/GS2CProtocolData.h"
#include "phases/PhaseManager.h"
#include "player/account/AccountManager.h"
#include "ui/panels/PrefabManager.h"

using namespace archery;

namespace {

constexpr double Frame = 1 / 60.0;

class Lobby {
public:
    void frame() { m_app.frame(Frame); }

    // Runs the app to the title, fills the account directly and then moves on to the main phase,
    // so the account's data is there before the page is opened. Throws if the ground or the page
    // does not appear.
    Lobby() {
        while (PhaseManager::Instance()->CurrentPhase() != CommonDefine::Phase::Title) frame();
        AccountManager& account = AccountManager::Instance();
        account.SetLevelInfo({.Level = 10, .MaxUnlockStageID = 1});
        account.SetTutorialStep(ETutorialStep::Max, false);
        account.SetBowInfos({std::make_shared<CBowInfo>(CBowInfo{.BowID = 101, .Level = 1, .IsAttached = true})});
        account.SetAnimalLureInfos({std::make_shared<CAnimalInfo>(
            CAnimalInfo{.AnimalID = 1001, .LureLevel = 1, .StageID = 1, .IsAttached = true})});
        account.SetCharacterInfos({std::make_shared<CCharacterInfo>(CCharacterInfo{.CharID = 1, .IsAttached = true})});
        AssetManager::Instance()->UseShippedOnly();
        PhaseManager::Instance()->MovePhaseMain();
        for (int i = 0; !RoundManager::Instance()->IsLoadComplete(); ++i) {
            // Each turn sleeps at least 1 ms, so this gives up after 20 seconds at the earliest.
            if (i == 20'000) throw std::runtime_error("there is no ground");
            frame();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));  // files are loaded in the background
        }
        // Five seconds of game time let the page settle before anything is measured.
        for (int i = 0; i < 300; ++i) frame();
        if (!PrefabManager::panel<PanelMainLobby>()->IsMainActive()) throw std::runtime_error("there is no home page");
    }

private:
    // Static because it runs while m_app is being initialised, before the constructor's body.
    static GameApp::Options options() {
        GameApp::Options options{
            .content = SOURCE_DIR "/content", .display = GameApp::Display::None, .firstScene = "Main"};
        loadSettings(options.settings, BINARY_DIR "/workbench/settings.json");
        return options;
    }

    GameApp m_app{options()};
};

void frames(benchmark::State& state) {
    // The library may call this function several times to find the number of iterations. The
    // static object is built once, before the loop, so loading is not timed.
    static Lobby lobby;
    for (auto _ : state) lobby.frame();
}
BENCHMARK(frames)->Unit(benchmark::kMillisecond);

}  // namespace
