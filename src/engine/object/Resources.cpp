#include "engine/object/Resources.h"

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/object/FieldIO.h"

namespace engine {

Resources& resources() {
    static Resources instance;
    return instance;
}

static const AssetKind<TextAsset> s_texts({".txt", ".csv", ".json", ".bytes"},
                                          [](const std::string& bytes, const std::string&) {
                                              auto asset = std::make_shared<TextAsset>();
                                              asset->bytes = bytes;
                                              return asset;
                                          });

void Resources::setFolder(fs::path folder) {
    m_folder = std::move(folder);
    clear();
}

void Resources::clear() {
    m_loaded.clear();
    m_palette.clear();
}

void Resources::releaseUnused() {
    std::erase_if(m_loaded, [](const auto& entry) { return entry.second.use_count() == 1; });
}

std::shared_ptr<Asset> Resources::find(std::type_index type, const std::string& path) {
    const auto key = std::make_pair(type, path);
    if (const auto known = m_loaded.find(key); known != m_loaded.end()) return known->second;
    const auto kind = m_kinds.find(type);
    if (kind == m_kinds.end() || !kind->second.load || !isSafeResourceName(path)) return nullptr;

    for (const std::string& extension : kind->second.extensions) {
        const auto bytes = readFile(m_folder / (path + extension));
        if (!bytes) continue;
        std::shared_ptr<Asset> asset;
        try {
            asset = kind->second.load(*bytes, path);
            if (asset) asset->name = path;
        } catch (const std::exception& error) {
            log::error(path, extension, ": ", error.what());
        }
        m_loaded[key] = asset;  // a broken file is read and reported once
        return asset;
    }
    return nullptr;
}

std::shared_ptr<Asset> Resources::findOrStandIn(std::type_index type, const std::string& path,
                                                const std::string& wantedBy) {
    if (auto asset = find(type, path)) return asset;
    log::error(wantedBy, ": \"", path, "\" is missing or broken");
    const auto kind = m_kinds.find(type);
    return kind == m_kinds.end() || !kind->second.standIn ? nullptr : kind->second.standIn();
}

Color Resources::color(const std::string& name) {
    if (m_palette.empty()) {
        m_palette["white"] = {};
        if (const auto file = load<TextAsset>("UI/Palette")) {
            try {
                const json::value palette = parseJson(file->bytes);
                for (const auto& [key, value] : palette.as_object())
                    readField(value, m_palette[std::string(key)], {nullptr, "UI/Palette"});
            } catch (const std::exception& error) {
                log::error("UI/Palette: ", error.what());
            }
        }
    }
    const auto found = m_palette.find(name);
    if (found != m_palette.end()) return found->second;
    log::error("the palette has no colour \"", name, "\"");
    return {1, 0, 1, 1};
}

}  // namespace engine
