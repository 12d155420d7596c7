/*
 * Calls are passed on to animators and clip animations after a null check. The functions for clips
 * build on ResetPlay, whose stop before play makes even a running clip begin again.
 */
#include "core/AniUtility.h"

namespace archery::AniUtility {

void SafePlay(Animator* animator, std::string_view name) {
    if (animator) animator->Play(name);
}
void SafeCrossFade(Animator* animator, std::string_view stateName, float normalizedTransitionDuration) {
    if (animator) animator->CrossFade(stateName, normalizedTransitionDuration);
}
void SafeSetTrigger(Animator* animator, std::string_view name) {
    if (animator) animator->SetTrigger(name);
}
void SafeResetTrigger(Animator* animator, std::string_view name) {
    if (animator) animator->ResetTrigger(name);
}
void SafeSetInteger(Animator* animator, std::string_view name, int value) {
    if (animator) animator->SetInteger(name, value);
}
void SafeSetFloat(Animator* animator, std::string_view name, float value) {
    if (animator) animator->SetFloat(name, value);
}

float SafePlay(Animation* animation, std::string_view ani_name) {
    if (!animation) return 0;
    const std::string_view defaultName = animation->clip ? animation->clip->clipName() : std::string_view{};
    // An unknown or empty name falls back to the default clip. If that is missing too, no state is
    // found, and the function returns 0 without stopping what is playing.
    const std::string_view name = animation->hasClip(ani_name) ? ani_name : defaultName;
    const auto* state = animation->state(name);
    if (!state) return 0;
    ResetPlay(animation, name);
    return state->length();
}

void ResetPlay(Animation* animation, std::string_view ani_name) {
    if (!animation) return;
    animation->stop();
    animation->play(ani_name);
}

// Playing selects the clip and the stop right after it holds it at its start. The second null
// check is needed because ResetPlay returns silently.
void Reset(Animation* animation, std::string_view ani_name) {
    ResetPlay(animation, ani_name);
    if (animation) animation->stop();
}

}  // namespace archery::AniUtility
