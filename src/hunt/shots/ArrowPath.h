#pragma once

// The way of an arrow, known before it flies: a straight line that drops more and more, up to the first thing
// in its way.

#include <optional>
#include <vector>

#include "engine/physics/Collider.h"
#include "hunt/archer/ArrowObject.h"

namespace archery {

class Animal;

// What lies in an arrow's way.
struct ArrowHit {
    int32_t result = 0;  // HitTypes: -1 an obstacle, 0 nothing, else the parts of an animal's body
    Vec3 point{0};
    Ref<Collider> collider;
    Ref<Animal> animal;
    bool isAnimal() const { return result > 0; }
    Transform* parent() const { return collider ? &collider->object() : nullptr; }  // what the arrow sticks in
};

struct ArrowPath {
    std::vector<Vec3> points;  // of the arrow's origin; at least one
    float pointTime = 0;       // seconds from each to the next

    float duration() const { return pointTime * static_cast<float>(points.size() - 1); }
    Vec3 at(float time) const;
    Vec3 next(float time) const;  // the point that it flies towards

    // Where an arrow must leave for, from the eye, to hit what the sight touches there: straight ahead if that will
    // do. None when something is in the way.
    static std::optional<Vec3> WayTo(const Animal& animal, Vec3 touched, Vec3 eye, Vec3 ahead);
    // The nearest thing ahead.
    static std::optional<ArrowHit> GetHitInfo(Vec3 pos, Vec3 dir, float distance);
    // The same for an arrow that is seen to strike: it enters an animal's skin.
    static std::optional<ArrowHit> Strike(Vec3 pos, Vec3 dir, float distance);
    // The hit is the animal at the path's end; obstacles are met again in flight.
    static ArrowPath Calculate(const ArrowObject& arrow, Vec3 start, Vec3 forward, ArrowHit& hit);
};

}  // namespace archery
