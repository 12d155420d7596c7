#pragma once

#include "core/MonoSingleton.h"

namespace archery {

// Whether touches reach the hunt.
class InputManager : public MonoSingleton<InputManager> {
public:
    void SetActive(bool active) { m_isActivated = active; }
    bool IsActive() const { return m_isActivated; }

private:
    bool m_isActivated = false;
};

}  // namespace archery
