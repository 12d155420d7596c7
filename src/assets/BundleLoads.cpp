#include "assets/BundleLoads.h"

#include <algorithm>

#include "assets/AssetManager.h"
#include "engine/base/Log.h"
#include "engine/object/ObjectDocument.h"

namespace archery {

BundleLoads::Data BundleLoads::Find(const std::string& bundle) const {
    const auto found = m_dicCallbackData.find(bundle);
    return found == m_dicCallbackData.end() ? nullptr : found->second;
}

bool BundleLoads::IsWaitingToLoad(const std::string& bundle) const {
    const auto isMeant = [&](const Data& data) { return data && data->bundleName == bundle; };
    return isMeant(m_activatedLoadData) || std::ranges::any_of(m_listBundlesToLoadFirst, isMeant) ||
           std::ranges::any_of(m_listBundlesToLoad, isMeant);
}

void BundleLoads::AnswerWithout(const std::string& bundle) {
    const Data data = Find(bundle);
    if (!data) return;
    Drop(data);  // first, because a callback may request the bundle again
    data->ExecuteAllWithout();
}

void BundleLoads::Drop(const Data& data) {
    if (Find(data->bundleName) == data) m_dicCallbackData.erase(data->bundleName);
    m_listBundlesToLoadFirst.remove(data);
    m_listBundlesToLoad.remove(data);
    if (m_activatedLoadData != data) return;
    m_activatedLoadData.reset();
    m_loading.clear();
    if (!m_manager.isInvoking("IvkSetNextLoad")) m_manager.invokeLater("IvkSetNextLoad", 0, [this] { SetNextLoad(); });
}

void BundleLoads::AddLoadData(const std::string& name, const std::shared_ptr<AssetBundle>& bundle, bool load_first) {
    const Data data = Find(name);
    if (data && data != m_activatedLoadData) {
        data->assetBundle = bundle;
        const bool isInFront = std::ranges::find(m_listBundlesToLoadFirst, data) != m_listBundlesToLoadFirst.end();
        if (!isInFront) {
            m_listBundlesToLoad.remove(data);
            (load_first ? m_listBundlesToLoadFirst : m_listBundlesToLoad).push_back(data);
        }
    }
    SetNextLoad();
}

void BundleLoads::SetNextLoad() {
    if (m_activatedLoadData) return;
    CheckSyncLoad();
    if (!m_activatedLoadData && !(m_listBundlesToLoadFirst.empty() && m_listBundlesToLoad.empty()))
        m_loading.play(&m_manager, LoadAssets());
}

void BundleLoads::CheckSyncLoad() {
    const auto isDirect = [](const Data& data) {
        const auto bundle = data->assetBundle.lock();
        return !data->useAsyncLoad && bundle && bundle->scene().empty();
    };
    for (Queue* queue : {&m_listBundlesToLoadFirst, &m_listBundlesToLoad})
        for (auto next = queue->begin(); (next = std::ranges::find_if(*queue, isDirect)) != queue->end();)
            LoadAssetsDirect(Data(*next));
}

// Answers only the requests that are waiting now. Requests that the callbacks add are left to LoadAssets().
void BundleLoads::LoadAssetsDirect(const Data& data) {
    data->useAsyncLoad = true;
    m_listBundlesToLoadFirst.remove(data);
    m_listBundlesToLoad.remove(data);
    for (size_t count = data->CountResNames(); count > 0 && data->IsExistResName(); --count) {
        const ProcessData::ResName name = data->TakeResName();
        data->Execute(name, TakeAsset(*data, name));
    }
    if (!data->IsExistResName() && Find(data->bundleName) == data) m_dicCallbackData.erase(data->bundleName);
}

Routine BundleLoads::LoadAssets() {
    while (!m_listBundlesToLoadFirst.empty() || !m_listBundlesToLoad.empty()) {
        Queue& queue = m_listBundlesToLoadFirst.empty() ? m_listBundlesToLoad : m_listBundlesToLoadFirst;
        const Data data = m_activatedLoadData = queue.front();
        queue.pop_front();
        while (data->IsExistResName()) {
            const ProcessData::ResName name = data->TakeResName();
            AssetObject asset = TakeAsset(*data, name);
            if (const AssetObject scripted = m_manager.CheckParsingScript(data->bundleName, name.first, asset);
                scripted != asset) {
                asset = scripted;
                co_await nextFrame();
            }
            data->Execute(name, asset);
            if (m_activatedLoadData != data) co_return;  // the last request was cancelled in the meantime
            if (data->IsExistResName()) co_await nextFrame();
        }
        if (Find(data->bundleName) == data) m_dicCallbackData.erase(data->bundleName);
        m_activatedLoadData.reset();
        CheckSyncLoad();
        if (m_activatedLoadData || !m_loading.isRunning()) co_return;  // a callback has started this routine again
    }
}

AssetObject BundleLoads::TakeAsset(const ProcessData& data, const ProcessData::ResName& name) {
    const auto bundle = data.assetBundle.lock();
    if (!bundle) return nullptr;
    if (name.second == typeid(void)) {
        bundle->showScene();
        return nullptr;
    }
    const AssetObject asset = bundle->get(name.second, name.first);
    if (!asset) log::warning("the bundle \"", data.bundleName, "\" has no matching asset \"", name.first, "\"");
    return asset;
}

void BundleLoads::Clear() {
    m_loading.clear();
    m_activatedLoadData.reset();
    m_dicCallbackData.clear();
    m_listBundlesToLoadFirst.clear();
    m_listBundlesToLoad.clear();
    m_manager.cancelInvoke("IvkSetNextLoad");
}

void BundleLoads::ClearExcept(const std::vector<std::string>& bundles) {
    for (const auto& [name, data] : std::map(m_dicCallbackData))
        if (std::ranges::find(bundles, name) == bundles.end()) Drop(data);
}

}  // namespace archery
