#pragma once

// Shows the short effects of the hunt. Each type has a template and a pool of copies; inactive copies are used again.
// Copies that are attached to an animal are destroyed with it and leave the pool.

#include <map>

#include "core/CommonDefine.h"
#include "core/EffectLifeTime.h"
#include "core/MonoSingleton.h"

namespace archery {

class EffectManager : public MonoObjectSingleton<EffectManager> {
public:
    using EffectTypes = CommonDefine::EffectTypes;

    // All return null when the type has no template.
    EffectLifeTime* ShowEffect(EffectTypes type, Transform* parent, Vec3 pos, Vec3 scale, Vec3 Rotate);
    EffectLifeTime* ShowEffect(EffectTypes type, Vec3 pos);  // position in the world
    EffectLifeTime* ShowEffect(EffectTypes type, Transform* parent);

    // Shows every type once, out of sight and without sound, so that the first hit does not have to load it.
    void PreLoadEffect();
    // Deactivates all effects of the type, or only those attached to `parent`.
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
