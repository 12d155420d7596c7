#pragma once

// A place that assets come from, each by its name without extension and by its kind: the built-in content,
// or a bundle. What was loaded stays until releaseUnused() or clear(). A kind of asset makes itself known in
// its own source file:
//
//     static const AssetKind<Texture> s_kind({".png", ".jpg"}, &Texture::decode);
//
// A loader raises an exception when the bytes are broken; that is one log line and an absent answer.
//
// Content refers to assets as
//     "res:UI/Atlas/Common"   a built-in one
//     "own:Deer"              one of the place that the referring text itself comes from
//     "ab:deer^Deer"          one of the bundle "deer", if that is loaded

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "engine/base/Ref.h"

namespace engine {

struct Asset {
    virtual ~Asset() = default;
    std::string name;  // the one it was loaded by
};

// Any text or bytes.
struct TextAsset : Asset {
    std::string bytes;
};

class AssetStore : public Tracked {
public:
    // The name of a bundle; none for the built-in content.
    explicit AssetStore(std::string bundle = {});
    ~AssetStore() override;

    // Absent when there is no such file; broken files are logged.
    template <class T>
    std::shared_ptr<T> load(const std::string& name) {
        return std::static_pointer_cast<T>(find(typeid(T), name));
    }
    std::shared_ptr<Asset> find(std::type_index type, const std::string& name);  // Asset: whatever lies there
    // For references in content: a missing asset is logged and the stand-in answers.
    template <class T>
    std::shared_ptr<T> require(const std::string& name, const std::string& wantedBy) {
        return std::static_pointer_cast<T>(findOrStandIn(typeid(T), name, wantedBy));
    }
    std::shared_ptr<Asset> findOrStandIn(std::type_index type, const std::string& name, const std::string& wantedBy);

    // "deer^Deer" for an asset of a bundle.
    std::string fullName(const std::string& name) const { return m_bundle.empty() ? name : m_bundle + "^" + name; }

    void releaseUnused();
    void clear();  // forgets everything loaded; kinds stay

    static bool isKnownKind(std::string_view file);  // by its extension

    // --- references ---
    struct Reference {
        AssetStore* store;  // none when there is no such place
        std::string name;
    };
    static bool isReference(std::string_view text);
    static Reference resolve(std::string_view text);  // without "own:" and the like it is a built-in one

    // Where "own:" leads while this exists. Main thread only.
    class Scope {
    public:
        explicit Scope(AssetStore* store) : m_former(std::exchange(s_own, store)) {}
        ~Scope() { s_own = m_former; }
        Scope(const Scope&) = delete;

    private:
        AssetStore* m_former;
    };
    static AssetStore* own() { return s_own; }

protected:
    struct Kind {
        std::vector<std::string> extensions;
        std::function<std::shared_ptr<Asset>(const std::string& bytes, const std::string& name)> load;
        std::function<std::shared_ptr<Asset>()> standIn;
        bool isPlainData = false;  // loading it needs nothing else and may happen on any thread
    };
    static std::map<std::type_index, Kind>& kinds();

    virtual std::optional<std::string> read(const std::string& file) = 0;

    // An asset that was made before anybody asked for it.
    struct Ready {
        std::type_index type;
        std::string name;
        std::shared_ptr<Asset> asset;
    };
    // For files whose kind is plain data, on any thread. What it raises is the loader's.
    static std::optional<Ready> prepare(const std::string& file, const std::string& bytes);
    void take(Ready ready) { m_loaded[{ready.type, std::move(ready.name)}] = std::move(ready.asset); }

private:
    template <class T>
    friend class AssetKind;

    inline static AssetStore* s_own = nullptr;

    const std::string m_bundle;
    std::map<std::pair<std::type_index, std::string>, std::shared_ptr<Asset>> m_loaded;
};

// A class says so with a member IsPlainData.
template <class T>
concept PlainData = requires {
    T::IsPlainData;
};

template <class T>
class AssetKind {
public:
    // The stand-in is what shows, visibly, where content asks for a missing or broken asset.
    AssetKind(std::vector<std::string> extensions,
              std::function<std::shared_ptr<T>(const std::string& bytes, const std::string& name)> load,
              std::function<std::shared_ptr<T>()> standIn = nullptr) {
        AssetStore::kinds()[typeid(T)] = {std::move(extensions), std::move(load), std::move(standIn), PlainData<T>};
    }
};

}  // namespace engine
