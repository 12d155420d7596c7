#pragma once

// The blood of a hit on an animal: a splash that dries in real time, red or white as the player wishes.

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
