/*
 * Reads facts about the machine from system files, uname, sysconf and the environment, with a
 * fallback where a name or language is missing. The language functions build on each other: Locale
 * feeds LanguageCode, which feeds SystemLanguage.
 */
#include "platform/Device.h"

#include <sys/utsname.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <iterator>
#include <string_view>

#include "core/StringUtility.h"
#include "engine/base/Files.h"

namespace archery::Device {

static std::string textOf(const char* file) {
    std::string text;
    if (std::FILE* stream = std::fopen(file, "re")) {  // system files do not report their size
        char buffer[256];
        // Reads at most 256 bytes, which is enough for the short names wanted here.
        text.assign(buffer, std::fread(buffer, 1, sizeof buffer, stream));
        std::fclose(stream);
    }
    return StringUtility::TrimEnd(text);
}

std::string Model() {
    const std::string model = textOf("/sys/devices/virtual/dmi/id/product_name");
    return model.empty() ? "PC" : model;
}

std::string Name() {
    utsname system{};
    return uname(&system) == 0 ? system.nodename : "";
}

std::string OperatingSystem() {
    utsname system{};
    return uname(&system) == 0 ? std::string(system.sysname) + " " + system.release + " " + system.machine : "Linux";
}

std::string Locale() {
    std::string_view locale;
    // The first variable that is set and not empty wins, in this order; the later ones are then
    // ignored.
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(variable); value && *value && locale.empty()) locale = value;
    // Cuts off the encoding and the variant: "de_DE.UTF-8" becomes "de_DE".
    return std::string(locale.substr(0, locale.find_first_of(".@")));
}

std::string LanguageCode() {
    const std::string locale = Locale();
    return locale.substr(0, locale.find('_'));
}

int SystemLanguage() {
    // The position in this table is the result, so the order must stay and the three constants
    // below must match it: "en" is at 10, "no" at 26, "sh" at 31.
    static constexpr std::string_view codes[] = {"af", "ar", "eu", "be", "bg", "ca", "zh", "cs", "da", "nl",
                                                 "en", "et", "fo", "fi", "fr", "de", "el", "he", "hu", "is",
                                                 "id", "it", "ja", "ko", "lv", "lt", "no", "pl", "pt", "ro",
                                                 "ru", "sh", "sk", "sl", "es", "sv", "th", "tr", "uk", "vi"};
    static constexpr int English = 10, Norwegian = 26, SerboCroatian = 31;
    const std::string language = LanguageCode();
    for (int i = 0; i < static_cast<int>(std::size(codes)); ++i)
        if (codes[i] == language) return i;
    if (language == "nb" || language == "nn") return Norwegian;
    if (language == "sr" || language == "hr" || language == "bs") return SerboCroatian;
    // Also reached without any locale or with "C".
    return English;
}

int SystemMemory() {
    // Multiplied in 64 bits: 4,194,304 pages of 4,096 bytes are 17,179,869,184 bytes, and the
    // shift by 20 makes 16,384 MB of them.
    return static_cast<int>((int64_t{sysconf(_SC_PHYS_PAGES)} * sysconf(_SC_PAGESIZE)) >> 20);
}

bool HasSessionBus() {
    const char* runtime = std::getenv("XDG_RUNTIME_DIR");
    return std::getenv("DBUS_SESSION_BUS_ADDRESS") ||
           (runtime && engine::fs::exists(engine::fs::path(runtime) / "bus"));
}

}  // namespace archery::Device
