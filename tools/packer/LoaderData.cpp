/*
 * Walks an object document and replaces, in place, each object under a key that ends in
 * "ScriptData" by a string. That string is the object's JSON in UTF-16, zipped as a single entry
 * and then written as Base64.
 */
#include "LoaderData.h"

#include "ZipWriter.h"
#include "engine/base/Utf8.h"
#include "net/engine/CEncryptor.h"

namespace archery {

static std::string utf16(std::string_view text) {
    std::string bytes;
    const auto put = [&](uint32_t unit) {
        // Low byte first and no byte order mark: "A" becomes 41 00.
        bytes += static_cast<char>(unit);
        bytes += static_cast<char>(unit >> 8);
    };
    for (size_t at = 0; at < text.size();) {
        const uint32_t character = utf8::next(text, at);
        if (character < 0x10000) {
            put(character);
        } else {
            // Characters beyond 16 bits become a surrogate pair: U+1F600 leaves 0xF600, which
            // gives D83D and DE00.
            put(0xD800 + ((character - 0x10000) >> 10));
            put(0xDC00 + ((character - 0x10000) & 0x3FF));
        }
    }
    return bytes;
}

static std::string packed(const json::value& data) {
    ZipWriter zip;
    zip.add("data.json", utf16(json::serialize(data)));
    const std::string archive = zip.finish();
    return toBase64({reinterpret_cast<const uint8_t*>(archive.data()), archive.size()});
}

void packLoaderData(json::value& document) {
    if (json::array* list = document.if_array()) {
        for (json::value& item : *list) packLoaderData(item);
    } else if (json::object* object = document.if_object()) {
        for (auto& [key, value] : *object) {
            const std::string_view name = key;  // "ScriptData" or "Path/AssetBundleEtcData.ScriptData"
            // Text that is already packed is a string and stays as it is, so a second run changes
            // nothing. Keys inside a packed object are not visited.
            if (name.ends_with("ScriptData") && value.is_object())
                value = packed(value);
            else
                packLoaderData(value);
        }
    }
}

}  // namespace archery
