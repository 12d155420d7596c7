#pragma once

// Aims a drawn bow for scripts: looks where an animal is on the screen, and moves the finger step by step until the
// reticle is on the animal.

#include <string>

#include "hunt/animals/Animal.h"

namespace archery {

class ScriptAim {
public:
    // animal: the name of its model, "lured" or "any". part: the tag of a body part.
    ScriptAim(std::string animal, std::string part, Vec2 finger)
        : m_animal(std::move(animal)), m_part(std::move(part)), m_fingerStart(finger) {}

    // Moves the finger; call it once per frame. Returns true once the nearest such animal is in the reticle. The finger
    // is then back where it was when the bow was drawn.
    bool step(Vec2& finger);
    const std::string& obstacle() const { return m_obstacle; }  // why step() does not yet return true

    static Vec3 middleOf(Animal& animal, const std::string& part);

private:
    Animal* nearest(const Camera& camera) const;

    std::string m_animal, m_part, m_obstacle;
    Ref<Animal> m_target;
    Vec3 m_lastPoint{0}, m_velocity{0};
    Vec2 m_fingerStart;  // where the finger was when the bow was drawn
    int m_steadyFrames = 0;
};

}  // namespace archery
