#pragma once

// Aims a drawn bow for scripts as a person would: it looks where an animal is on the screen and moves the
// finger, step by step, until the reticle lies on it.

#include <string>

#include "hunt/animals/Animal.h"

namespace archery {

class ScriptAim {
public:
    // An animal by its model's name, "lured", or "any"; a part of its body by its tag.
    ScriptAim(std::string animal, std::string part, Vec2 finger)
        : m_animal(std::move(animal)), m_part(std::move(part)), m_middle(finger) {}

    // Moves the finger, once a frame; true when it is back in the middle and the nearest such animal in the aim.
    bool step(Vec2& finger);
    const std::string& obstacle() const { return m_obstacle; }  // why not yet

    static Vec3 middleOf(Animal& animal, const std::string& part);

private:
    Animal* nearest(const Camera& camera) const;

    std::string m_animal, m_part, m_obstacle;
    Ref<Animal> m_target;
    Vec3 m_lastPoint{0}, m_velocity{0};
    Vec2 m_middle;  // where the finger was when the bow was drawn
    int m_steadyFrames = 0;
};

}  // namespace archery
