#pragma once

// Components with extra data, which the authors of bundles add to their objects.

#include "engine/object/Component.h"
#include "engine/object/Resources.h"

namespace archery {

using namespace engine;

// A text and the assets that it refers to. The text is either component data (AssetIOUtil.h) or loader data
// (AssetLoaderData.h). The code that reads the text destroys the component.
class AssetBundleEtcData : public Component {
public:
    std::vector<Ref<SceneObject>> objLists;
    std::string ScriptData;
    std::vector<std::shared_ptr<Asset>> objAttached;
    FIELDS(AssetBundleEtcData, objLists, ScriptData, objAttached)

    // The name of an attached asset as used in the text: without its folder.
    static std::string_view NameOf(const Asset& asset) {
        return std::string_view(asset.name).substr(asset.name.rfind('/') + 1);
    }
};

class AssetBundleAttachedData : public Component {
public:
    std::vector<std::shared_ptr<Asset>> objAttached;
    FIELDS(AssetBundleAttachedData, objAttached)
    const std::vector<std::shared_ptr<Asset>>& GetAttachedAssetData() const { return objAttached; }
};

class AssetBundleStringData : public Component {
public:
    std::string m_stringData;
    FIELDS(AssetBundleStringData, m_stringData)
    const std::string& GetAttachedAssetData() const { return m_stringData; }
};

class AssetBundleNamedStringData : public Component {
public:
    std::string m_strName, m_stringData;
    FIELDS(AssetBundleNamedStringData, m_strName, m_stringData)
    const std::string& GetName() const { return m_strName; }
    const std::string& GetAttachedAssetData() const { return m_stringData; }
};

}  // namespace archery
