#pragma once

// Tells whether touches control the hunt, and whether a touch in the 3D lobby hits a widget instead.

#include "core/MonoSingleton.h"

namespace archery {

class InputManager : public MonoSingleton<InputManager> {
public:
    uint32_t m_UILayer = ~0u;  // layers on which touches can hit widgets; by default all
    FIELDS(InputManager, m_UILayer)

    void SetActive(bool active) { m_isActivated = active; }
    bool IsActive() const { return m_isActivated; }

    // True if a widget lies under this position, given in pixels from the bottom left corner.
    bool ValidTouch(Vec3 screenPosition) const;

private:
    bool m_isActivated = false;
};

}  // namespace archery
