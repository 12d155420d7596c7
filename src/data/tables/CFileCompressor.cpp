/*
 * Unpacks a ZIP archive in memory into pairs of table name and decoded text. extract() checks and
 * reads one entry after another, and a ZipError from any step ends the whole run in the single
 * catch of ExtractToDataStrings().
 */
#include "data/tables/CFileCompressor.h"

#include <algorithm>

#include "data/tables/TextDecoding.h"
#include "data/tables/ZipReader.h"
#include "engine/base/Log.h"

namespace archery {

namespace {

// The archive comes over the network. These limits are far above any real set of tables.
constexpr size_t MaxEntries = 1000;
// 32 MiB for one entry, and below 128 MiB for all together.
constexpr size_t MaxEntryBytes = 32u << 20;
constexpr size_t MaxTotalBytes = 128u << 20;

// "tables/RefBow.ref" is the table RefBow.
std::string tableName(std::string entry) {
    entry.erase(0, entry.find_last_of('/') + 1);
    // Without a dot the search gives npos, which erase() would reject by throwing; the minimum
    // makes it erase nothing.
    entry.erase(std::min(entry.find_last_of('.'), entry.size()));
    entry.erase(0, entry.find_first_not_of('\\'));
    return entry;
}

void extract(const ZipReader& zip, TableTexts& texts) {
    if (zip.count() > MaxEntries) throw ZipError("too many entries");
    size_t total = 0;
    for (size_t i = 0; i < zip.count(); ++i) {
        const std::string entry = zip.name(i);
        if (entry.ends_with('/')) continue;
        const std::string name = tableName(entry);
        // Compares names without folder and extension, so "a/RefBow.ref" and "b/RefBow.txt" clash.
        if (std::any_of(texts.begin(), texts.end(), [&](const auto& known) { return known.first == name; }))
            throw ZipError(name + " is in it twice");
        try {
            // The limit shrinks as the total grows: after 120 MiB, the next entry gets 8 MiB.
            std::string bytes = zip.read(i, std::min(MaxEntryBytes, MaxTotalBytes - total));
            total += bytes.size();
            texts.emplace_back(name, decodeText(std::move(bytes)));
        } catch (const ZipError& error) {
            throw ZipError(name + ": " + error.what());
        }
    }
}

}  // namespace

bool CFileCompressor::ExtractToDataStrings(std::string_view archive, const std::string& password, TableTexts& texts) {
    texts.clear();
    try {
        extract(ZipReader(archive, password), texts);
        return true;
    } catch (const ZipError& error) {
        engine::log::error("The table archive cannot be read: ", error.what());
        return false;
    }
}

}  // namespace archery
