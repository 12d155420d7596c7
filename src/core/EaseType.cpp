/*
 * Computes every curve from a table of ease-in functions. The other three variants are made by
 * mirroring the ease-in function and by joining two half-size copies of it.
 */
#include "core/EaseType.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

namespace archery {

// Jumps that get higher towards the end.
static float easeInBounce(float t) {
    // Pairs of centre and peak for parabolas over the reversed, scaled time. At t = 1 the first
    // gives 1; at t = 0 the last gives 0.015625 - 0.125 * 0.125 = 0.
    constexpr std::pair<float, float> Jumps[] = {{0.0f, 1}, {1.5f, 0.25f}, {2.25f, 0.0625f}, {2.625f, 0.015625f}};
    float height = 0;
    for (const auto& [place, top] : Jumps) {
        const float aside = (1 - t) * 2.75f - place;
        height = std::max(height, top - aside * aside);
    }
    return height;
}

// In the order of the types, without Linear.
static float (*const s_easeIn[])(float) = {
    [](float t) { return t * t; },
    [](float t) { return t * t * t; },
    [](float t) { return t * t * t * t; },
    [](float t) { return t * t * t * t * t; },
    [](float t) { return 1 - std::cos(t * std::numbers::pi_v<float> / 2); },
    [](float t) { return t <= 0 ? 0 : std::exp2(10 * (t - 1)); },
    [](float t) { return 1 - std::sqrt(1 - t * t); },
    [](float t) {
        // Without this, t = 0 would give about -0.0005 instead of 0.
        if (t <= 0 || t >= 1) return t;
        return -std::exp2(10 * (t - 1)) * std::sin((t - 1.075f) * 2 * std::numbers::pi_v<float> / 0.3f);
    },
    [](float t) { return t * t * (2.70158f * t - 1.70158f); },
    easeInBounce,
};

float ease(EaseType type, float t) {
    if (type == EaseType::Linear) return t;
    // Relies on the enum listing In, Out, InOut, OutIn for each curve in table order. EaseOutCubic
    // is 6, so index 5 selects row 1 and variant 1, and t = 0.5 gives 1 - 0.125 = 0.875.
    const int index = static_cast<int>(type) - 1;
    const auto in = s_easeIn[index / 4];
    const auto out = [in](float time) { return 1 - in(1 - time); };
    const bool isFirstHalf = t < 0.5f;
    switch (index % 4) {
        case 0:
            return in(t);
        case 1:
            return out(t);
        case 2:
            return isFirstHalf ? in(2 * t) / 2 : (1 + out(2 * t - 1)) / 2;
        default:
            return isFirstHalf ? out(2 * t) / 2 : (1 + in(2 * t - 1)) / 2;
    }
}

}  // namespace archery
