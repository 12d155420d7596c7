/*
 * Finds assets by type and name, loads them at the first request and keeps them. find() asks the
 * table of kinds which extensions to try and how to turn the bytes into an asset, and remembers
 * the result under type and name. resolve() splits a written reference into a store and a name for
 * such a search. Both tables, of kinds and of open bundles, are shared by all stores.
 */
#include "engine/object/AssetStore.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/object/Resources.h"

namespace engine {

static const AssetKind<TextAsset> s_texts({".txt", ".csv", ".json", ".bytes"},
                                          [](const std::string& bytes, const std::string&) {
                                              auto asset = std::make_shared<TextAsset>();
                                              asset->bytes = bytes;
                                              return asset;
                                          });

// Created at the first call, so it is ready for static objects in whatever order the source files
// are initialized.
std::map<std::type_index, AssetStore::Kind>& AssetStore::kinds() {
    static std::map<std::type_index, Kind> kinds;
    return kinds;
}

static std::map<std::string, AssetStore*, std::less<>>& bundles() {
    static std::map<std::string, AssetStore*, std::less<>> open;
    return open;
}

AssetStore::AssetStore(std::string bundle) : m_bundle(std::move(bundle)) {
    if (!m_bundle.empty()) bundles()[m_bundle] = this;
}

AssetStore::~AssetStore() {
    if (m_bundle.empty()) return;
    const auto self = bundles().find(m_bundle);
    // A later store of the same name may have taken over the entry, which must then stay.
    if (self != bundles().end() && self->second == this) bundles().erase(self);
}

void AssetStore::clear() {
    m_loaded.clear();
}

void AssetStore::releaseUnused() {
    // A count of 1 means that the cache is the only holder. Broken files are kept as null with a
    // count of 0 and stay, so they are not read again.
    std::erase_if(m_loaded, [](const auto& entry) { return entry.second.use_count() == 1; });
}

std::shared_ptr<Asset> AssetStore::find(std::type_index type, const std::string& name) {
    if (const auto known = m_loaded.find({type, name}); known != m_loaded.end()) return known->second;
    if (type == typeid(Asset)) {
        // The plain base type matches the first kind that has the name. This calls find() again,
        // so Asset itself must not be a kind, or it would never end.
        for (const auto& [known, ignored] : kinds())
            if (auto asset = find(known, name)) return asset;
        return nullptr;
    }
    const auto kind = kinds().find(type);
    if (kind == kinds().end() || !isSafeResourceName(name)) return nullptr;

    for (const std::string& extension : kind->second.extensions) {
        const auto bytes = read(name + extension);
        if (!bytes) continue;
        std::shared_ptr<Asset> asset;
        try {
            const Scope scope(this);
            asset = kind->second.load(*bytes, fullName(name));
            if (asset) asset->name = name;
        } catch (const std::exception& error) {
            log::error(fullName(name), extension, ": ", error.what());
        }
        addToCache({type, name, asset});  // also if null, so that a broken file is read and logged only once
        return asset;
    }
    // Nothing is remembered here, so a file that appears later is found.
    return nullptr;
}

std::shared_ptr<Asset> AssetStore::findOrStandIn(std::type_index type, const std::string& name,
                                                 const std::string& wantedBy) {
    if (auto asset = find(type, name)) return asset;
    log::error(wantedBy, ": \"", fullName(name), "\" is missing or broken");
    const auto kind = kinds().find(type);
    return kind == kinds().end() || !kind->second.standIn ? nullptr : kind->second.standIn();
}

std::optional<AssetStore::LoadedAsset> AssetStore::preload(const std::string& file, const std::string& bytes) {
    for (const auto& [type, kind] : kinds()) {
        if (!kind.isPlainData) continue;
        for (const std::string& extension : kind.extensions) {
            if (!file.ends_with(extension)) continue;
            const std::string name = file.substr(0, file.size() - extension.size());
            // Leaves the cache alone and lets exceptions of load() through, unlike find().
            LoadedAsset ready{type, name, kind.load(bytes, name)};
            if (ready.asset) ready.asset->name = name;
            return ready;
        }
    }
    return std::nullopt;
}

bool AssetStore::isKnownKind(std::string_view file) {
    for (const auto& [type, kind] : kinds())
        for (const std::string& extension : kind.extensions)
            if (file.ends_with(extension)) return true;
    return false;
}

bool AssetStore::isReference(std::string_view text) {
    return text.starts_with("res:") || text.starts_with("own:") || text.starts_with("ab:");
}

AssetStore::Reference AssetStore::resolve(std::string_view text) {
    if (text.starts_with("own:")) return {s_own ? s_own : &resources(), std::string(text.substr(4))};
    if (!text.starts_with("ab:")) return {&resources(), std::string(text.substr(text.starts_with("res:") ? 4 : 0))};
    // "ab:town^house/door" gives the bundle "town" and the name "house/door". Without a '^' the
    // name is empty; the limits keep substr() from throwing.
    const size_t divider = std::min(text.find('^'), text.size());
    const auto bundle = bundles().find(text.substr(3, divider - 3));
    // The store is null if no bundle of that name is open.
    return {bundle == bundles().end() ? nullptr : bundle->second,
            std::string(text.substr(std::min(divider + 1, text.size())))};
}

}  // namespace engine
