#pragma once

// Left-handed space: x right, y up, z forward; angles in degrees. For graphics, physics or navigation libraries with
// other conventions, values are converted where the library is called, never here.

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

#include "engine/base/Fields.h"

namespace engine {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quat = glm::quat;
using Mat4 = glm::mat4;

struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    static constexpr Color rgb(int r, int g, int b) { return {r / 255.0f, g / 255.0f, b / 255.0f, 1.0f}; }
    constexpr Color withAlpha(float alpha) const { return {r, g, b, alpha}; }
    constexpr Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    constexpr bool operator==(const Color&) const = default;
};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    constexpr bool contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
    constexpr Vec2 size() const { return {width, height}; }
    constexpr bool operator==(const Rect&) const = default;
    FIELDS(Rect, x, y, width, height)
};

// Turns about z, then x, then y.
inline Quat fromEuler(Vec3 degrees) {
    const Vec3 r = glm::radians(degrees);
    return glm::angleAxis(r.y, Vec3(0, 1, 0)) * glm::angleAxis(r.x, Vec3(1, 0, 0)) * glm::angleAxis(r.z, Vec3(0, 0, 1));
}

// The angles that fromEuler takes, each in [0, 360).
inline Vec3 toEuler(Quat q) {
    const glm::mat3 m = glm::mat3_cast(q);
    const float sinX = glm::clamp(-m[2][1], -1.0f, 1.0f);
    Vec3 r;
    if (glm::abs(sinX) > 0.99999f) {
        r = {glm::asin(sinX), glm::atan(-m[0][2], m[0][0]), 0};
    } else {
        r = {glm::asin(sinX), glm::atan(m[2][0], m[2][2]), glm::atan(m[0][1], m[1][1])};
    }
    r = glm::degrees(r);
    for (int i = 0; i < 3; ++i) r[i] = r[i] < 0 ? r[i] + 360 : r[i];
    return r;
}

// The rotation whose forward axis points along `forward`; the identity for a zero direction.
inline Quat lookRotation(Vec3 forward, Vec3 up = {0, 1, 0}) {
    if (glm::dot(forward, forward) < 1e-12f) return Quat(1, 0, 0, 0);
    const Vec3 z = glm::normalize(forward);
    Vec3 x = glm::cross(up, z);
    if (glm::dot(x, x) < 1e-12f) x = glm::cross(glm::abs(z.y) > 0.9f ? Vec3(0, 0, -z.y) : Vec3(0, 1, 0), z);
    x = glm::normalize(x);
    return glm::normalize(glm::quat_cast(glm::mat3(x, glm::cross(z, x), z)));
}

}  // namespace engine
