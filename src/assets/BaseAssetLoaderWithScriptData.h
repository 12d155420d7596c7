#pragma once

// Applies component data to objects (AssetIOUtil.h) and loads the assets that the data names, one after the other.
// Derived classes know where these assets are.

#include <optional>

#include "assets/AssetCallbacks.h"
#include "assets/AssetIOUtil.h"
#include "assets/BaseAssetLoader.h"

namespace archery {

class BaseAssetLoaderWithScriptData : public BaseAssetLoader {
public:
    bool CheckScriptData(const std::vector<Ref<SceneObject>>& roots);
    void LoadPostAsset(bool load_async, int save_flag, bool load_first);
    virtual void Clear();  // also cancels the running request

protected:
    // Returns the full name of an asset, or "" to skip it.
    virtual std::string GetPostAssetFileNameFormat(std::type_index type, const std::string& res_name) = 0;
    virtual bool IsLoadFromResourcesDirectly(std::type_index type, const std::string& res_name) = 0;
    virtual std::string GetPostAssetFilePathInResources(std::type_index type, const std::string& res_name) = 0;
    virtual void CompletePostLoad() {}

private:
    void SetNextPostBundleLoad();
    void LoadAssetData();
    void OnResAudioCallback(const std::string& name, std::shared_ptr<AudioClip> clip);
    void OnResAnimationCallback(const std::string& name, std::shared_ptr<AnimationClip> clip);
    void OnResTextureCallback(bool is_default, const std::string& name, TexturePointer tex);
    void apply(const std::shared_ptr<Asset>& asset);

    AssetIOUtil::LaterList m_listPostAssetInfo;
    std::optional<PostLoadingAssetInfo> m_activatedPostAssetInfo;
    std::string m_post_asset_filename;
    bool m_bPostLoadFirst = false, m_bPostAsyncLoad = false;
    int m_nPostSaveFlag = 0;
    bool m_isRequesting = false;
};

}  // namespace archery
