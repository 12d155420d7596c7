#pragma once

// Ignores accidental extra taps. When something new appears under the finger (a page that opens, a button in the place
// of another one, the page behind a closed popup), taps on it are ignored for half a second. Taps elsewhere, drags and
// shots work at once.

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
    Ref<const SceneObject> m_touched;  // by the last tap that was meant; the input blocker does not count
    Ref<const UIPopupPanel> m_page;    // its page
    Vec2 m_finger{0};                  // position of the last tap, in pixels
    float m_end = 0;                   // taps at the same position are ignored until then
};

}  // namespace archery
