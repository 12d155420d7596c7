/*
 * Measures in two stages that share accum and frames. In each frame update() adds to both, and
 * measure() regularly turns them into one mean, resets them and puts the mean in m_rates, from
 * which the label's three numbers are taken. The keys set delay, which makes slowDown() burn time
 * in each frame.
 */
#include "workbench/FPSViewer.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <numeric>

#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"
#include "engine/ui/UIEventListener.h"

namespace archery {

REGISTER_COMPONENT(FPSViewer);

void FPSViewer::start() {
    if (allowDrag)
        UIEventListener::get(object()).dragged.add(this, [this](SceneObject*, Vec2 movement) {
            object().setLocalPosition(object().localPosition() + Vec3(movement, 0));
        });
    startRoutine(measure());
}

void FPSViewer::update() {
    readKeys();
    const Clock& clock = world().clock();
    // Also keeps the division below from dividing by zero. The keys are read before this, so they
    // work during a pause.
    if (clock.deltaTime <= 0) return;  // the game is paused
    // The time scale cancels out slow motion: at a scale of 0.5, a real frame of 1/60 s has a
    // deltaTime of 1/120 s and still counts as 60.
    accum += clock.timeScale / clock.deltaTime;
    ++frames;
    // With a delay TimeDelta is left alone, so that slowDown() can compare with a frame free of
    // extra work.
    if (delay == 0)
        TimeDelta = clock.deltaTime;
    else
        slowDown();
}

void FPSViewer::readKeys() {
    constexpr int64_t Step = 100'000;
    const Input* input = UIEvents::Instance().input();
    if (!input) return;
    if (input->isPressed(Key::KeypadPlus))
        delay += Step;
    else if (input->isPressed(Key::KeypadMinus))
        delay -= Step;
    else if (input->isPressed(Key::Keypad0))
        delay = 0;
}

// Wastes time, and counts the frames that could have been drawn meanwhile.
void FPSViewer::slowDown() {
    using Clock = std::chrono::steady_clock;
    const auto begin = Clock::now();
    // The volatile counter keeps the compiler from removing the empty loop.
    for (volatile int64_t step = 0; step < delay;) step = step + 1;
    const std::chrono::duration<float> lost = Clock::now() - begin;
    // These frames add nothing to accum and so lower the mean: 0.05 s lost at a TimeDelta of 0.01
    // s adds 5 frames.
    if (TimeDelta > 0) frames += static_cast<int32_t>(std::lround(lost.count() / TimeDelta));
}

Routine FPSViewer::measure() {
    constexpr size_t Longest = 100, Short = 10;
    for (;;) {
        co_await seconds(frequency);
        UILabel* label = object().getComponent<UILabel>();
        // No frames are counted during a pause, and the mean would divide by zero. Without a label
        // the sums are kept for a later round.
        if (frames == 0 || !label) continue;
        const float rate = std::exchange(accum, 0) / static_cast<float>(std::exchange(frames, 0));
        m_rates.push_front(rate);
        if (m_rates.size() > Longest) m_rates.pop_back();
        label->text = average(1) + " FPS\n" + average(Longest) + " Aver(100)\n" + average(Short) + " Aver(10)";
        if (updateColor)
            label->color = rate >= 30 ? Color{0, 1, 0, 1} : rate > 10 ? Color{1, 0, 0, 1} : Color{1, 1, 0, 1};
    }
}

std::string FPSViewer::average(size_t count) const {
    // With only 4 measurements so far, average(100) is the mean of those 4. There must be at least
    // one, which measure() ensures by adding its own first.
    count = std::min(count, m_rates.size());
    const float sum = std::accumulate(m_rates.begin(), m_rates.begin() + static_cast<std::ptrdiff_t>(count), 0.0f);
    char text[64];
    // A float has at most 39 digits before the point, so even with 10 decimals the text fits the
    // buffer.
    std::snprintf(text, sizeof text, "%.*f", std::clamp(nbDecimal, 0, 10), sum / static_cast<float>(count));
    return text;
}

}  // namespace archery
