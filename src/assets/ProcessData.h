#pragma once

// The callbacks that wait for assets of one bundle, and the assets that still have to be loaded from it.

#include <deque>
#include <memory>
#include <tuple>
#include <typeindex>
#include <vector>

#include "assets/AssetBundle.h"
#include "assets/AssetCallbacks.h"

namespace archery {

// The asset type that each type of callback gets.
template <class Callback>
struct RequestedClass;
template <>
struct RequestedClass<delegateImageLoading> : std::type_identity<Texture> {};
template <>
struct RequestedClass<delegateGameObjectLoading> : std::type_identity<SceneObject> {};
template <>
struct RequestedClass<delegateMaterialLoading> : std::type_identity<Material> {};
template <>
struct RequestedClass<delegateSoundLoading> : std::type_identity<AudioClip> {};
template <>
struct RequestedClass<delegateAniLoading> : std::type_identity<AnimationClip> {};
template <>
struct RequestedClass<delegateAtlasLoading> : std::type_identity<UIAtlas> {};
template <>
struct RequestedClass<delegateTextLoading> : std::type_identity<TextAsset> {};
template <>
struct RequestedClass<delegateSceneLoading> : std::type_identity<void> {};

// Call the callback with the asset, or with null when the asset has another type.
void answer(const delegateImageLoading& callback, const std::string& name, const AssetObject& asset);
void answer(const delegateGameObjectLoading& callback, const std::string& name, const AssetObject& asset);
void answer(const delegateMaterialLoading& callback, const std::string& name, const AssetObject& asset);
void answer(const delegateSoundLoading& callback, const std::string& name, const AssetObject& asset);
void answer(const delegateAniLoading& callback, const std::string& name, const AssetObject& asset);
void answer(const delegateAtlasLoading& callback, const std::string& name, const AssetObject& asset);
void answer(const delegateTextLoading& callback, const std::string& name, const AssetObject& asset);
void answer(const delegateSceneLoading& callback, const std::string& name, const AssetObject& asset);

class ProcessData {
public:
    using ResName = std::pair<std::string, std::type_index>;

    ProcessData(std::string bundle, bool use_async_load)
        : bundleName(std::move(bundle)), useAsyncLoad(use_async_load) {}

    const std::string bundleName;
    bool useAsyncLoad;
    std::weak_ptr<AssetBundle> assetBundle;  // also null when the bundle was cleared

    // The same callback for the same asset counts once.
    template <class Callback>
    void AddCallback(const Callback& callback, const std::string& res_name, const std::string& file_name);
    template <class Callback>
    void CancelCallback(const Callback& callback, const std::string& res_name);
    bool IsExistDelegate() const;  // callbacks are still waiting

    // The assets that still have to be loaded. The type `void` stands for the bundle's scene.
    bool IsExistResName() const { return !m_listResNames.empty(); }
    size_t CountResNames() const { return m_listResNames.size(); }
    ResName TakeResName();

    // Calls all callbacks that wait for this asset. They may make new requests.
    void Execute(const ResName& name, const AssetObject& asset);
    void ExecuteAllWithout();  // calls them without an asset

private:
    template <class Callback>
    struct CallbackData {
        Callback callback;
        std::string res_name;
        std::string file_name;  // as requested
    };
    template <class... Callbacks>
    using Lists = std::tuple<std::vector<CallbackData<Callbacks>>...>;

    template <class Callback>
    void ExecuteList(std::vector<CallbackData<Callback>>& list, const ResName& name, const AssetObject& asset);

    std::deque<ResName> m_listResNames;
    Lists<delegateAniLoading, delegateGameObjectLoading, delegateImageLoading, delegateSoundLoading,
          delegateSceneLoading, delegateAtlasLoading, delegateTextLoading, delegateMaterialLoading>
        m_callbacks;
};

template <class Callback>
void ProcessData::AddCallback(const Callback& callback, const std::string& res_name, const std::string& file_name) {
    const ResName name{res_name, typeid(typename RequestedClass<Callback>::type)};
    if (std::ranges::find(m_listResNames, name) == m_listResNames.end()) m_listResNames.push_back(name);
    auto& list = std::get<std::vector<CallbackData<Callback>>>(m_callbacks);
    const bool isKnown = std::ranges::any_of(
        list, [&](const auto& waiting) { return waiting.callback == callback && waiting.res_name == res_name; });
    if (!isKnown) list.push_back({callback, res_name, file_name});
}

template <class Callback>
void ProcessData::CancelCallback(const Callback& callback, const std::string& res_name) {
    std::erase_if(std::get<std::vector<CallbackData<Callback>>>(m_callbacks),
                  [&](const auto& waiting) { return waiting.callback == callback && waiting.res_name == res_name; });
}

}  // namespace archery
