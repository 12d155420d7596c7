#pragma once

// Loads several assets for the hunt in advance, and calls back once when all requests have been answered.

#include <functional>
#include <string>
#include <vector>

#include "assets/AssetCallbacks.h"
#include "assets/AssetDownloadChecker.h"
#include "engine/object/Routine.h"

namespace archery {

class BaseAssetLoaderIngames : public Tracked {
public:
    enum class IngameAssetType { None, Scene, GameObject, Texture };

    std::function<void()> m_callbackEnd;

    // Does nothing for an asset that is already cached or requested.
    void LoadAsset(const std::string& res_name, IngameAssetType type, bool use_async, int save_type,
                   bool parse_attached_script);
    void AttachProgress(std::function<void(float)> callback_progress);
    void Clear();  // cancels all requests; no callback is called

private:
    bool NeedCaching(const std::string& bundle_name) const;
    void OnLoaded_Tex(bool is_default, const std::string& res_name, TexturePointer tex);
    void OnLoaded_GameObj(bool is_default, const std::string& res_name, SceneObject* obj);
    void OnLoaded_Scene(const std::string& name);
    void finishRequest(const std::string& name);
    Routine DelayedFunc();

    std::vector<std::pair<IngameAssetType, std::string>> m_listPreDownload;  // running requests, by full name
    RoutineSlot m_enumDelayed;
    AssetDownloadChecker m_progress;
};

}  // namespace archery
