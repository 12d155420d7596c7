#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace archery {

// What a requested asset is for.
ENUM(AssetEnum, int32_t, None = -1, Map, Preset, MapTex, MapIcon, MapAmbSetting, MapAmbientSnd, Animal, AnimalTex,
     AnimalIcon, EventQuestBanner, Max)

}  // namespace archery
