#pragma once

// A source of assets: the built-in content, or a bundle. Assets are loaded by type and by name without extension. They
// stay cached until releaseUnused() or clear(). Each type of asset registers itself in its own source file:
//
//     static const AssetKind<Texture> s_kind({".png", ".jpg"}, &Texture::decode);
//
// A loader throws an exception if the bytes are broken; the store then logs it once and returns null.
//
// Content refers to assets as
//     "res:UI/Atlas/Common"   built-in
//     "own:Deer"              from the same store as the text that contains this reference
//     "ab:deer^Deer"          from the bundle "deer", if that is loaded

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
    std::string name;  // the name it was loaded by
};

// Any text or bytes.
struct TextAsset : Asset {
    std::string bytes;
};

class AssetStore : public Tracked {
public:
    // `bundle`: the bundle's name; empty for the built-in content.
    explicit AssetStore(std::string bundle = {});
    ~AssetStore() override;

    // Null if the file is missing or broken; broken files are logged.
    template <class T>
    std::shared_ptr<T> load(const std::string& name) {
        return std::static_pointer_cast<T>(find(typeid(T), name));
    }
    std::shared_ptr<Asset> find(std::type_index type, const std::string& name);  // typeid(Asset): of any type
    // For references in content: if the asset is missing, logs it and returns the type's stand-in.
    template <class T>
    std::shared_ptr<T> require(const std::string& name, const std::string& wantedBy) {
        return std::static_pointer_cast<T>(findOrStandIn(typeid(T), name, wantedBy));
    }
    std::shared_ptr<Asset> findOrStandIn(std::type_index type, const std::string& name, const std::string& wantedBy);

    // "deer^Deer" for an asset of a bundle.
    std::string fullName(const std::string& name) const { return m_bundle.empty() ? name : m_bundle + "^" + name; }

    void releaseUnused();
    void clear();  // empties the cache; registered types stay

    static bool isKnownKind(std::string_view file);  // by its extension

    // --- references ---
    struct Reference {
        AssetStore* store;  // null if the bundle is not loaded
        std::string name;
    };
    static bool isReference(std::string_view text);
    static Reference resolve(std::string_view text);  // without a prefix: built-in

    // While a Scope exists, "own:" refers to its store. Main thread only.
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
        bool isPlainData = false;  // loading needs only the bytes and may happen on any thread
    };
    static std::map<std::type_index, Kind>& kinds();

    virtual std::optional<std::string> read(const std::string& file) = 0;

    // An asset that was loaded in advance.
    struct LoadedAsset {
        std::type_index type;
        std::string name;
        std::shared_ptr<Asset> asset;
    };
    // Loads a file in advance if its type is plain data. May be called on any thread. Throws what the loader throws.
    static std::optional<LoadedAsset> preload(const std::string& file, const std::string& bytes);
    void addToCache(LoadedAsset ready) { m_loaded[{ready.type, std::move(ready.name)}] = std::move(ready.asset); }

private:
    template <class T>
    friend class AssetKind;

    inline static AssetStore* s_own = nullptr;

    const std::string m_bundle;
    std::map<std::pair<std::type_index, std::string>, std::shared_ptr<Asset>> m_loaded;
};

// A type of asset that can be loaded on any thread. It has a member IsPlainData to say so.
template <class T>
concept PlainData = requires {
    T::IsPlainData;
};

template <class T>
class AssetKind {
public:
    // `standIn` makes a visible placeholder, shown where content asks for a missing or broken asset.
    AssetKind(std::vector<std::string> extensions,
              std::function<std::shared_ptr<T>(const std::string& bytes, const std::string& name)> load,
              std::function<std::shared_ptr<T>()> standIn = nullptr) {
        AssetStore::kinds()[typeid(T)] = {std::move(extensions), std::move(load), std::move(standIn), PlainData<T>};
    }
};

}  // namespace engine
