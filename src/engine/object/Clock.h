#pragma once

// The game's time. The main loop advances it once a frame; tests do so by hand.

#include <algorithm>
#include <cstdint>

namespace engine {

struct Clock {
    static constexpr double LongestFrame = 1.0 / 3;  // a longer frame counts as this, so that the game does not jump

    double time = 0;      // scaled seconds since start
    double realTime = 0;  // seconds since start
    float deltaTime = 0;  // scaled length of this frame
    float unscaledDeltaTime = 0;
    float smoothDeltaTime = 0;
    float timeScale = 1;
    uint64_t frame = 0;

    // Scaled seconds between two physics steps. Shortened in slow motion, so that bodies move smoothly.
    float fixedStep() const { return m_fixedStep; }
    void setFixedStep(float seconds) { m_fixedStep = std::max(seconds, 0.001f); }

    void advance(double realSeconds) {
        ++frame;
        realTime += realSeconds;
        unscaledDeltaTime = static_cast<float>(std::min(realSeconds, LongestFrame));
        deltaTime = unscaledDeltaTime * timeScale;
        smoothDeltaTime = frame == 1 ? deltaTime : smoothDeltaTime * 0.8f + deltaTime * 0.2f;
        time += deltaTime;
    }

private:
    float m_fixedStep = 0.02f;
};

}  // namespace engine
