#pragma once

#include <stdexcept>

namespace engine {

// Checks a condition that a file must meet to be read. Throws std::runtime_error with the reason if it does not.
inline void need(bool isSound, const char* what) {
    if (!isSound) throw std::runtime_error(what);
}

}  // namespace engine
