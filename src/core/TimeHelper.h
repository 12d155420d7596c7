#pragma once

// The game's clock, and the time scale for slow motion. Slow motion never outlives a phase: every phase change calls
// Reset().

namespace archery::TimeHelper {

inline constexpr float m_NomalPlayScale = 1;

float time();                  // scaled seconds since start
float realtimeSinceStartup();  // real seconds since start
float updateDeltaTime();       // scaled length of this frame
// The frame's length for motions that must not slow down with the game: scaled at normal speed or faster, real
// otherwise.
float CheckDeltaTime();
float DurationTime(float since);

void SlowTime(float scale, float minScale, float maxScale);
void NormalTime();
void Reset();

}  // namespace archery::TimeHelper
