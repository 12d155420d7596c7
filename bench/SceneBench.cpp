// Measures drawing a hunting ground with eight animals and the archer at 720 x 1440 pixels, compared with a minimal
// renderer that draws the same picture (SceneStudy.h). "timesStudy" is the ratio within this run, "unlike" the share of
// colour values that differ visibly, "allocations" the number of memory allocations per picture.
//
//     build/bench/SceneBench   (from the project's root; PICTURES=FOLDER leaves both pictures there)

#include <benchmark/benchmark.h>

#include <chrono>
#include <filesystem>

#include "SceneStudy.h"
#include "engine/app/Window.h"
#include "engine/base/Letters.h"
#include "engine/object/World.h"
#include "engine/scene/SceneRenderer.h"

// Counts the calls of the operator new below. compare() reads only the difference across one
// drawing, so what was allocated earlier, such as the models, does not matter.
static size_t s_allocations = 0;
// Replacing the global operator covers the whole program, so the engine's allocations are counted
// too. Direct calls of malloc are not.
[[gnu::noinline]] void* operator new(size_t size) {
    ++s_allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept {
    std::free(memory);
}
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept {
    std::free(memory);
}

namespace {

// Members are built in the order written and destroyed in reverse: the window comes before all
// that draws, the world before the pivot, and the study, which makes OpenGL calls in its
// constructor, goes first at the end.
struct Ground {
    engine::Window window{{.title = "bench", .size = {720, 1440}, .isOffscreen = true}};
    engine::World world;
    engine::SceneRenderer renderer;
    engine::SceneObject* pivot = engine::SceneObject::create("pivot");
    engine::Camera* camera = nullptr;
    std::unique_ptr<engine::SceneStudy> study;

    static std::string bundle(const std::string& name) { return "bundles/" + engine::lowerCase(name) + "/" + name; }

    explicit Ground(const char* name) {
        // isStatic has to be set before the study is made, because the study copies it to decide
        // which shadow pass a mesh belongs to.
        add(bundle(name), "Ground", {}, 0).isStatic = true;
        engine::ModelView::shown().back()->object().addComponent<engine::SceneAir>();
        const char* animals[] = {"Deer", "Boar",  "Elk",  "Fox",  "Rabbit", "Wolf",
                                 "Bear", "Moose", "Duck", "Ibex", "Lynx",   "Raccoon"};
        // The fourth letter of the name picks where in the list to start: 'F' is 70, and 70 % 12 =
        // 10, so MapForest gets Lynx, Raccoon, then Deer to Wolf. They stand in a row from x =
        // -3.9 to 3.8, at depths 16, 19 and 22 in turn.
        for (int i = 0; i < 8; ++i) {
            add(bundle(animals[(size_t(name[3]) + i) % 12]), "Animal",
                {float(i) * 1.1f - 3.9f, -3.2f, 16 + float(i % 3) * 3}, float(i) * 70);
        }
        // The study recognises the archer by the name "Player". Archer and eye both hang on the
        // pivot, so one rotation turns them together.
        engine::ModelView& archer = add("resources/Character/Prefab/Hunter", "Player", {}, 0);
        archer.object().setParent(pivot);
        auto* eye = engine::SceneObject::create("eye", pivot);
        eye->setLocalPosition({0.4f, 1.8f, -1.8f});
        camera = eye->addComponent<engine::Camera>();
        // Comes last because the study copies the views and poses shown at this moment; a model
        // added later would be missing from its picture.
        study = std::make_unique<engine::SceneStudy>();
    }

    engine::ModelView& add(const std::string& file, const char* name, engine::Vec3 at, float turn) {
        auto* object = engine::SceneObject::create(name);
        // Inactive until the model is set, so that the view never becomes active without one.
        object->setActive(false);
        object->setPosition(at);
        object->setLocalEulerAngles({0, turn, 0});
        auto& view = *object->addComponent<engine::ModelView>();
        view.model = engine::Model::parse(engine::readFile("content/" + file + ".glb").value(), file);
        object->setActive(true);
        if (const engine::ModelClip* clip = view.model->findClip("Idle1")) {
            clip->pose(0.5f, view.pose());
            view.applyPose();
        }
        return view;
    }

    void draw(float yaw) {
        pivot->setLocalEulerAngles({0, yaw, 0});
        renderer.draw(window.screen());
        // Waits until the drawing is really finished; otherwise the measured time would cover
        // little more than issuing the commands.
        glFinish();
    }
    void drawStudy(float yaw) {
        pivot->setLocalEulerAngles({0, yaw, 0});
        study->draw(*camera, pivot->worldMatrix(), window.screen(), *renderer.smoothing);
        glFinish();
    }
};

double milliseconds(const std::function<void()>& work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

void compare(benchmark::State& state, const char* name, engine::EdgeSmoothing smoothing) {
    Ground ground(name);
    ground.renderer.smoothing = smoothing;
    ground.draw(0);
    const engine::Image ours = ground.window.capture();
    ground.drawStudy(0);
    const engine::Image theirs = ground.window.capture();
    if (const char* folder = std::getenv("PICTURES")) {
        engine::writePng(std::filesystem::path(folder) / (std::string(name) + ".png"), ours);
        engine::writePng(std::filesystem::path(folder) / (std::string(name) + "Study.png"), theirs);
    }
    // A colour value counts as unlike only from a difference of 13: 100 against 112 passes, 100
    // against 113 does not.
    double unlike = 0;
    for (size_t i = 0; i < ours.pixels.size(); ++i) unlike += std::abs(ours.pixels[i] - theirs.pixels[i]) > 12;
    state.counters["unlike"] = unlike / double(ours.pixels.size());

    // Both renderers have drawn once by now, so whatever the engine creates for its first picture
    // is not counted.
    const size_t allocations = s_allocations;
    ground.draw(0);
    state.counters["allocations"] = double(s_allocations - allocations);

    double best = 1e9, bestStudy = 1e9;
    float yaw = 0;
    for (auto _ : state) {
        // Runs through 0.5, 1 and so on to 6.5, then 0, and begins again. Both renderers draw each
        // angle in the same round.
        yaw = yaw > 6 ? 0 : yaw + 0.5f;
        best = std::min(best, milliseconds([&] { ground.draw(yaw); }));
        bestStudy = std::min(bestStudy, milliseconds([&] { ground.drawStudy(yaw); }));
    }
    state.counters["ms"] = best;
    state.counters["timesStudy"] = best / bestStudy;
}

// With a fixed number of iterations the library needs no trial runs to find one, so the costly
// Ground is not built again for them.
#define GROUND(name) BENCHMARK_CAPTURE(compare, name, #name, engine::EdgeSmoothing::Afterwards)->Iterations(40)
GROUND(MapForest);
GROUND(MapLake);
GROUND(MapMeadow);
GROUND(MapMountain);
GROUND(MapCanyon);
GROUND(MapSnowfield);
BENCHMARK_CAPTURE(compare, MapForestFourSamples, "MapForest", engine::EdgeSmoothing::Samples)->Iterations(40);

}  // namespace
