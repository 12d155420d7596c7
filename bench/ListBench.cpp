// Measures what a frame of scrolling costs in a list of 10,000 rows. "timesShort" compares it with a list of 100 rows
// in the same run.
//
//     build/bench/ListBench   (from the project's root)

#include <benchmark/benchmark.h>

#include <ctime>

#include "engine/object/Resources.h"
#include "engine/object/World.h"
#include "engine/ui/UICollider.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UISprite.h"
#include "ui/lists/CustomUIWrapContent.h"

using namespace archery;

namespace {

constexpr float Step = 37;  // units per frame, as after a quick flick

// A list whose rows have a picture and three texts each. Rows are refilled when they scroll into view.
struct ListScreen {
    World world;
    UIRoot* root = nullptr;
    UIScrollView* scroll = nullptr;
    CustomUIWrapContent* list = nullptr;
    int end;
    int filled = 0;

    explicit ListScreen(int count) : end(count * 100 - 800) {
        resources().setFolder("content/resources");
        UIRoot::setScreenSize({640, 960});
        root = SceneObject::create("UI Root")->addComponent<UIRoot>();
        auto* panel = SceneObject::create("List", &root->object())->addComponent<UIPanel>();
        panel->isClipped = true;
        panel->clipRegion = {0, 0, 640, 800};
        scroll = panel->object().addComponent<UIScrollView>();
        list = SceneObject::create("Rows", &panel->object())->addComponent<CustomUIWrapContent>();
        for (int i = 0; i < 10; ++i) makeRow();
        list->onInitializeItem = [this](SceneObject* go, int, int index) {
            ++filled;
            for (UILabel* label : go->getComponentsInChildren<UILabel>()) label->text = std::to_string(index);
        };
        list->ResetContents(count);
        world.frame(1 / 60.0);
        root->refresh();
    }
    void makeRow() const {
        SceneObject* row = SceneObject::create("row", &list->object());
        row->addComponent<UICollider>();
        auto* back = row->addComponent<UISprite>();
        back->atlas = resources().load<UIAtlas>("UI/Atlas/Common");
        back->spriteName = "IconBow";
        back->width = 600;
        for (int i = 0; i < 3; ++i) {
            auto* label = SceneObject::create("label", row)->addComponent<UILabel>();
            label->font = resources().load<Font>("Font/Text");
            label->depth = 1;
        }
    }
    void frame() {
        scroll->MoveRelative({0, scroll->object().localPosition().y > float(end) - Step ? -float(end) + Step : Step});
        world.frame(1 / 60.0);
        root->refresh();
    }
};

double s_shortSeconds = 0;

double processorSeconds() {  // CPU time of this thread, so that other programs matter less
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}

void Scrolling(benchmark::State& state) {  // 1,000 frames per iteration; the fastest iteration counts
    ListScreen screen(static_cast<int>(state.range(0)));
    double best = std::numeric_limits<double>::max();
    for (auto _ : state) {
        const double start = processorSeconds();
        for (int i = 0; i < 1000; ++i) screen.frame();
        best = std::min(best, processorSeconds() - start);
    }
    if (state.range(0) == 100) s_shortSeconds = best;
    state.counters["timesShort"] = best / s_shortSeconds;
    state.counters["rowsPerFrame"] = double(screen.filled) / double(state.iterations()) / 1000;
}
BENCHMARK(Scrolling)->Arg(100)->Arg(10000)->Unit(benchmark::kMillisecond);

}  // namespace
