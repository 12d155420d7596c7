#pragma once

// A loaded bundle, and the reasons to keep it loaded.

#include <map>
#include <memory>
#include <optional>

#include "assets/AssetBundle.h"

namespace archery {

class AssetbundleData {
public:
    std::shared_ptr<AssetBundle> bundle;
    int version = 0;
    int saveFlag = 0;

    // Unloads the bundle and its scene, and destroys the shared copies of its objects.
    void Clear();

    // From now on, the bundle's objects get their component data.
    void ReadyToParseScript() {
        if (!m_dicScriptedObject) m_dicScriptedObject.emplace();
    }
    // With `get_cloned`, objects of such a bundle are returned only once they have their component data.
    AssetObject GetAsset(std::type_index type, const std::string& res_name, int save_flag, bool get_cloned);
    // Returns the copy of the object that has its component data, or the original when there is no data for it.
    AssetObject CheckParsingScript(const std::string& res_name, const AssetObject& origin_asset, SceneObject* parent);

private:
    std::optional<std::map<std::string, Ref<SceneObject>>> m_dicScriptedObject;  // nullopt: objects need no such data
};

}  // namespace archery
