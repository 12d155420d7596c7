#pragma once

// Animators and clip animations that may be missing.

#include "engine/animation/Animation.h"
#include "engine/animation/Animator.h"

namespace archery::AniUtility {

using engine::Animation;
using engine::Animator;

void SafePlay(Animator* animator, std::string_view name);
void SafeCrossFade(Animator* animator, std::string_view stateName, float normalizedTransitionDuration);
void SafeSetTrigger(Animator* animator, std::string_view name);
void SafeResetTrigger(Animator* animator, std::string_view name);
void SafeSetInteger(Animator* animator, std::string_view name, int value);
void SafeSetFloat(Animator* animator, std::string_view name, float value);

// --- clips, from their first frame ---
// The named clip, or the default one when there is no such clip. Answers its length, 0 without a clip.
float SafePlay(Animation* animation, std::string_view ani_name = {});
void ResetPlay(Animation* animation, std::string_view ani_name);
// Shows the clip's first frame and rests there.
void Reset(Animation* animation, std::string_view ani_name);

}  // namespace archery::AniUtility
