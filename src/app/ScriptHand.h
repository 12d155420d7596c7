#pragma once

// Aims a drawn bow for scripts as a person would. It only knows what the screen shows, reacts to it a third of a second
// late, and moves the finger no faster than a hand. Only the turning of its own view is taken into account at once. It
// turns to the nearest animal in sight, otherwise to the side where the display announces animals, and shoots when the
// reticle shows that the arrow will hit. Half of the time it aims at the body, otherwise at the heart or the lungs. In
// a duel it only hunts the animals that count.

#include <deque>
#include <string>

#include "ingame/display/PanelIngameHunt.h"

namespace archery {

class ScriptHand {
public:
    ScriptHand(const PanelIngameHunt& display, Vec2 finger);

    bool step(Vec2& finger);  // call it once per frame: moves the finger; true when it shoots

private:
    struct Sight {
        double time;
        Vec3 place;  // where the aim should be
        bool isHit;
    };

    Sight look() const;

    Ref<const PanelIngameHunt> m_display;
    std::string m_part;        // body part it aims at
    Vec2 m_fingerStart;        // where the finger was when the bow was drawn
    float m_hitTime = 0;       // seconds for which the reticle has shown a hit
    std::deque<Sight> m_seen;  // what it saw in the last third of a second; it reacts to the oldest one
};

}  // namespace archery
