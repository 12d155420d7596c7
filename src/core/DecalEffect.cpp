/*
 * Each activation restarts a routine that picks the material and then drives the clip by hand,
 * setting its time from unscaled frame time, so it advances even at a time scale of zero.
 */
#include "core/DecalEffect.h"

#include "core/SettingManager.h"
#include "core/TimeHelper.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"

namespace archery {

REGISTER_COMPONENT(DecalEffect).forBundles();

void DecalEffect::SetActive(bool state) {
    m_ProcessAnimationCoroutine.clear();
    EffectLifeTime::SetActive(state);
    if (!state) return;
    const bool hasClip = aniDecal && aniDecal->clip;
    m_ProcessAnimationCoroutine.play(this, ProcessAnimation(hasClip ? aniDecal->clip->length : 0));
}

Routine DecalEffect::ProcessAnimation(float playTime) {
    if (renderer) renderer->material = SettingManager::Instance()->IsBloodEffect() ? m_MatRed : m_MatWhite;
    if (!aniDecal || !aniDecal->play()) co_return;
    AnimationState* const state = aniDecal->state(aniDecal->clip->clipName());
    for (float time = 0;;) {
        state->setTime(time);
        aniDecal->sample();
        // Tested after sampling, so the clamped end is shown too: with playTime 1, time 0.99 and a
        // 0.02 frame give 1, which is sampled before the routine ends.
        if (time >= playTime) co_return;
        co_await nextFrame();
        time = std::min(time + gameClock().unscaledDeltaTime, playTime);
    }
}

}  // namespace archery
