/*
 * Matches loaded assets with the callbacks that wait for them. Whoever loads takes a name with
 * TakeResName and passes it with the result to Execute, which offers it to every callback list;
 * the list for the matching asset type then answers its callbacks through the overloads of answer.
 * Callbacks may add or cancel requests while this runs, so the lists are searched afresh after
 * each call.
 */
#include "assets/ProcessData.h"

#include "engine/base/Log.h"

namespace archery {

void answer(const delegateImageLoading& callback, const std::string& name, const AssetObject& asset) {
    callback(false, name, asset.as<Texture>());
}
void answer(const delegateGameObjectLoading& callback, const std::string& name, const AssetObject& asset) {
    callback(false, name, asset.object.get());
}
void answer(const delegateMaterialLoading& callback, const std::string& name, const AssetObject& asset) {
    callback(false, name, asset.as<Material>());
}
void answer(const delegateSoundLoading& callback, const std::string& name, const AssetObject& asset) {
    callback(name, asset.as<AudioClip>());
}
void answer(const delegateAniLoading& callback, const std::string& name, const AssetObject& asset) {
    callback(name, asset.as<AnimationClip>());
}
void answer(const delegateAtlasLoading& callback, const std::string&, const AssetObject& asset) {
    callback(asset.as<UIAtlas>());
}
void answer(const delegateTextLoading& callback, const std::string&, const AssetObject& asset) {
    const auto text = asset.as<TextAsset>();
    // A missing text gives an empty optional, so it differs from a text without content.
    callback(text ? std::optional(text->bytes) : std::nullopt);
}
void answer(const delegateSceneLoading& callback, const std::string& name, const AssetObject&) {
    callback(name);
}

bool ProcessData::IsExistDelegate() const {
    return std::apply([](const auto&... lists) { return (!lists.empty() || ...); }, m_callbacks);
}

ProcessData::ResName ProcessData::TakeResName() {
    // The queue must not be empty here; callers check IsExistResName first.
    const ResName name = std::move(m_listResNames.front());
    m_listResNames.pop_front();
    return name;
}

template <class Callback>
void ProcessData::ExecuteList(std::vector<CallbackData<Callback>>& list, const ResName& name,
                              const AssetObject& asset) {
    constexpr bool isScene = std::is_same_v<Callback, delegateSceneLoading>;
    // Assets of different types may share a name, so the type decides first which list is meant.
    if (name.second != typeid(typename RequestedClass<Callback>::type)) return;
    const auto isMeant = [&](const CallbackData<Callback>& waiting) {
        return isScene || waiting.res_name == name.first;
    };
    // One at a time, because a callback may cancel those after it. Those that it adds wait for the next pass.
    for (auto count = std::ranges::count_if(list, isMeant); count > 0; --count) {
        const auto next = std::ranges::find_if(list, isMeant);
        if (next == list.end()) return;
        // Taken out of the list before the call, so that changes to the vector cannot destroy the
        // callback while it runs.
        const CallbackData<Callback> waiting = std::move(*next);
        list.erase(next);
        try {
            answer(waiting.callback, waiting.file_name, asset);
        } catch (const std::exception& error) {
            log::error("the callback for \"", waiting.file_name, "\" failed: ", error.what());
        }
    }
}

void ProcessData::Execute(const ResName& name, const AssetObject& asset) {
    std::apply([&](auto&... lists) { (ExecuteList(lists, name, asset), ...); }, m_callbacks);
}

void ProcessData::ExecuteAllWithout() {
    // The count is fixed at the start, so names that callbacks add stay queued for a real load.
    for (size_t count = CountResNames(); count > 0 && IsExistResName(); --count) Execute(TakeResName(), nullptr);
}

}  // namespace archery
