/*
 * Completes a request as soon as it is made, without waiting for a scene. LoadAsync only sets the
 * state, and LoadPreset calls back with an empty name and null before it returns.
 */
#include "assets/loaderMap.h"

namespace archery {

struct loaderMap::loadData {};

loaderMap::loaderMap() = default;
loaderMap::~loaderMap() = default;
void loaderMap::LoadAsync(const std::string&, bool, std::vector<Ref<Light>>*) {
    m_LoadState = LoadState::Complete;
}
bool loaderMap::IsLoadComplete() {
    return m_LoadState == LoadState::Complete;
}
bool loaderMap::IsLoadFailed() const {
    // An empty scene name means failure only after completion; before that it says nothing.
    return m_LoadState == LoadState::Complete && m_loadedScene.empty();
}
float loaderMap::GetProgress() const {
    return 0;
}
void loaderMap::LoadPreset(const delegatePresetCallback& callback, const CRefStage*, bool) {
    callback("", nullptr);
}
std::shared_ptr<AudioClip> loaderMap::GetLoadedBGMClip(bool is_bgm) const {
    return is_bgm ? m_clipBGM : m_clipAmb;
}
void loaderMap::Clear() {
    m_LoadState = LoadState::Null;
}
std::vector<std::string> loaderMap::GetAssetListToLoad(const std::string&) {
    return {};
}

}  // namespace archery
