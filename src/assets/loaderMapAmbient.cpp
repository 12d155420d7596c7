/*
 * Fetches the sound object in two stages: first the object from its bundle, then the sounds that
 * its component data names. OnCompleteLoad copies the object and hands it to m_sounds, whose
 * CompletePostLoad leads to finish. Without an object or further sounds, finish follows at once.
 * Only one request exists at a time, since a new one clears the old.
 */
#include "assets/loaderMapAmbient.h"

#include "assets/AssetManager.h"

namespace archery {

std::string loaderMapAmbient::Sounds::GetPostAssetFileNameFormat(std::type_index, const std::string& res_name) {
    return AssetManager::Instance()->FindFullAssetNameFromLookup(res_name, "");
}

void loaderMapAmbient::GetAmbientSoundData(const delegateMapAmbientCallback& callback, const std::string& asset_id) {
    Clear();
    m_callback = callback;
    m_target = asset_id;
    ResourceManager::LoadVolatileAssetBundle(asset_id, AssetEnum::MapAmbSetting, SaveFlag::Global,
                                             {this, &loaderMapAmbient::OnCompleteLoad});
}

void loaderMapAmbient::OnCompleteLoad(bool is_default, const std::string& name, AssetEnum, const AssetObject& obj) {
    // Skips the early call that brings no asset yet, and answers for a target that is no longer
    // wanted.
    if (is_default || name != m_target) return;
    if (obj.object) {
        m_objResult = SceneObject::instantiate(*obj.object);
        if (m_sounds.CheckScriptData({m_objResult})) return m_sounds.LoadPostAsset(true, SaveFlag::Ingame, true);
    }
    finish();
}

void loaderMapAmbient::finish() {
    // The members are emptied before the call, so that the callback may start a new request and a
    // later Clear does not destroy the caller's object.
    const auto callback = std::exchange(m_callback, {});
    const std::string target = std::exchange(m_target, {});
    SceneObject* result = std::exchange(m_objResult, nullptr).get();
    callback(false, target, result);
}

void loaderMapAmbient::Clear() {
    // Once the copy exists, the bundle has answered and there is no request left to cancel.
    if (m_callback && !m_objResult)
        ResourceManager::AssetBundleCancelReserve(m_target, AssetEnum::MapAmbSetting,
                                                  {this, &loaderMapAmbient::OnCompleteLoad});
    m_sounds.Clear();
    m_callback = {};
    m_target.clear();
    if (m_objResult) m_objResult->destroy();
    m_objResult = nullptr;
}

}  // namespace archery
