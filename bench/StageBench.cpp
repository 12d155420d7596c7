// How long a change of the hunting ground takes, from its files in the cache to its first picture of 720 x 1440
// pixels: milliseconds, and "pictures" that were drawn meanwhile. "MB" is what the program holds after all changes,
// "left" what the second visit to each ground added to it.
//
//     build/bench/StageBench   (from the project's root; PICTURES=FOLDER leaves the last picture there)

#include <benchmark/benchmark.h>
#include <malloc.h>
#include <stdlib.h>

#include <fstream>

#include "app/GameApp.h"
#include "assets/AssetManager.h"
#include "assets/ResourceManager.h"
#include "data/account/AccountManager.h"
#include "data/views/DataManager.h"
#include "hunt/RoundManager.h"

using namespace archery;

namespace {

double megabytes() {
    malloc_trim(0);
    long pages = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> pages >> resident;
    return static_cast<double>(resident) * 4096 / 1e6;
}

struct Game {
    const fs::path folder = fs::temp_directory_path() / ("stages" + std::to_string(getpid()));
    std::unique_ptr<GameApp> app;

    Game() {
        setenv("HUNT_TABLE_PASSWORD", "a password", 1);
        const fs::path tables = folder / "tables";
        fs::create_directories(folder);
        if (system((BINARY_DIR "/packer --tables " SOURCE_DIR "/content " + tables.string() + " >&2").c_str()) != 0)
            exit(1);
        GameApp::Options options{.content = SOURCE_DIR "/content",
                                 .display = GameApp::Display::Offscreen,
                                 .size = {720, 1440},
                                 .firstScene = "Ground",
                                 .tables = tables};
        options.settings.data_dir = folder;
        options.settings.table_password = "a password";
        app = std::make_unique<GameApp>(options);
        DataManager::Instance().Load();
        app->frame(1 / 60.0);
        untilLoaded();
    }
    ~Game() {
        app.reset();
        fs::remove_all(folder);
    }

    void savePicture(const fs::path& pictures) {
        app->savePicture(pictures / "stage.png");
        app->frame(1 / 60.0);
    }

    int untilLoaded() {
        int pictures = 0;
        do {
            app->frame(1 / 60.0);
            ++pictures;
        } while (RoundManager::Instance()->Result() == RoundManager::LoadResult::Loading);
        return pictures;
    }
};

void StageChange(benchmark::State& state) {
    Game game;
    int stage = 1, pictures = 0, changes = 0;
    double before = 0;
    for (auto _ : state) {
        state.PauseTiming();
        if (changes++ == 6) before = megabytes();
        stage = stage % 6 + 1;
        AssetManager::Instance()->Clear();  // from the files each time
        ResourceManager::Clear();
        state.ResumeTiming();
        RoundManager::Instance()->LoadMainMap(stage);
        pictures += game.untilLoaded();
    }
    if (!RoundManager::Instance()->IsLoadComplete()) state.SkipWithError("the ground did not load");
    if (const char* pictures = std::getenv("PICTURES")) game.savePicture(pictures);
    state.counters["pictures"] = pictures / double(state.iterations());
    state.counters["MB"] = megabytes();
    state.counters["left"] = megabytes() - before;
}
BENCHMARK(StageChange)->Unit(benchmark::kMillisecond)->Iterations(12);

}  // namespace
