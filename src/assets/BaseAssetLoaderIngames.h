#pragma once

// Loads several assets of the hunt ahead and tells once when all of them were answered.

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

    // Nothing happens for an asset that lies in the cache or is awaited already.
    void LoadAsset(const std::string& res_name, IngameAssetType type, bool use_async, int save_type,
                   bool parse_attached_script);
    void AttachProgress(std::function<void(float)> callback_progress);
    void Clear();  // takes all requests back; nobody is told

private:
    bool NeedCaching(const std::string& bundle_name) const;
    void OnLoaded_Tex(bool is_default, const std::string& res_name, TexturePointer tex);
    void OnLoaded_GameObj(bool is_default, const std::string& res_name, SceneObject* obj);
    void OnLoaded_Scene(const std::string& name);
    void answered(const std::string& name);
    Routine DelayedFunc();

    std::vector<std::pair<IngameAssetType, std::string>> m_listPreDownload;  // awaited, by full name
    RoutineSlot m_enumDelayed;
    AssetDownloadChecker m_progress;
};

}  // namespace archery
