#pragma once

#include <stdexcept>

namespace engine {

// What a reader of files cannot go on without: raises std::runtime_error with the reason.
inline void need(bool isSound, const char* what) {
    if (!isSound) throw std::runtime_error(what);
}

}  // namespace engine
