/*
 * Keeps the layer names in one growing list, where the index of a name is its layer number.
 */
#include "engine/object/Layers.h"

#include <algorithm>
#include <stdexcept>
#include <string>
#include <vector>

namespace engine {

static std::vector<std::string>& names() {
    static std::vector<std::string> names{"Default"};
    return names;
}

int layerNumber(std::string_view name) {
    const auto found = std::ranges::find(names(), name);
    const auto number = found - names().begin();
    // For an unknown name the number equals the size of the list, so the 33rd name throws before
    // it is added.
    if (number >= 32) throw std::runtime_error("too many layers to add " + std::string(name));
    if (found == names().end()) names().emplace_back(name);
    return static_cast<int>(number);
}

std::string_view layerName(int number) {
    return names().at(static_cast<size_t>(number));
}

}  // namespace engine
