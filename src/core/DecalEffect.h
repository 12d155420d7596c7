#pragma once

// The blood splash of a hit on an animal. It dries in real time; the player's options make it red or white.

#include "core/EffectLifeTime.h"
#include "engine/animation/Animation.h"
#include "engine/particles/DecalRenderer.h"

namespace archery {

class DecalEffect : public EffectLifeTime {
public:
    void SetActive(bool state) override;
    FIELDS_DERIVED(DecalEffect, EffectLifeTime, renderer, aniDecal, m_MatWhite, m_MatRed)

private:
    Routine ProcessAnimation(float playTime);

    Ref<DecalRenderer> renderer;
    Ref<Animation> aniDecal;
    MaterialPointer m_MatWhite, m_MatRed;
    RoutineSlot m_ProcessAnimationCoroutine;
};

}  // namespace archery
