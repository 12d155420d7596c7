// Measures what the widget toolkit adds to the cost of drawing: a screen of 2,000 widgets, compared with the same quads
// in one ready-made batch. "timesBare" is the ratio within this run.
//
//     build/bench/WidgetsBench   (from the project's root)

#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include <ctime>

#include "engine/app/Window.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"
#include "engine/render/GlyphAtlas.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UIPanel.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UISprite.h"

using namespace engine;

namespace {

double s_bareSeconds = 0;

// 1,000 cards with a label each, drawn off-screen.
struct BusyScreen {
    Window window{{.title = "bench", .isOffscreen = true}};
    QuadRenderer renderer;
    World world;
    UIRoot* root = nullptr;
    UIPanel* panel = nullptr;
    std::vector<UILabel*> labels;

    BusyScreen() {
        resources().setFolder("content/resources");
        UIRoot::setScreenSize({window.screen().width, window.screen().height});
        SceneObject* top = SceneObject::create("UI Root");
        root = top->addComponent<UIRoot>();
        panel = top->addComponent<UIPanel>();
        const auto atlas = resources().load<UIAtlas>("UI/Atlas/Common");
        const auto font = resources().load<Font>("Font/Text");
        for (int i = 0; i < 1000; ++i) {
            SceneObject* card = SceneObject::create("card", top);
            card->setLocalPosition({float(i % 25) * 25 - 300, float(i / 25) * 25 - 500, 0});
            auto* sprite = card->addComponent<UISprite>();
            sprite->atlas = atlas;
            sprite->spriteName = "IconBow";
            sprite->width = sprite->height = 24;
            labels.push_back(SceneObject::create("label", card)->addComponent<UILabel>());
            labels.back()->font = font;
            labels.back()->text = std::to_string(i % 10);
            labels.back()->fontSize = 14;
        }
        frame();
        frame();
    }
    void frame() {
        world.frame(1 / 60.0);
        renderer.begin(window.screen());
        root->draw(renderer);
        renderer.end();
        present();
    }
    void present() {
        window.present();
        glFinish();  // otherwise the software renderer lets frames pile up
    }
};

BusyScreen& screen() {
    static BusyScreen made;
    return made;
}

double processorSeconds() {  // CPU time of this thread; the software renderer fills pixels on other threads
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}

template <class Work>
double measure(benchmark::State& state, const Work& work) {
    const double start = processorSeconds();
    for (auto _ : state) work();
    const double seconds = (processorSeconds() - start) / double(state.iterations());
    if (s_bareSeconds > 0) state.counters["timesBare"] = seconds / s_bareSeconds;
    return seconds;
}

void BareBatch(benchmark::State& state) {
    BusyScreen& s = screen();
    // Passing the first quad as text and the others as pictures gives the run both textures: one call draws everything.
    const auto vertices = s.panel->batch().vertices();
    QuadBatch batch;
    batch.addText(GlyphAtlas::Instance().texture(), vertices.first(4));
    batch.add(resources().load<UIAtlas>("UI/Atlas/Common")->texture(), vertices.subspan(4));
    s_bareSeconds = measure(state, [&] {
        s.renderer.begin(s.window.screen());
        s.renderer.draw(batch, s.root->toFrame(s.root->object()));
        s.renderer.end();
        s.present();
    });
}
BENCHMARK(BareBatch);

void NothingChanges(benchmark::State& state) {
    measure(state, [] { screen().frame(); });
}
BENCHMARK(NothingChanges);

void OneLabelChanges(benchmark::State& state) {
    int count = 0;
    measure(state, [&] {
        screen().labels[500]->text = std::to_string(++count % 100);
        screen().frame();
    });
}
BENCHMARK(OneLabelChanges);

void EverythingMovesTogether(benchmark::State& state) {  // as when a list is scrolled
    float y = 0;
    measure(state, [&] {
        screen().root->object().setLocalPosition({0, y = 1 - y, 0});
        screen().frame();
    });
}
BENCHMARK(EverythingMovesTogether);

void EveryWidgetMoves(benchmark::State& state) {
    float x = 0;
    measure(state, [&] {
        x = 1 - x;
        for (UILabel* label : screen().labels) label->object().setLocalPosition({x, 0, 0});
        screen().frame();
    });
}
BENCHMARK(EveryWidgetMoves);

void WithoutDrawing(benchmark::State& state) {  // what the toolkit itself costs on an unchanged screen
    measure(state, [] {
        screen().world.frame(1 / 60.0);
        screen().root->refresh();
    });
}
BENCHMARK(WithoutDrawing);

}  // namespace
