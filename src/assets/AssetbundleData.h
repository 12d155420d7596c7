#pragma once

// A bundle that stays loaded, and why.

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

    // Ends the bundle, its scene and the objects that were made of it for everybody.
    void Clear();

    // Its objects are to get their component data.
    void ReadyToParseScript() {
        if (!m_dicScriptedObject) m_dicScriptedObject.emplace();
    }
    // With `get_cloned`, objects of such a bundle are given once they have their data.
    AssetObject GetAsset(std::type_index type, const std::string& res_name, int save_flag, bool get_cloned);
    // The object with its component data, or the original itself when it has none.
    AssetObject CheckParsingScript(const std::string& res_name, const AssetObject& origin_asset, SceneObject* parent);

private:
    std::optional<std::map<std::string, Ref<SceneObject>>> m_dicScriptedObject;  // none: it has no data
};

}  // namespace archery
