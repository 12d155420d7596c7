/*
 * Lends out effect copies by type. ShowEffect() takes an inactive copy from the pool or has make()
 * create one, places it and activates it. The copy becomes available again simply by being
 * inactive, whether its lifetime ran out or DisableEffect() was called, so no explicit return is
 * needed.
 */
#include "core/EffectManager.h"

#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(EffectManager);

EffectLifeTime* EffectManager::make(EffectTypes type) {
    const auto index = static_cast<size_t>(type);
    if (index >= m_Effects.size() || !m_Effects[index]) return nullptr;
    SceneObject* copy = SceneObject::instantiate(m_Effects[index]->object(), &object());
    auto* effect = copy->getComponent<EffectLifeTime>();
    // Must precede SetActive(false), which uses the return parent to put the new copy under this
    // object with a neutral local transform.
    effect->setReturnParent(&object());
    effect->SetActive(false);
    m_EffectUse[type].push_back(effect);
    return effect;
}

EffectLifeTime* EffectManager::obtain(EffectTypes type) {
    if (const auto pool = m_EffectUse.find(type); pool != m_EffectUse.end()) {
        // Drops the references to destroyed copies first, so the loop can dereference each
        // remaining one.
        std::erase(pool->second, nullptr);
        for (const auto& effect : pool->second)
            if (!effect->activeSelf()) return effect.get();
    }
    return make(type);
}

EffectLifeTime* EffectManager::ShowEffect(EffectTypes type, Transform* parent, Vec3 pos, Vec3 scale, Vec3 Rotate) {
    EffectLifeTime* effect = obtain(type);
    if (!effect) return nullptr;
    SceneObject& shown = effect->object();
    // The parent comes first because the values that follow are relative to it.
    shown.setParent(parent, false);
    shown.setLocalPosition(pos);
    shown.setLocalScale(scale);
    shown.setLocalEulerAngles(Rotate);
    effect->SetActive(true);
    return effect;
}

EffectLifeTime* EffectManager::ShowEffect(EffectTypes type, Transform* parent) {
    return ShowEffect(type, parent, Vec3(0), Vec3(1), Vec3(0));
}

EffectLifeTime* EffectManager::ShowEffect(EffectTypes type, Vec3 pos) {
    EffectLifeTime* effect = obtain(type);
    if (!effect) return nullptr;
    effect->object().setPosition(pos);
    effect->SetActive(true);
    return effect;
}

void EffectManager::PreLoadEffect() {
    m_PreLoadCoroutine.play(this, preLoad());
}

Routine EffectManager::preLoad() {
    constexpr Vec3 HidePosition(0, -10000, 0);
    std::vector<EffectTypes> shown;
    for (int kind = 0; kind < static_cast<int>(EffectTypes::Max); ++kind) {
        const auto type = static_cast<EffectTypes>(kind);
        // A type that already has a pool has been made before and needs no preloading.
        if (m_EffectUse.contains(type)) continue;
        // silence() has to follow the activation, which clears the flag, and precede the first
        // update, which would start the sounds.
        if (EffectLifeTime* effect = ShowEffect(type, HidePosition)) effect->silence();
        shown.push_back(type);
    }
    // Leaves the effects active into the next frame before they are put back.
    co_await nextFrame();
    for (const EffectTypes type : shown) DisableEffect(type);
}

void EffectManager::DisableEffect(EffectTypes type, const Transform* parent) {
    const auto pool = m_EffectUse.find(type);
    if (pool == m_EffectUse.end()) return;
    for (const auto& effect : pool->second)
        if (effect && (!parent || effect->object().parent() == parent)) effect->SetActive(false);
}

void EffectManager::Clear() {
    m_PreLoadCoroutine.clear();
    // Empties the member before the loop, so the map holds no copies that are being destroyed.
    for (const auto& [type, pool] : std::exchange(m_EffectUse, {})) {
        for (const auto& effect : pool) {
            if (!effect) continue;
            effect->SetActive(false);
            effect->object().destroy();
        }
    }
}

}  // namespace archery
