#pragma once

// A bow's stats in the units that players see: shots are damage multipliers, speeds are draws and reloads per second.

#include "net/game/ItemInfos.h"

namespace archery {

struct BowValues {
    int32_t MinDamage = 0, MaxDamage = 0;
    float Range = 0;
    float HeartShot = 0, LungShot = 0, HeadShot = 0;
    float DrawSpeed = 0, ReloadSpeed = 0;
    float Accuracy = 0;

    BowValues() = default;
    explicit BowValues(const CBowInfo::CStatInfo& stats);

    static float Zoom(int32_t zoomIn) { return zoomIn > 0 ? 100 / static_cast<float>(zoomIn) : 0; }
};

}  // namespace archery
