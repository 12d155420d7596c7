#include "assets/AssetVersions.h"

#include <charconv>
#include <vector>

#include "engine/base/Files.h"
#include "engine/base/Letters.h"

namespace archery {

std::optional<int32_t> parseInteger(std::string_view text) {
    constexpr std::string_view Blanks = " \t\r\n\v\f";
    text.remove_prefix(std::min(text.find_first_not_of(Blanks), text.size()));
    text = text.substr(0, text.find_last_not_of(Blanks) + 1);
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    int32_t number = 0;
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    if (error != std::errc{} || stop != end) return std::nullopt;
    return number;
}

std::optional<AssetVersionData> AssetVersionData::GetData(std::string_view line) {
    std::vector<std::string_view> fields;
    for (size_t start = 0; start <= line.size();) {
        const size_t comma = std::min(line.find(',', start), line.size());
        fields.push_back(line.substr(start, comma - start));
        start = comma + 1;
    }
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
        data.remove_prefix(std::min(end + 1, data.size()));
    }
    return records;
}

}  // namespace archery
