#pragma once

#include <string>
#include <vector>

#include "engine/base/Files.h"

namespace archery {

using namespace engine;

struct PackedBundle {
    std::string name;
    std::string archive;
    std::vector<std::string> lookupNames;  // of assets that are asked for without their bundle
};

// Packs one folder, with what is made of its files: X_hunt.glb gives X.navmesh. Raises what is wrong.
PackedBundle packBundle(const fs::path& folder);

}  // namespace archery
