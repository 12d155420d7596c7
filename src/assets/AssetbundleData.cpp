/*
 * Hands out the objects of one bundle, either as originals or as shared copies that carry
 * component data. Until ReadyToParseScript creates m_dicScriptedObject, no copies are made. After
 * that, CheckParsingScript adds one entry per name and GetAsset reads it.
 */
#include "assets/AssetbundleData.h"

#include "assets/AssetIOUtil.h"
#include "engine/object/World.h"

namespace archery {

void AssetbundleData::Clear() {
    if (!bundle) return;
    if (m_dicScriptedObject)
        for (const auto& [name, copy] : *m_dicScriptedObject)
            if (copy) copy->destroyNow();
    m_dicScriptedObject.reset();
    if (!bundle->scene().empty()) world().unloadScene(bundle->scene());
    bundle.reset();
}

AssetObject AssetbundleData::GetAsset(std::type_index type, const std::string& res_name, int save_flag,
                                      bool get_cloned) {
    if (!bundle) return nullptr;
    saveFlag |= save_flag;
    if (get_cloned && type == typeid(SceneObject)) {
        if (!m_dicScriptedObject) return nullptr;
        const auto known = m_dicScriptedObject->find(res_name);
        if (known == m_dicScriptedObject->end()) return nullptr;  // BundleLoads will create it
        // A null entry means that the name was checked and has no live copy, so the original is
        // the answer.
        if (known->second) return known->second.get();
    }
    return bundle->get(type, res_name);
}

AssetObject AssetbundleData::CheckParsingScript(const std::string& res_name, const AssetObject& origin_asset,
                                                SceneObject* parent) {
    if (!m_dicScriptedObject || !origin_asset.object) return origin_asset;
    // The null entry is stored first and stays if the check fails, so that later calls return the
    // original without another attempt.
    const auto [stored, isNew] = m_dicScriptedObject->try_emplace(res_name);
    if (!isNew) return stored->second ? AssetObject(stored->second.get()) : origin_asset;

    SceneObject* copy = SceneObject::instantiate(*origin_asset.object, parent);
    copy->setActive(false);
    if (!AssetIOUtil::CheckScriptData(nullptr, copy)) {
        copy->destroyNow();
        return origin_asset;
    }
    stored->second = copy;
    return copy;
}

}  // namespace archery
