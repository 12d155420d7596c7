#pragma once

// Ignores accidental extra taps. When something new appears under the finger (the page behind a closed popup, a page
// that opens, the next tutorial step), taps on it are ignored for half a second. Taps elsewhere, drags and shots work
// at once.

#include "engine/base/Singleton.h"
#include "engine/object/SceneObject.h"

namespace archery {

using namespace engine;

class UIPopupPanel;

class LastTap : public Singleton<LastTap> {
public:
    // The tapped object is gone. Called by every page that closes.
    void Outdate();
    void Outdate(const UIPopupPanel& page);
    void Restore() { m_end = 0; }  // the tapped object is there again

    // Whether the player means this object with a tap at this place.
    bool IsMeant(const SceneObject& touched, Vec2 pixel) const;
    bool Note(const SceneObject& touched, Vec2 pixel);  // the same, and remembers the tap

private:
    Ref<const UIPopupPanel> m_page;  // page of the last tap; the input blocker does not count
    Vec2 m_finger{0};                // position of the last tap, in pixels
    float m_end = 0;                 // taps at the same position are ignored until then
};

}  // namespace archery
