#pragma once

// Each scene object lies on a layer. Cameras, lights and ray casts choose layers by a mask with one bit for each. There
// are at most 32; a name that is used for the first time gets the next number.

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
