#pragma once

// Shows the hunt's short effects. Each kind has a template and a pool of copies, which are used again
// as soon as they are off. Copies that hang on an animal die with it and leave the pool.

#include <map>

#include "core/CommonDefine.h"
#include "core/EffectLifeTime.h"
#include "core/MonoSingleton.h"

namespace archery {

class EffectManager : public MonoObjectSingleton<EffectManager> {
public:
    using EffectTypes = CommonDefine::EffectTypes;

    // All answer none when the kind has no template.
    EffectLifeTime* ShowEffect(EffectTypes type, Transform* parent, Vec3 pos, Vec3 scale, Vec3 Rotate);
    EffectLifeTime* ShowEffect(EffectTypes type, Vec3 pos);  // in the world
    EffectLifeTime* ShowEffect(EffectTypes type, Transform* parent);

    // Shows every kind once, out of sight and silently, so that its first hit needs no loading.
    void PreLoadEffect();
    // Switches off all effects of the kind, or those on this parent.
    void DisableEffect(EffectTypes type, const Transform* parent = nullptr);
    void Clear();  // after a match
    FIELDS(EffectManager, m_Effects)

private:
    EffectLifeTime* obtain(EffectTypes type);
    EffectLifeTime* make(EffectTypes type);
    Routine preLoad();

    std::vector<Ref<EffectLifeTime>> m_Effects;  // templates by EffectTypes
    std::map<EffectTypes, std::vector<Ref<EffectLifeTime>>> m_EffectUse;
    RoutineSlot m_PreLoadCoroutine;
};

}  // namespace archery
