#pragma once

// Aims a drawn bow for scripts with a person's eyes and hand: it knows only what the screen shows, a third of a second
// late, and moves the finger no faster than a hand; only its own turns it knows at once. It turns to the nearest animal
// that can be seen, else to where the display says that there are some, and lets go when the reticle says that the
// arrow hits. Mostly it is content with the body, and now and then it wants the heart or the lungs. In a duel it wants
// the animals that count.

#include <deque>
#include <string>

#include "ingame/display/PanelIngameHunt.h"

namespace archery {

class ScriptHand {
public:
    ScriptHand(const PanelIngameHunt& display, Vec2 finger);

    bool step(Vec2& finger);  // moves the finger, once a frame; true when it lets go

private:
    struct Sight {
        double time;
        Vec3 place;  // where the aim should be
        bool isHit;
    };

    Sight look() const;

    Ref<const PanelIngameHunt> m_display;
    std::string m_part;        // of the animal, that it aims at
    Vec2 m_middle;             // where the finger was when the bow was drawn
    float m_sure = 0;          // seconds for which the reticle has said that the arrow hits
    std::deque<Sight> m_seen;  // of the last third of a second: it acts on the first one
};

}  // namespace archery
