#pragma once

#include "engine/base/Json.h"

namespace archery {

using namespace engine;

// Replaces the loader data of an object document with the packed text that the game reads (AssetLoaderData.h). In the
// sources, it is plain JSON, such as "ScriptData": {"bgm": "TrailMusic"}.
void packLoaderData(json::value& document);

}  // namespace archery
