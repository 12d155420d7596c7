/*
 * Gives game code the engine's clock in single precision and sets its time scale. A scale set by
 * SlowTime() stays until NormalTime(), Reset() or another call replaces it.
 */
#include "core/TimeHelper.h"

#include "engine/object/World.h"

namespace archery::TimeHelper {

using engine::gameClock;

float time() {
    return static_cast<float>(gameClock().time);
}
float realtimeSinceStartup() {
    return static_cast<float>(gameClock().realTime);
}
float updateDeltaTime() {
    return gameClock().deltaTime;
}

float CheckDeltaTime() {
    // Slow motion does not slow callers down: at scale 0.2, a frame of 0.02 seconds counts as
    // 0.02, not 0.004.
    return gameClock().timeScale >= 1 ? gameClock().deltaTime : gameClock().unscaledDeltaTime;
}

float DurationTime(float since) {
    return time() - since;
}

void SlowTime(float scale, float minScale, float maxScale) {
    engine::world().clock().timeScale = scale >= maxScale ? maxScale : scale <= minScale ? minScale : scale;
}

void NormalTime() {
    engine::world().clock().timeScale = m_NomalPlayScale;
}
void Reset() {
    NormalTime();
}

}  // namespace archery::TimeHelper
