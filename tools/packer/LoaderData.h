#pragma once

#include "engine/base/Json.h"

namespace archery {

using namespace engine;

// Object documents state loader data (AssetLoaderData.h) as plain JSON: "ScriptData": {"bgm": "TrailMusic"}.
// This puts the text in its place that the game reads.
void packLoaderData(json::value& document);

}  // namespace archery
