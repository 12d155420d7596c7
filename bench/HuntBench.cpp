// Measures what a frame of a hunt costs, without drawing: a hunting ground with eight walking animals, the archer with
// a bow, an arrow in flight, and the display with a mark over each animal. It should stay below 4 ms; "longest" is the
// slowest frame. Each arrow that lands is followed by the next, so that the frames that compute an arrow's path count,
// too. "arrowPath" measures only this computation, for an arrow that flies over the whole field.
//
//     build/bench/HuntBench   (from the project's root)

#include <benchmark/benchmark.h>

#include <thread>

#include "app/GameApp.h"
#include "data/tables/CReferenceManager.h"
#include "hunt/EventManager.h"
#include "hunt/TempInfoManager.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/camera/CameraManager.h"
#include "hunt/round/RoundManager.h"
#include "hunt/shots/PlayerManager.h"
#include "ingame/display/PanelInGameProfile.h"
#include "ingame/solo/PanelInGame.h"
#include "player/account/CharacterEquipment.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"

using namespace archery;

namespace {

using Steps = CommonDefine::ShotSteps;
constexpr double Frame = 1 / 60.0;

class Hunt {
public:
    static Hunt& instance() {
        static Hunt hunt;
        return hunt;
    }

    void frame() { m_app.frame(Frame); }

    bool isArrowFlying() const { return m_arrow && m_arrow->activeSelf(); }

    // Shoots so steeply upwards that the animals never notice.
    void shoot() {
        PlayerManager& player = *PlayerManager::Instance();
        player.ClearArrow();
        m_eye->setRotation(fromEuler({-60, 0, 0}));
        for (const Steps step : {Steps::None, Steps::Ready, Steps::Shot})
            EventManager::ExcuteEvent_ShotStep(step, true);
        if (!player.CurrentShot()) throw std::runtime_error("there is no shot");
        m_arrow = player.CurrentShot()->arrow;
        EventManager::ExcuteEvent_ShotStep(Steps::ArrowFly, true);
    }

private:
    Hunt() {
        for (int i = 0; !RoundManager::Instance()->IsLoadSpawnData(); ++i) {
            if (i == 20'000) throw std::runtime_error("no animals came");
            frame();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));  // files are loaded in the background
        }
        TempInfoManager::Instance()->IdleMovePercent = 100;  // idle animals always walk on
        const auto character = std::make_shared<CharacterEquipment>();
        character->Init(*CReferenceManager::Instance().GetRefCharacters().begin());
        const auto bow = std::make_shared<BowEquipment>();
        bow->Init(*CReferenceManager::Instance().GetRefBows().begin());
        using Equip = CommonDefine::EquipTypes;
        PlayerManager& player = *PlayerManager::Instance();
        player.RegisterPlayer({.PID = 1}, {{Equip::Character, {character}}, {Equip::Bow, {bow}}});
        player.AllPlayerLoad();
        player.InitPlayerPostion();
        RoundManager::Instance()->SetActiveRound(true, true);
        UIPopupPanelManager::Play(PrefabManager::panel<PanelInGame>(), {PrefabManager::panel<PanelInGameProfile>()});
        m_eye = SceneObject::create("eye");
        m_eye->setPosition(RoundManager::Instance()->GetStartPos() + Vec3(0, 1.8f, -1.8f));
        CameraManager::Instance()->m_Camera = m_eye->addComponent<Camera>();
        for (int i = 0; i < 300; ++i) frame();
    }

    static GameApp::Options options() {
        GameApp::Options options{
            .content = SOURCE_DIR "/content", .display = GameApp::Display::None, .firstScene = "Ground"};
        loadSettings(options.settings, BINARY_DIR "/workbench/settings.json");
        return options;
    }

    GameApp m_app{options()};
    SceneObject* m_eye = nullptr;
    Ref<ArrowObject> m_arrow;
};

void frames(benchmark::State& state) {
    using Clock = std::chrono::steady_clock;
    Hunt& hunt = Hunt::instance();
    double longest = 0, flying = 0, walking = 0;
    for (auto _ : state) {
        const auto start = Clock::now();
        if (!hunt.isArrowFlying()) hunt.shoot();
        hunt.frame();
        longest = std::max(longest, std::chrono::duration<double, std::milli>(Clock::now() - start).count());
        flying += hunt.isArrowFlying();
        for (const auto& animal : AnimalManager::Instance()->ListAnimals()) walking += animal && animal->IsMove();
    }
    state.counters["longest"] = longest;
    state.counters["flying"] = benchmark::Counter(flying, benchmark::Counter::kAvgIterations);
    state.counters["walking"] = benchmark::Counter(walking, benchmark::Counter::kAvgIterations);
}
BENCHMARK(frames)->Unit(benchmark::kMillisecond);

void arrowPath(benchmark::State& state) {
    Hunt::instance().shoot();
    const ArrowObject& arrow = *PlayerManager::Instance()->CurrentShot()->arrow;
    const Vec3 start = RoundManager::Instance()->GetStartPos() + Vec3(0, 6, 0);
    size_t points = 0;
    for (auto _ : state) {
        ArrowHit hit;
        points = ArrowPath::Calculate(arrow, start, {0, 0.02f, 1}, hit).points.size();
    }
    state.counters["points"] = static_cast<double>(points);
}
BENCHMARK(arrowPath)->Unit(benchmark::kMillisecond);

}  // namespace
