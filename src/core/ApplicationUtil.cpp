/*
 * Addresses are handed to a program of the system, and text is escaped for use in them. OpenPage
 * accepts fewer kinds of address than OpenURL and passes them on to it; OpenURL checks them and
 * calls s_opener, which SetOpener can replace. The default opener blocks its caller for up to half
 * a second to notice a failure.
 */
#include "core/ApplicationUtil.h"

#include <spawn.h>
#include <sys/wait.h>

#include <algorithm>
#include <chrono>
#include <thread>
#include <utility>

#include "engine/base/Log.h"
#include "engine/http/WebAddress.h"

namespace archery::ApplicationUtil {

namespace log = engine::log;

// Only ASCII counts, whatever the locale, so bytes of UTF-8 characters are neither letters nor
// digits.
static bool isLetterOrDigit(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9');
}

static bool isPage(std::string_view url) {
    const auto address = engine::WebAddress::parse(url);
    return url.starts_with("market://") || (address && address->scheme == "https");
}

static bool isAllowed(std::string_view url) {
    constexpr size_t LongestAddress = 4096;
    // Spaces, quotes, control characters and non-ASCII bytes are refused, so callers must escape
    // such text first, for example with EscapeURL.
    const bool isPlain = std::ranges::all_of(url, [](char c) {
        return isLetterOrDigit(c) || std::string_view("-._~:/?#[]@!&()*+,;=%").find(c) != std::string_view::npos;
    });
    if (!isPlain || url.size() > LongestAddress) return false;
    return url.starts_with("mailto:") || isPage(url);
}

// Without a program for the URL, xdg-open fails at once. Otherwise it may run as long as the program that it opened.
static bool hasFailed(pid_t process) {
    for (int i = 0; i < 10; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        int status = 0;
        // waitpid returns 0 while the process runs. A status other than 0 covers both an error
        // code and an end by a signal.
        if (waitpid(process, &status, WNOHANG) == process) return status != 0;
    }
    // After 10 times 50 ms the start counts as a success. The thread waits for the end of the
    // process, which would otherwise remain as a zombie.
    std::thread([process] { waitpid(process, nullptr, 0); }).detach();
    return false;
}

// No shell is involved, and the other program does not inherit our open files and connections.
static bool openWithSystem(const std::string& url) {
    std::string program = "xdg-open", argument = url;
    // posix_spawnp wants pointers to writable characters, hence the local copies, and a null
    // pointer as the last entry.
    char* const arguments[] = {program.data(), argument.data(), nullptr};
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    // Closing starts at 3, so standard input, output and error stay open.
    posix_spawn_file_actions_addclosefrom_np(&actions, 3);
    pid_t process = 0;
    const int error = posix_spawnp(&process, program.c_str(), &actions, nullptr, arguments, environ);
    posix_spawn_file_actions_destroy(&actions);
    return error == 0 && !hasFailed(process);
}

static Opener s_opener = openWithSystem;
// The previous opener is returned so that the caller can put it back.
Opener SetOpener(Opener opener) {
    return std::exchange(s_opener, std::move(opener));
}

bool OpenURL(std::string_view url) {
    if (url.empty()) return false;
    if (!isAllowed(url)) {
        log::warning("an address was not opened: only https, mail and store addresses are allowed");
        return false;
    }
    if (s_opener(std::string(url))) return true;
    log::warning("the system has no program to open addresses");
    return false;
}

bool OpenPage(std::string_view url) {
    // A mail address passes the check in OpenURL but not this one.
    if (isPage(url)) return OpenURL(url);
    log::warning("a server's address was not opened: only https and store addresses are allowed");
    return false;
}

std::string EscapeURL(std::string_view text) {
    std::string escaped;
    for (const char c : text) {
        if (isLetterOrDigit(c) || std::string_view("-._~").find(c) != std::string_view::npos) {
            escaped += c;
        } else {
            constexpr const char* Digits = "0123456789ABCDEF";
            // A plain char may be negative and would then give a negative index. A space is 32: 32
            // >> 4 is 2 and 32 & 15 is 0, so it becomes %20.
            const auto byte = static_cast<unsigned char>(c);
            escaped += {'%', Digits[byte >> 4], Digits[byte & 15]};
        }
    }
    return escaped;
}

}  // namespace archery::ApplicationUtil
