#pragma once

// A colour with straight (not premultiplied) opacity; every part runs from 0 to 1.

#include <algorithm>
#include <cstdint>

#include "engine/base/Fields.h"

namespace engine {

struct Color {
    float r = 1;
    float g = 1;
    float b = 1;
    float a = 1;
    FIELDS(Color, r, g, b, a)

    constexpr bool operator==(const Color&) const = default;
    constexpr Color operator*(const Color& other) const { return {r * other.r, g * other.g, b * other.b, a * other.a}; }
    constexpr Color faded(float opacity) const { return {r, g, b, a * opacity}; }

    // Four bytes as the blending wants them: red first, already multiplied by the opacity.
    constexpr uint32_t premultiplied() const {
        const float opacity = std::clamp(a, 0.0f, 1.0f);
        return byte(r * opacity) | byte(g * opacity) << 8 | byte(b * opacity) << 16 | byte(opacity) << 24;
    }

private:
    static constexpr uint32_t byte(float part) {
        return static_cast<uint32_t>(std::clamp(part, 0.0f, 1.0f) * 255.0f + 0.5f);
    }
};

}  // namespace engine
