/*
 * Provides the single store of built-in assets and looks up theme colours in a palette, which is
 * read at the first request and dropped by clear(), also when the folder changes.
 */
#include "engine/object/Resources.h"

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/object/FieldIO.h"

namespace engine {

Resources& resources() {
    static Resources instance;
    return instance;
}

void Resources::setFolder(fs::path folder) {
    m_folder = std::move(folder);
    clear();
}

void Resources::clear() {
    AssetStore::clear();
    m_palette.clear();
}

Color Resources::color(const std::string& name) {
    if (m_palette.empty()) {
        // With this entry the map is no longer empty, so a missing or broken palette file is not
        // read again at every request.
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
