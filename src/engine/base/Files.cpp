#include "engine/base/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cctype>
#include <cerrno>
#include <chrono>
#include <cstring>
#include <mutex>
#include <set>

#include "engine/base/Log.h"

namespace engine {

std::optional<std::string> readFile(const fs::path& file, size_t limit) {
    const int handle = ::open(file.c_str(), O_RDONLY | O_CLOEXEC);
    if (handle < 0) return std::nullopt;
    std::string bytes;
    struct stat info {};
    bool good = ::fstat(handle, &info) == 0 && S_ISREG(info.st_mode) && static_cast<size_t>(info.st_size) <= limit;
    if (good) {
        bytes.resize(static_cast<size_t>(info.st_size));
        size_t done = 0;
        while (done < bytes.size()) {
            const ssize_t count = ::read(handle, bytes.data() + done, bytes.size() - done);
            if (count < 0 && errno == EINTR) continue;
            if (count <= 0) break;
            done += static_cast<size_t>(count);
        }
        good = done == bytes.size();
    }
    ::close(handle);
    if (!good) return std::nullopt;
    return bytes;
}

static bool writeAll(int handle, std::string_view bytes) {
    while (!bytes.empty()) {
        const ssize_t count = ::write(handle, bytes.data(), bytes.size());
        if (count < 0 && errno == EINTR) continue;
        if (count <= 0) return false;
        bytes.remove_prefix(static_cast<size_t>(count));
    }
    return ::fsync(handle) == 0;
}

static constexpr const char* Unfinished = ".unfinished-";

// Before the first write to a folder, removes unfinished files that killed programs have left there. Keeps files
// younger than a minute, as another program may still be writing them.
static void clearUnfinished(const fs::path& folder) {
    static std::mutex lock;
    static std::set<fs::path> known;
    {
        std::lock_guard guard(lock);
        if (!known.insert(folder).second) return;
    }
    std::error_code ignored;
    const auto recent = fs::file_time_type::clock::now() - std::chrono::minutes(1);
    for (fs::directory_iterator entry(folder, ignored), end; entry != end; entry.increment(ignored))
        if (entry->path().filename().string().find(Unfinished) != std::string::npos &&
            entry->last_write_time(ignored) < recent)
            fs::remove(entry->path(), ignored);
}

bool writeFile(const fs::path& file, std::string_view bytes, FileAccess access) {
    const bool isPrivate = access == FileAccess::OwnerOnly;
    std::error_code ignored;
    if (file.has_parent_path() && fs::create_directories(file.parent_path(), ignored) && isPrivate)
        fs::permissions(file.parent_path(), fs::perms::owner_all, ignored);

    clearUnfinished(file.has_parent_path() ? file.parent_path() : ".");

    std::string temporary = file.string() + Unfinished + "XXXXXX";
    const int handle = ::mkostemp(temporary.data(), O_CLOEXEC);
    bool good = handle >= 0;
    if (good) {
        good = ::fchmod(handle, isPrivate ? 0600 : 0644) == 0 && writeAll(handle, bytes);
        good = ::close(handle) == 0 && good;
        good = good && ::rename(temporary.c_str(), file.c_str()) == 0;
    }
    if (!good) {
        log::error("cannot write ", file.string(), ": ", std::strerror(errno));
        if (handle >= 0) ::unlink(temporary.c_str());
    }
    return good;
}

bool isSafeResourceName(std::string_view name) {
    if (name.empty() || name.front() == '/' || name.size() > 512) return false;
    while (!name.empty()) {
        const auto slash = name.find('/');
        const std::string_view part = name.substr(0, slash);
        if (part.empty() || part == "." || part == "..") return false;
        for (const char c : part)
            if (c == '\\' || static_cast<unsigned char>(c) < 0x20 || c == 0x7f) return false;
        if (slash == std::string_view::npos) return true;
        name.remove_prefix(slash + 1);
    }
    return false;  // it ended in "/"
}

bool isSafeFileName(std::string_view name) {
    constexpr std::string_view Signs = "._@^-";
    return !name.empty() && name.size() <= 200 && name.front() != '.' && std::ranges::all_of(name, [&](char c) {
        return std::isalnum(static_cast<unsigned char>(c)) || Signs.find(c) != Signs.npos;
    });
}

}  // namespace engine
