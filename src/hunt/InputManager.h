#pragma once

// Whether touches reach the hunt, and whether a touch of the 3D lobby belongs to a widget instead.

#include "core/MonoSingleton.h"

namespace archery {

class InputManager : public MonoSingleton<InputManager> {
public:
    uint32_t m_UILayer = ~0u;  // where widgets lie; templates leave them on any
    FIELDS(InputManager, m_UILayer)

    void SetActive(bool active) { m_isActivated = active; }
    bool IsActive() const { return m_isActivated; }

    // Something to touch lies there, in pixels from the bottom left corner.
    bool ValidTouch(Vec3 screenPosition) const;

private:
    bool m_isActivated = false;
};

}  // namespace archery
