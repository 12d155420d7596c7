#pragma once

#include <string>
#include <vector>

#include "engine/base/Files.h"

namespace archery {

using namespace engine;

struct PackedBundle {
    std::string name;
    std::string archive;
    std::vector<std::string> lookupNames;  // assets that the game requests without naming a bundle
};

// Packs one folder, including files that are generated: X_hunt.glb gives X.navmesh. Throws if something is wrong.
PackedBundle packBundle(const fs::path& folder);

}  // namespace archery
