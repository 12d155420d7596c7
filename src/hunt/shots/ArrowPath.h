#pragma once

// The flight path of an arrow, computed before it flies: a straight line that drops more and more, up to the first
// thing in its way.

#include <optional>
#include <vector>

#include "engine/physics/Collider.h"
#include "hunt/archer/ArrowObject.h"

namespace archery {

class Animal;

// What an arrow hits.
struct ArrowHit {
    int32_t result = 0;  // HitTypes: -1 an obstacle, 0 nothing, otherwise flags of an animal's body parts
    Vec3 point{0};
    Ref<Collider> collider;
    Ref<Animal> animal;
    bool isAnimal() const { return result > 0; }
    Transform* parent() const { return collider ? &collider->object() : nullptr; }  // what the arrow sticks in
};

struct ArrowPath {
    std::vector<Vec3> points;  // positions of the arrow's origin; never empty
    float pointTime = 0;       // seconds between two points

    float duration() const { return pointTime * static_cast<float>(points.size() - 1); }
    Vec3 at(float time) const;
    Vec3 next(float time) const;  // the point that the arrow flies towards at this time

    // The direction in which an arrow must leave `eye` to hit the animal that the sight touches at `touched`. This is
    // `ahead` if that already hits the animal. Nullopt if something is in the way.
    static std::optional<Vec3> WayTo(const Animal& animal, Vec3 touched, Vec3 eye, Vec3 ahead);
    // The first thing that an arrow hits within this distance.
    static std::optional<ArrowHit> GetHitInfo(Vec3 pos, Vec3 dir, float distance);
    // Like GetHitInfo, but the hit point on an animal lies on its visible skin.
    static std::optional<ArrowHit> Strike(Vec3 pos, Vec3 dir, float distance);
    // Sets `hit` only if the path ends at an animal: obstacles are found again during the flight.
    static ArrowPath Calculate(const ArrowObject& arrow, Vec3 start, Vec3 forward, ArrowHit& hit);
};

}  // namespace archery
