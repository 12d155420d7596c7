#pragma once

// Functions for animators and animations that may be null; then they do nothing.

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
// Plays the named clip, or the default one when there is no such clip. Returns its length, or 0 without a clip.
float SafePlay(Animation* animation, std::string_view ani_name = {});
void ResetPlay(Animation* animation, std::string_view ani_name);
// Stops the animation at the clip's first frame.
void Reset(Animation* animation, std::string_view ani_name);

}  // namespace archery::AniUtility
