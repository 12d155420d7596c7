/*
 * Works through the assets that component data asks for, one request at a time. CheckScriptData
 * collects them in m_listPostAssetInfo, so it has to come before LoadPostAsset, which starts the
 * work. SetNextPostBundleLoad takes the next entry and LoadAssetData requests it; the callback
 * passes the result to apply, which assigns it and moves on. CompletePostLoad is called when
 * nothing is left.
 */
#include "assets/BaseAssetLoaderWithScriptData.h"

#include "assets/AssetManager.h"

namespace archery {

bool BaseAssetLoaderWithScriptData::CheckScriptData(const std::vector<Ref<SceneObject>>& roots) {
    return AssetIOUtil::CheckScriptData(&m_listPostAssetInfo, roots);
}

void BaseAssetLoaderWithScriptData::LoadPostAsset(bool load_async, int save_flag, bool load_first) {
    m_bPostAsyncLoad = load_async;
    m_nPostSaveFlag = save_flag;
    m_bPostLoadFirst = load_first;
    // Assets in the resources need no request: they are applied here and leave the list. One with
    // an empty path leaves it without being applied.
    std::erase_if(m_listPostAssetInfo, [this](const PostLoadingAssetInfo& info) {
        if (!IsLoadFromResourcesDirectly(info.asset_type, info.asset_name)) return false;
        const std::string path = GetPostAssetFilePathInResources(info.asset_type, info.asset_name);
        // This call must not touch m_listPostAssetInfo, because erase_if is walking through it.
        if (!path.empty()) AssetIOUtil::ApplyLoadedAsset(info, resources().find(info.asset_type, path));
        return true;
    });
    SetNextPostBundleLoad();
}

// Callbacks that run at once only continue this loop. Otherwise they would call this function recursively.
void BaseAssetLoaderWithScriptData::SetNextPostBundleLoad() {
    if (m_isRequesting) return;
    m_isRequesting = true;
    // The loop goes on as long as requests are answered at once or entries are skipped. It stops
    // at the first request that has to wait, and apply starts it again.
    while (!m_activatedPostAssetInfo && !m_listPostAssetInfo.empty()) {
        const PostLoadingAssetInfo next = m_listPostAssetInfo.front();
        m_listPostAssetInfo.erase(m_listPostAssetInfo.begin());
        m_post_asset_filename = GetPostAssetFileNameFormat(next.asset_type, next.asset_name);
        if (m_post_asset_filename.empty()) continue;
        m_activatedPostAssetInfo = next;
        LoadAssetData();
    }
    m_isRequesting = false;
    // An active request means that the loop stopped to wait, not that the work is done.
    if (!m_activatedPostAssetInfo) CompletePostLoad();
}

void BaseAssetLoaderWithScriptData::LoadAssetData() {
    using Self = BaseAssetLoaderWithScriptData;
    AssetManager& assets = *AssetManager::Instance();
    // Copied, because a callback that runs at once resets m_activatedPostAssetInfo during the load
    // call.
    const std::type_index type = m_activatedPostAssetInfo->asset_type;
    const std::string name = m_post_asset_filename;
    if (type == typeid(AudioClip))
        assets.LoadSound(name, m_nPostSaveFlag, {this, &Self::OnResAudioCallback}, m_bPostLoadFirst);
    else if (type == typeid(AnimationClip))
        assets.LoadAni(name, m_nPostSaveFlag, {this, &Self::OnResAnimationCallback}, m_bPostLoadFirst);
    else if (type == typeid(Texture))
        assets.LoadImage(name, m_nPostSaveFlag, {this, &Self::OnResTextureCallback}, m_bPostLoadFirst,
                         m_bPostAsyncLoad);
    else
        m_activatedPostAssetInfo.reset();  // fonts cannot be loaded from bundles
}

void BaseAssetLoaderWithScriptData::OnResAudioCallback(const std::string&, std::shared_ptr<AudioClip> clip) {
    apply(clip);
}
void BaseAssetLoaderWithScriptData::OnResAnimationCallback(const std::string&, std::shared_ptr<AnimationClip> clip) {
    apply(clip);
}
void BaseAssetLoaderWithScriptData::OnResTextureCallback(bool is_default, const std::string&, TexturePointer tex) {
    // A default texture is not applied, and the request stays active, so the queue does not move
    // on.
    if (!is_default) apply(tex);
}

void BaseAssetLoaderWithScriptData::apply(const std::shared_ptr<Asset>& asset) {
    // The active entry is taken out before it is applied; otherwise SetNextPostBundleLoad would
    // still see a running request.
    if (const auto target = std::exchange(m_activatedPostAssetInfo, std::nullopt))
        AssetIOUtil::ApplyLoadedAsset(*target, asset, m_listPostAssetInfo);
    SetNextPostBundleLoad();
}

void BaseAssetLoaderWithScriptData::Clear() {
    using Self = BaseAssetLoaderWithScriptData;
    if (const auto target = std::exchange(m_activatedPostAssetInfo, std::nullopt)) {
        AssetManager& assets = *AssetManager::Instance();
        // Cancelling needs the same file name and callback as the request in LoadAssetData. The
        // last branch is for textures, since other types never stay active.
        if (target->asset_type == typeid(AudioClip))
            assets.CancelReserve(m_post_asset_filename, delegateSoundLoading(this, &Self::OnResAudioCallback));
        else if (target->asset_type == typeid(AnimationClip))
            assets.CancelReserve(m_post_asset_filename, delegateAniLoading(this, &Self::OnResAnimationCallback));
        else
            assets.CancelReserve(m_post_asset_filename, delegateImageLoading(this, &Self::OnResTextureCallback));
    }
    m_listPostAssetInfo.clear();
    m_bPostLoadFirst = m_bPostAsyncLoad = false;
    m_nPostSaveFlag = 0;
}

}  // namespace archery
