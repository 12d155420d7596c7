#pragma once

// Clips restarted from their first frame, on animations that may be missing.

#include "engine/animation/Animation.h"

namespace archery::AniUtility {

using engine::Animation;

// The named clip, or the default one when there is no such clip. Answers its length, 0 without a clip.
float SafePlay(Animation* animation, std::string_view ani_name = {});
void ResetPlay(Animation* animation, std::string_view ani_name);
// Shows the clip's first frame and rests there.
void Reset(Animation* animation, std::string_view ani_name);

}  // namespace archery::AniUtility
