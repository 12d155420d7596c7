#pragma once

// Whoever taps once too often, perhaps because a slow server has not answered yet, still means what lay there before.
// So for a moment nothing that has just come to light under the finger takes a tap: what a closed page had covered, a
// page that opens, the next step of a lesson. Taps elsewhere, drags and drawn bows count at once.

#include "engine/base/Singleton.h"
#include "engine/object/SceneObject.h"

namespace archery {

using namespace engine;

class UIPopupPanel;

class LastTap : public Singleton<LastTap> {
public:
    // What was tapped has gone. Every page that closes says so of itself.
    void Outdate();
    void Outdate(const UIPopupPanel& page);
    void Restore() { m_end = 0; }  // it is there again

    // Whether a player who taps there means that object.
    bool IsMeant(const SceneObject& touched, Vec2 pixel) const;
    bool Note(const SceneObject& touched, Vec2 pixel);  // says the same, and takes it for the last tap

private:
    Ref<const UIPopupPanel> m_page;  // that was tapped; the input blocker is none
    Vec2 m_finger{0};                // in pixels
    float m_end = 0;                 // of the moment in which the next tap still means it
};

}  // namespace archery
