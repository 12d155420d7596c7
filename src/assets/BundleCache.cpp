#include "assets/BundleCache.h"

#include <algorithm>
#include <vector>

#include "assets/AssetBundle.h"
#include "core/AssetDefines.h"

namespace archery::bundleCache {

using namespace engine;

static fs::path folder() {
    return AssetDefines::s_cacheFolder / "ab";
}

fs::path fileOf(const std::string& bundle, const std::string& hash) {
    const bool isHash = hash.size() == 32 && hash.find_first_not_of("0123456789abcdef") == std::string::npos;
    return isHash && isSafeFileName(bundle) ? folder() / bundle / (hash + AssetBundle::Extension) : fs::path();
}

bool contains(const std::string& bundle, const std::string& hash) {
    std::error_code ignored;
    const fs::path file = fileOf(bundle, hash);
    return !file.empty() && fs::exists(file, ignored);
}

void markUsed(const std::string& bundle, const std::string& hash, uintmax_t room) {
    const fs::path used = fileOf(bundle, hash);
    std::error_code ignored;
    fs::last_write_time(used, fs::file_time_type::clock::now(), ignored);

    struct Entry {
        fs::file_time_type time;
        uintmax_t size;
        fs::path file;
    };
    std::vector<Entry> kept;
    uintmax_t total = 0;
    for (fs::recursive_directory_iterator entry(folder(), ignored), end; entry != end; entry.increment(ignored)) {
        if (!entry->is_regular_file(ignored)) continue;
        if (entry->path() != used && entry->path().parent_path() == used.parent_path()) {
            fs::remove(entry->path(), ignored);
            continue;
        }
        kept.push_back({entry->last_write_time(ignored), entry->file_size(ignored), entry->path()});
        total += kept.back().size;
    }
    std::ranges::sort(kept, {}, &Entry::time);
    for (const Entry& oldest : kept) {
        if (total <= room || oldest.file == used) break;
        if (fs::remove(oldest.file, ignored)) total -= oldest.size;
    }
}

}  // namespace archery::bundleCache
