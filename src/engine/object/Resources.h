#pragma once

// Built-in content by path without extension ("UI/PanelTitle"), looked up below one folder that no
// name can leave. What was loaded stays until releaseUnused(). A kind of asset makes itself known in
// its own source file:
//
//     static const AssetKind<Texture> s_kind({".png", ".jpg"}, &Texture::decode);
//
// A loader raises an exception when the bytes are broken; that is one log line and an absent answer.

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <typeindex>
#include <vector>

#include "engine/base/Files.h"
#include "engine/base/Math.h"

namespace engine {

struct Asset {
    virtual ~Asset() = default;
    std::string name;  // the path it was loaded from
};

// Any text or bytes.
struct TextAsset : Asset {
    std::string bytes;
};

class Resources {
public:
    void setFolder(fs::path folder);
    const fs::path& folder() const { return m_folder; }

    // Absent when there is no such file; broken files are logged.
    template <class T>
    std::shared_ptr<T> load(const std::string& path) {
        return std::static_pointer_cast<T>(find(typeid(T), path));
    }
    // For references in content: a missing asset is logged and the stand-in answers.
    template <class T>
    std::shared_ptr<T> require(const std::string& path, const std::string& wantedBy) {
        return std::static_pointer_cast<T>(findOrStandIn(typeid(T), path, wantedBy));
    }

    // A colour of the theme by name, from "UI/Palette"; magenta and a log line for an unknown one.
    Color color(const std::string& name);

    void releaseUnused();
    void clear();  // forgets everything loaded; kinds stay

private:
    template <class T>
    friend class AssetKind;
    struct Kind {
        std::vector<std::string> extensions;
        std::function<std::shared_ptr<Asset>(const std::string& bytes, const std::string& name)> load;
        std::function<std::shared_ptr<Asset>()> standIn;
    };

    std::shared_ptr<Asset> find(std::type_index type, const std::string& path);
    std::shared_ptr<Asset> findOrStandIn(std::type_index type, const std::string& path, const std::string& wantedBy);

    fs::path m_folder;
    std::map<std::type_index, Kind> m_kinds;
    std::map<std::pair<std::type_index, std::string>, std::shared_ptr<Asset>> m_loaded;
    std::map<std::string, Color> m_palette;
};

Resources& resources();

template <class T>
class AssetKind {
public:
    // The stand-in is what shows, visibly, where content asks for a missing or broken asset.
    AssetKind(std::vector<std::string> extensions,
              std::function<std::shared_ptr<T>(const std::string& bytes, const std::string& name)> load,
              std::function<std::shared_ptr<T>()> standIn = nullptr) {
        resources().m_kinds[typeid(T)] = {std::move(extensions), std::move(load), std::move(standIn)};
    }
};

}  // namespace engine
