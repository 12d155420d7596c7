// Measures what eight animals on a hunting ground cost per frame, without drawing: milliseconds and allocations.
//
//     build/bench/AnimalsBench   (from the project's root)

#include <benchmark/benchmark.h>

#include <atomic>
#include <cstdlib>
#include <new>

#include "core/MonoSingleton.h"
#include "data/tables/AnimalTables.h"
#include "engine/base/Files.h"
#include "engine/base/Random.h"
#include "engine/object/ObjectDocument.h"
#include "engine/physics/Collider.h"
#include "hunt/TempInfoManager.h"
#include "hunt/animals/Animal.h"
#include "hunt/round/RoundManager.h"

using namespace archery;

// Atomic because operator new may run on any thread. It is initialised at compile time, so it
// already counts when other global objects allocate before main.
static std::atomic<uint64_t> s_allocations = 0;

// Replaces the global operator new of the whole program. The library's default new[] ends up here
// as well, but a direct malloc or a new for over-aligned types is not counted.
void* operator new(size_t size) {
    ++s_allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
// Has to be replaced together with operator new, since memory from malloc must go back through
// free.
void operator delete(void* memory) noexcept {
    std::free(memory);
}
void operator delete(void* memory, size_t) noexcept {
    std::free(memory);
}

namespace {

constexpr int Count = 8;
constexpr double Frame = 1 / 60.0;
const fs::path Bundles = fs::path(SOURCE_DIR) / "content/bundles";

std::shared_ptr<Model> modelOf(const char* file) {
    return Model::parse(readFile(Bundles / file).value(), file);
}

struct Forest {
    World world;
    std::vector<SpawnInfo*> homes;

    Forest() {
        seedRandom(3);
        resources().setFolder(fs::path(SOURCE_DIR) / "content/resources");
        const auto solids = modelOf("mapforest/MapForest_hunt.glb");
        SceneObject* const ground = SceneObject::create("ground");
        ground->addComponent<NavMeshSurface>()->mesh = NavMesh::parse(NavMesh::bake(*solids), "MapForest");
        const fs::path preset = Bundles / "mapforestpreset/MapForestPreset1.obj.json";
        SceneObject* const places = ObjectDocument(parseJson(readFile(preset).value()), "preset").build(nullptr);
        places->setActive(true);
        homes = places->getComponentsInChildren<SpawnInfo>();
        TempInfoManager::Instance()->IdleMovePercent = 100;  // idle animals always walk on
        RoundManager::Instance()->SetVisbleRoundObject(true);
    }

    // Runs 300 frames first, five seconds of game time, so that start-up work does not count. The
    // counters are averages per frame: 6,000 walking agents summed over 1,000 frames give 6.
    void measure(benchmark::State& state) {
        for (int i = 0; i < 300; ++i) world.frame(Frame);
        const uint64_t before = s_allocations;
        int walking = 0;
        // Looked up once, so no agent may be destroyed while the loop runs, or its pointer would
        // dangle.
        const auto agents = world.findComponents<NavMeshAgent>();
        for (auto _ : state) {
            world.frame(Frame);
            for (const NavMeshAgent* agent : agents) walking += agent->velocity() != Vec3(0);
        }
        state.counters["walking"] = walking / double(state.iterations());
        state.counters["allocations"] = static_cast<double>(s_allocations - before) / double(state.iterations());
    }
};

// Always walks: takes a new random destination after each arrival.
class Wanderer : public Component {
public:
    void update() override {
        auto* const agent = object().getComponent<NavMeshAgent>();
        // The test is for a missing path, so an agent that has not been given one yet is sent off
        // too.
        if (!agent->hasPath()) agent->setDestination({randomRange(-20.0f, 20.0f), 0, randomRange(20.0f, 60.0f)});
    }
};

void OnlyNavigation(benchmark::State& state) {
    Forest forest;
    for (int i = 0; i < Count; ++i) {
        SceneObject* const walker = SceneObject::create("walker");
        auto* const agent = walker->addComponent<NavMeshAgent>();
        agent->speed = agent->stoppingDistance = 1.2f;
        // The remainder reuses homes when there are fewer than eight: with three, the walkers
        // start at 0, 1, 2, 0, 1, 2, 0, 1. At least one home is needed, or this divides by zero.
        agent->warp(forest.homes[static_cast<size_t>(i) % forest.homes.size()]->object().position());
        walker->addComponent<Wanderer>();
    }
    forest.measure(state);
}
BENCHMARK(OnlyNavigation)->Unit(benchmark::kMillisecond);

void WholeAnimals(benchmark::State& state) {
    Forest forest;
    const auto deer = modelOf("deer/Deer.glb");
    // The animals receive this row by address, so it is declared outside the loop and lasts until
    // measure has returned.
    CRefAnimal row;
    row.IdleMoveSpeed = 12000;
    row.RunMoveSpeed = 70000;
    for (int i = 0; i < Count; ++i) {
        SpawnInfo* const home = forest.homes[static_cast<size_t>(i) % forest.homes.size()];
        SceneObject* const body = SceneObject::instantiate(*forest.world.prototype("Hunt/Animal"));
        // The prototype must bring a ModelView, because the result is dereferenced at once. It
        // gets its model before the body is activated.
        body->getComponent<ModelView>()->model = deer;
        body->setActive(true);
        auto* const animal = body->addComponent<Animal>();
        animal->SetBaseAnimalInfo(body->getComponent<BaseAnimal>());
        animal->SetSpawnPointInfo(home);
        CSpawnedAnimalInfo info;
        info.HP = 100;
        animal->SetSpawnData(&row, home->object().position(), &info);
    }
    forest.measure(state);
}
BENCHMARK(WholeAnimals)->Unit(benchmark::kMillisecond);

}  // namespace
