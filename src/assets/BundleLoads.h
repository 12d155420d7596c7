#pragma once

// Loads assets from downloaded bundles and passes them to the waiting callbacks. One bundle at a time, those marked
// load-first before the others. Requests without `use_async_load`, such as those for sounds and clips, are answered at
// once, all others one per frame.

#include <list>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "assets/ProcessData.h"
#include "engine/object/Routine.h"

namespace archery {

class AssetManager;

class BundleLoads {
public:
    explicit BundleLoads(AssetManager& manager) : m_manager(manager) {}

    template <class Callback>
    void AddCallback(const std::string& bundle, bool use_async_load, const Callback& callback,
                     const std::string& res_name, const std::string& file_name) {
        auto& data = m_dicCallbackData[bundle];
        if (!data) data = std::make_shared<ProcessData>(bundle, use_async_load);
        data->AddCallback(callback, res_name, file_name);
    }
    template <class Callback>
    void CancelCallback(const std::string& bundle, const Callback& callback, const std::string& res_name) {
        const auto data = Find(bundle);
        if (!data) return;
        data->CancelCallback(callback, res_name);
        if (!data->IsExistDelegate()) Drop(data);
    }
    // Called when the bundle is not available: all waiting callbacks get no asset.
    void AnswerWithout(const std::string& bundle);

    // Called when the bundle is available. The manager decides how long it stays loaded.
    void AddLoadData(const std::string& name, const std::shared_ptr<AssetBundle>& bundle, bool load_first);
    void SetNextLoad();
    bool IsWaitingToLoad(const std::string& bundle) const;  // or being loaded

    void Clear();
    void ClearExcept(const std::vector<std::string>& bundles);

private:
    using Data = std::shared_ptr<ProcessData>;
    using Queue = std::list<Data>;

    Data Find(const std::string& bundle) const;
    void Drop(const Data& data);
    void CheckSyncLoad();
    void LoadAssetsDirect(const Data& data);
    Routine LoadAssets();
    AssetObject TakeAsset(const ProcessData& data, const ProcessData::ResName& name);

    AssetManager& m_manager;
    std::map<std::string, Data> m_dicCallbackData;
    Queue m_listBundlesToLoadFirst;
    Queue m_listBundlesToLoad;
    Data m_activatedLoadData;
    RoutineSlot m_loading;
};

}  // namespace archery
