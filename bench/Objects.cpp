// Measures the object layer: updating 10,000 components, compared with a plain loop that does the same work
// ("timesBare" is the ratio within this run), and starting 10,000 routines.

#include <benchmark/benchmark.h>

#include <chrono>
#include <vector>

#include "engine/object/World.h"

using namespace engine;

namespace {

constexpr int Count = 10'000;

struct Work {
    float value = 0.5f;
    void step(float time) {
        // Each round uses the result of the one before and moves the value a hundredth of the way
        // towards time: with 0.01, 0.5 becomes 0.4951.
        for (int i = 0; i < 8; ++i) value = value * 0.99f + time * 0.01f;
    }
};

class Worker : public Component {
public:
    void update() override { work.step(gameClock().deltaTime); }
    Work work;
};

class Sleeper : public Component {
public:
    // Waits far longer than the benchmark's game time, so no routine finishes by itself.
    Routine sleep() { co_await seconds(1000); }
};

double secondsOf(auto&& call) {
    const auto start = std::chrono::steady_clock::now();
    call();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

}  // namespace

static void updateComponents(benchmark::State& state) {
    World world;
    // Allocated one by one, so the plain loop follows a pointer per object instead of running
    // through one block.
    std::vector<std::unique_ptr<Work>> plain;
    for (int i = 0; i < Count; ++i) {
        SceneObject::create("worker")->addComponent<Worker>();
        plain.push_back(std::make_unique<Work>());
    }
    // Keeps the work of the components' first frame out of the comparison.
    world.frame(0.01);
    double ours = 0, bare = 0;
    for (auto _ : state) {
        // Both loops run in each iteration, so the benchmark's own time covers both; the "frame"
        // counter holds our part alone, in seconds.
        ours += secondsOf([&] { world.frame(0.01); });
        bare += secondsOf([&] {
            for (const auto& work : plain) work->step(0.01f);
        });
        benchmark::DoNotOptimize(plain.front()->value);
    }
    state.counters["timesBare"] = ours / bare;
    state.counters["frame"] = benchmark::Counter(ours / static_cast<double>(state.iterations()));
}
BENCHMARK(updateComponents)->Unit(benchmark::kMicrosecond);

static void startRoutines(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        World world;
        Sleeper* sleeper = SceneObject::create("sleeper")->addComponent<Sleeper>();
        state.ResumeTiming();
        for (int i = 0; i < Count; ++i) sleeper->startRoutine(sleeper->sleep());
        state.PauseTiming();
        // Stops the sleeping routines while the clock is paused, so that mainly their start is
        // timed.
        sleeper->stopRoutines();
        world.frame(0.01);
        state.ResumeTiming();
    }
}
BENCHMARK(startRoutines)->Unit(benchmark::kMicrosecond);
