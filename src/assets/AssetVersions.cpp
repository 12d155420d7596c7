/*
 * Turns the text of a bundle list into records: Load cuts it into lines and GetData checks each
 * line. Lines that fail the check are skipped without an error, so a damaged list yields fewer
 * records or none.
 */
#include "assets/AssetVersions.h"

#include <vector>

#include "data/tables/TableParser.h"
#include "engine/base/Files.h"
#include "engine/base/Letters.h"

namespace archery {

std::optional<int32_t> parseInteger(std::string_view text) {
    try {
        int32_t number = 0;
        readField(text, number);
        return number;
    } catch (const FieldError&) {
        return std::nullopt;
    }
}

// "3,a.b.bin,7,AF,x:y" gives version 3, revision 7, hash "af" and the key "a.b". The fifth field
// may be missing.
std::optional<AssetVersionData> AssetVersionData::GetData(std::string_view line) {
    std::vector<std::string_view> fields;
    for (Pieces pieces(line, ","); const auto field = pieces.next();) fields.push_back(*field);
    if (fields.size() < 4 || !engine::isSafeFileName(fields[1])) return std::nullopt;
    const auto version = parseInteger(fields[0]);
    const auto revision = parseInteger(fields[2]);
    if (!version || !revision) return std::nullopt;
    return AssetVersionData{*version, std::string(fields[1]), *revision, engine::lowerCase(fields[3]),
                            std::string(fields.size() > 4 ? fields[4] : "")};
}

std::string AssetVersionData::Key() const {
    return filename.substr(0, filename.rfind('.'));
}

AssetVersions::Map AssetVersions::Load(std::string_view data) {
    if (data.starts_with("\xEF\xBB\xBF")) data.remove_prefix(3);
    Map records;
    while (!data.empty()) {
        const size_t end = std::min(data.find_first_of("\r\n"), data.size());
        if (auto record = AssetVersionData::GetData(data.substr(0, end)))
            if (std::string key = record->Key(); !records.contains(key)) records[key] = std::move(*record);
        // "\r\n" yields an empty line in between, which GetData drops. The limit covers a last
        // line without a line break.
        data.remove_prefix(std::min(end + 1, data.size()));
    }
    return records;
}

}  // namespace archery
