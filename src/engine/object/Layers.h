#pragma once

// Scene objects lie on layers. Cameras, lights and casts pick theirs by a mask, one bit for each layer.
// There are 32 at most; a name that is used for the first time gets the next number.

#include <cstdint>
#include <string_view>

namespace engine {

int layerNumber(std::string_view name);  // "Default" is 0
std::string_view layerName(int number);

template <class... Names>
uint32_t layerMask(const Names&... names) {
    return ((1u << layerNumber(names)) | ... | 0u);
}

}  // namespace engine
