#pragma once

// The built-in content. Assets are named by path without extension ("UI/PanelTitle") inside one folder; no name can
// lead out of it.

#include "engine/base/Files.h"
#include "engine/base/Math.h"
#include "engine/object/AssetStore.h"

namespace engine {

class Resources : public AssetStore {
public:
    void setFolder(fs::path folder);
    const fs::path& folder() const { return m_folder; }

    // A colour of the theme by name, from "UI/Palette"; magenta and a log line for an unknown one.
    Color color(const std::string& name);

    void clear();

protected:
    std::optional<std::string> read(const std::string& file) override { return readFile(m_folder / file); }

private:
    fs::path m_folder;
    std::map<std::string, Color> m_palette;
};

Resources& resources();

}  // namespace engine
