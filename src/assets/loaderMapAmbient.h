#pragma once

// Loads the object that plays the ambient sounds of a hunting ground. Its components are described by component data
// (AssetIOUtil.h), and the sounds that they name are loaded, too.

#include "assets/BaseAssetLoaderWithScriptData.h"
#include "assets/ResourceManager.h"
#include "assets/loaderBase.h"

namespace archery {

using delegateMapAmbientCallback = Delegate<bool /*is_default*/, const std::string& /*name*/, SceneObject*>;

class loaderMapAmbient : public loaderBase {
public:
    // The caller gets its own copy of the object, inactive, or null when there is no such asset.
    void GetAmbientSoundData(const delegateMapAmbientCallback& callback, const std::string& asset_id);
    bool IsLoadComplete() override { return !m_callback; }
    void Clear() override;

private:
    class Sounds : public BaseAssetLoaderWithScriptData {
    public:
        explicit Sounds(loaderMapAmbient& owner) : m_owner(owner) {}

    private:
        std::string GetPostAssetFileNameFormat(std::type_index type, const std::string& res_name) override;
        bool IsLoadFromResourcesDirectly(std::type_index, const std::string&) override { return false; }
        std::string GetPostAssetFilePathInResources(std::type_index, const std::string&) override { return {}; }
        void CompletePostLoad() override { m_owner.finish(); }

        loaderMapAmbient& m_owner;
    };

    void OnCompleteLoad(bool is_default, const std::string& name, AssetEnum type, const AssetObject& obj);
    void finish();

    delegateMapAmbientCallback m_callback;
    std::string m_target;
    Ref<SceneObject> m_objResult;
    Sounds m_sounds{*this};
};

}  // namespace archery
