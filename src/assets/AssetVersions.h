#pragma once

// The list of asset bundles (".av"): one line of comma-separated fields per bundle.

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/OrderedMap.h"

namespace archery {

struct AssetVersionData {
    int32_t version = 0;
    std::string filename;
    int32_t revision = 0;
    std::string hash;         // of the file's content, in lower-case hexadecimal digits
    std::string lookuptable;  // names of the assets within, joined by ":"

    // Returns nullopt for a line without a valid bundle, and for file names that could lead to another folder.
    static std::optional<AssetVersionData> GetData(std::string_view line);

    std::string Key() const;  // the file name without its extension
};

class AssetVersions {
public:
    static constexpr const char* FILE_EXTENTION = ".av";
    using Map = engine::OrderedMap<std::string, AssetVersionData>;

    // By bundle key, in the order of the lines. Of two lines with one key the first counts.
    static Map Load(std::string_view data);
};

// Reads a decimal number. White space around it and a sign are allowed.
std::optional<int32_t> parseInteger(std::string_view text);

}  // namespace archery
