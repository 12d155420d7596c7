/*
 * Requests one texture at a time for a widget and keeps its name, so that Clear can cancel the
 * request with the same name and callback.
 */
#include "assets/AssetLoaderImage.h"

#include "assets/AssetManager.h"
#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(AssetLoaderImage);

void AssetLoaderImage::awake() {
    if (!texTarget) texTarget = object().getComponent<UITexture>();
}

void AssetLoaderImage::SetUIImageNoDefault(const std::string& name, int save_type, bool load_first, bool makepixel) {
    // Without this, the answer to an earlier request could arrive later and replace the new
    // texture.
    Clear(false);
    // Both members are set before the request, because the callback may run inside LoadImage and
    // reads m_isMakePixel.
    m_filename = name;
    m_isMakePixel = makepixel;
    AssetManager::Instance()->LoadImage(name, save_type, {this, &AssetLoaderImage::OnResCallbackImg}, load_first, true);
}

void AssetLoaderImage::Clear(bool clear_target) {
    if (m_filename.empty()) return;
    AssetManager::Instance()->CancelReserve(m_filename,
                                            delegateImageLoading(this, &AssetLoaderImage::OnResCallbackImg));
    m_filename.clear();
    if (clear_target && texTarget) texTarget->mainTexture = nullptr;
}

void AssetLoaderImage::OnResCallbackImg(bool, const std::string&, TexturePointer tex) {
    if (!texTarget) return;
    texTarget->object().setActive(tex != nullptr);
    if (!tex) return;
    texTarget->mainTexture = tex;
    if (m_isMakePixel) texTarget->MakePixelPerfect();
}

}  // namespace archery
