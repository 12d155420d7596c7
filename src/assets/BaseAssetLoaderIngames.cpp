/*
 * Requests assets through AssetManager and keeps the running requests in m_listPreDownload until
 * their callbacks arrive. All three callbacks end in finishRequest, which removes the name and,
 * once the list is empty, starts DelayedFunc to report the end. The loaded content itself is
 * ignored here. A request that LoadAsset skips leads to no callback, so m_callbackEnd stays silent
 * if nothing had to be loaded.
 */
#include "assets/BaseAssetLoaderIngames.h"

#include <algorithm>

#include "assets/AssetManager.h"

namespace archery {

bool BaseAssetLoaderIngames::NeedCaching(const std::string& bundle_name) const {
    return !bundle_name.empty() && !AssetManager::Instance()->IsPreCached(bundle_name);
}

void BaseAssetLoaderIngames::LoadAsset(const std::string& res_name, IngameAssetType type, bool use_async, int save_type,
                                       bool parse_attached_script) {
    AssetManager& assets = *AssetManager::Instance();
    std::string bundle, asset, base;
    if (type == IngameAssetType::None || !AssetManager::GetBundleNames(res_name, bundle, asset, base)) return;
    const std::pair request(type, res_name);
    if (std::ranges::find(m_listPreDownload, request) != m_listPreDownload.end()) return;
    // Skipped only if both the base and the bundle are cached already or have no name; one that is
    // not cached is enough to load.
    if (!NeedCaching(base) && !NeedCaching(bundle)) return;
    // Entered before the load starts, because a callback that runs at once must find the request
    // to remove it.
    m_listPreDownload.push_back(request);
    if (type == IngameAssetType::Scene)
        assets.LoadScene(res_name, save_type, {this, &BaseAssetLoaderIngames::OnLoaded_Scene}, use_async, false,
                         parse_attached_script);
    else if (type == IngameAssetType::GameObject)
        assets.LoadGameObject(res_name, save_type, {this, &BaseAssetLoaderIngames::OnLoaded_GameObj},
                              parse_attached_script, false, use_async);
    else
        assets.LoadImage(res_name, save_type, {this, &BaseAssetLoaderIngames::OnLoaded_Tex}, false, use_async);
}

void BaseAssetLoaderIngames::OnLoaded_Tex(bool, const std::string& res_name, TexturePointer) {
    finishRequest(res_name);
}
void BaseAssetLoaderIngames::OnLoaded_GameObj(bool, const std::string& res_name, SceneObject*) {
    finishRequest(res_name);
}
void BaseAssetLoaderIngames::OnLoaded_Scene(const std::string& name) {
    finishRequest(name);
}

void BaseAssetLoaderIngames::finishRequest(const std::string& name) {
    std::erase_if(m_listPreDownload, [&](const auto& request) { return request.second == name; });
    // While DelayedFunc is waiting, further finished requests must not start it again.
    if (m_listPreDownload.empty() && !m_enumDelayed.isRunning())
        m_enumDelayed.play(AssetManager::Instance(), DelayedFunc());
}

// Waits a frame, so that several requests in a row lead to only one call.
Routine BaseAssetLoaderIngames::DelayedFunc() {
    // The routine is played on AssetManager, not on this loader, so the loader may be gone after
    // the wait. The weak reference then reads as null.
    const Ref<BaseAssetLoaderIngames> self = this;
    co_await nextFrame();
    // A request added during the wait fills the list again. The call is then left to the
    // DelayedFunc that starts when that request is finished.
    if (self && m_listPreDownload.empty() && m_callbackEnd) m_callbackEnd();
}

void BaseAssetLoaderIngames::AttachProgress(std::function<void(float)> callback_progress) {
    std::vector<std::string> names;
    for (const auto& [type, name] : m_listPreDownload) names.push_back(name);
    m_progress.CheckPreloadState(names, std::move(callback_progress));
}

void BaseAssetLoaderIngames::Clear() {
    AssetManager& assets = *AssetManager::Instance();
    m_progress.Clear();
    // The member list is emptied first, so a callback during the cancelling cannot change the list
    // that is being walked.
    for (const auto& [type, name] : std::exchange(m_listPreDownload, {})) {
        if (type == IngameAssetType::Scene)
            assets.CancelReserve(name, delegateSceneLoading(this, &BaseAssetLoaderIngames::OnLoaded_Scene));
        else if (type == IngameAssetType::GameObject)
            assets.CancelReserve(name, delegateGameObjectLoading(this, &BaseAssetLoaderIngames::OnLoaded_GameObj));
        else
            assets.CancelReserve(name, delegateImageLoading(this, &BaseAssetLoaderIngames::OnLoaded_Tex));
    }
    m_enumDelayed.clear();
    m_callbackEnd = nullptr;
}

}  // namespace archery
