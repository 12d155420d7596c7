// Measures how long a player waits for another hunting ground, and whether former grounds leave anything in memory. The
// game runs at 720 x 1440 pixels and its normal speed, with the shipped bundles.
//
// The time runs from the request for a ground that is not loaded to its first picture with all animals. "pictures" is
// the number of frames drawn meanwhile, "stall" the milliseconds of the slowest of them, "usual" those of a frame once
// the animals are there (both are medians of several changes), and "ratio" is stall divided by usual. "MB" is the
// memory in use. The last benchmark changes to and fro between two grounds: all its counts have to be the same after
// each return, and "growthMB" is the memory that the eight changes after the second one added.
//
//     build/bench/StageBench   (PICTURES=FOLDER leaves a picture of each ground there)

#include <benchmark/benchmark.h>
#include <epoxy/gl.h>
#include <malloc.h>

#include <fstream>
#include <thread>

#include "app/GameApp.h"
#include "assets/AssetManager.h"
#include "assets/ResourceManager.h"
#include "core/EffectManager.h"
#include "engine/model/ModelView.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/physics/PhysicsWorld.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/round/RoundManager.h"
#include "workbench/PanelGround.h"

using namespace archery;

namespace {

using Clock = std::chrono::steady_clock;

double millisecondsSince(Clock::time_point start) {
    return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
}

double megabytes() {
    malloc_trim(0);
    double pages = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> pages >> resident;
    return resident * 4096 / (1 << 20);
}

class Game {
public:
    static Game& instance() {
        static Game game;
        return game;
    }

    std::vector<double> frameTimes;  // in milliseconds, since the last ground was requested

    // Changes to this ground and returns once its animals are visible.
    void show(const std::string& map) {
        frameTimes.clear();
        world().findComponent<PanelGround>()->ShowGround(map);
        waitForAnimals();
    }

    void play(int frames) {
        while (frames-- > 0) frame();
    }

    void savePicture(const fs::path& file) {
        m_app.savePicture(file);
        frame();
    }

    // Unloads all bundles but those of this ground.
    static void unloadOtherBundles(const std::string& map) {
        AnimalManager::Instance()->ClearAll();
        ResourceManager::ClearOutgameAssets({map});
    }

    using Counts = std::map<std::string, double>;
    static Counts count() {
        Counts counts;
        for (SceneObject* root : world().allRoots())  // without effects, which are pooled
            if (!root->getComponent<EffectManager>()) root->eachInTree([&](SceneObject&) { ++counts["objects"]; });
        counts["models"] = static_cast<double>(ModelView::shown().size());
        counts["solids"] = static_cast<double>(Physics::Instance().world().solids.size());
        counts["agents"] = static_cast<double>(world().findComponents<NavMeshAgent>().size());
        for (const auto& [name, record] : AssetManager::Instance()->GetActivatedAssetData())
            counts["bundles"] += AssetStore::resolve("ab:" + name + "^").store != nullptr;
        for (const ModelView* view : ModelView::shown())  // creates the buffers of animals that were never in view
            if (!view->isStatic) view->model->buffer.bind(*view->model);
        for (GLuint name = 1; name < 10'000; ++name) {
            counts["buffers"] += glIsBuffer(name);
            counts["textures"] += glIsTexture(name);
        }
        return counts;
    }

private:
    Game() {
        mallopt(M_MMAP_THRESHOLD, 512 << 10);  // as the game does
        mallopt(M_TRIM_THRESHOLD, 8 << 20);
        m_app.unseenFrames = 1;
        waitForAnimals();
    }

    static GameApp::Options options() {
        GameApp::Options options{.content = SOURCE_DIR "/content",
                                 .display = GameApp::Display::Offscreen,
                                 .size = {720, 1440},
                                 .firstScene = "Ground"};
        loadSettings(options.settings, BINARY_DIR "/workbench/settings.json");
        return options;
    }

    void frame() {
        const auto now = Clock::now();
        m_app.frame(std::chrono::duration<double>(now - std::exchange(m_last, now)).count());
        frameTimes.push_back(millisecondsSince(now));
        std::this_thread::sleep_until(now + std::chrono::microseconds(1'000'000 / 60));
    }

    void waitForAnimals() {
        const auto start = Clock::now();
        do {
            frame();
            if (millisecondsSince(start) > 60'000) throw std::runtime_error("no animals came");
        } while (!RoundManager::Instance()->IsLoadSpawnData());
        frame();
    }

    GameApp m_app{options()};
    Clock::time_point m_last = Clock::now();
};

double median(std::vector<double> values) {
    const auto middle = values.begin() + static_cast<ptrdiff_t>(values.size() / 2);
    std::ranges::nth_element(values, middle);
    return *middle;
}

void change(benchmark::State& state, const std::string& map) {
    Game& game = Game::instance();
    const std::string former = map == "MapForest" ? "MapLake" : "MapForest";
    size_t pictures = 0;
    std::vector<double> usual, stall;
    for (auto _ : state) {
        game.show(former);
        Game::unloadOtherBundles(former);
        const auto start = Clock::now();
        game.show(map);
        state.SetIterationTime(millisecondsSince(start) / 1000);
        pictures += game.frameTimes.size();
        stall.push_back(std::ranges::max(game.frameTimes));
        game.frameTimes.clear();
        game.play(20);
        usual.push_back(median(game.frameTimes));
    }
    if (const char* folder = std::getenv("PICTURES")) game.savePicture(fs::path(folder) / (map + ".png"));
    state.counters["pictures"] = static_cast<double>(pictures) / static_cast<double>(state.iterations());
    state.counters["usual"] = median(usual);
    state.counters["stall"] = median(stall);
    state.counters["ratio"] = median(stall) / median(usual);
    state.counters["MB"] = megabytes();
}

void changeToAndFro(benchmark::State& state) {
    Game& game = Game::instance();
    Game::Counts second;
    double before = 0;
    for (auto _ : state) {
        for (int i = 1; i <= 10; ++i) {
            game.show(i % 2 ? "MapMeadow" : "MapForest");
            if (i % 2) continue;
            game.play(i == 2 ? 180 : 10);  // 180: until everything was drawn once and has its buffer
            const Game::Counts now = Game::count();
            if (i == 2) {
                second = now;
                before = megabytes();
            }
            for (const auto& [name, count] : now)
                if (count != second[name])
                    state.SkipWithError(log::join("there were ", second[name], ' ', name, ", now ", count).c_str());
        }
    }
    for (const auto& [name, count] : second) state.counters[name] = count;
    state.counters["MB"] = megabytes();
    state.counters["growthMB"] = megabytes() - before;
}

#define GROUND(name) \
    BENCHMARK_CAPTURE(change, name, #name)->Iterations(5)->UseManualTime()->Unit(benchmark::kMillisecond)
GROUND(MapForest);
GROUND(MapLake);
GROUND(MapMeadow);
GROUND(MapMountain);
GROUND(MapCanyon);
GROUND(MapSnowfield);
BENCHMARK(changeToAndFro)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
