/*
 * Converts between ticks of 100 nanoseconds, calendar dates and text, without regard to time
 * zones. Calendar work is done by std::chrono in days since 1970, and UnixEpochSeconds shifts
 * between that and the ticks' own start. parse() reads with a Scanner, checks the result and only
 * then calls fromParts(), which does not check its arguments.
 */
#include "engine/base/DateTime.h"

#include <cctype>
#include <cstdio>
#include <ctime>

#include "engine/base/Letters.h"

namespace engine {

using namespace std::chrono;

static year_month_day calendarDay(DateTime time) {
    // The division drops the time of day: any hour of 2 January 1970 leaves 1 after the
    // subtraction.
    return year_month_day(
        sys_days(days(time.ticks / (86400 * TimeSpan::TicksPerSecond) - DateTime::UnixEpochSeconds / 86400)));
}

TimeSpan uptime() {
    timespec time{};
    // This clock also runs while the device sleeps, and changing the system time does not affect
    // it.
    clock_gettime(CLOCK_BOOTTIME, &time);
    return {time.tv_sec * TimeSpan::TicksPerSecond + time.tv_nsec / 100};
}

DateTime DateTime::utcNow() {
    const auto now = duration_cast<nanoseconds>(system_clock::now().time_since_epoch()).count();
    return {now / 100 + UnixEpochSeconds * TimeSpan::TicksPerSecond};
}

DateTime DateTime::fromParts(int y, int m, int d, int hour, int minute, int second) {
    const sys_days date(year(y) / month(static_cast<unsigned>(m)) / std::chrono::day(static_cast<unsigned>(d)));
    // The days are multiplied in 64 bits; 32 would overflow in January 2038.
    return fromUnixSeconds(date.time_since_epoch().count() * int64_t{86400} + hour * 3600 + minute * 60 + second);
}

int DateTime::day() const {
    return static_cast<int>(static_cast<unsigned>(calendarDay(*this).day()));
}

std::string DateTime::text() const {
    const year_month_day date = calendarDay(*this);
    // The second within the day: 49530 is written as 13:45:30.
    const int64_t second = ticks / TimeSpan::TicksPerSecond % 86400;
    char buffer[32];
    std::snprintf(buffer, sizeof buffer, "%04d-%02u-%02u %02d:%02d:%02d", static_cast<int>(date.year()),
                  static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day()),
                  static_cast<int>(second / 3600), static_cast<int>(second / 60 % 60), static_cast<int>(second % 60));
    return buffer;
}

namespace {

// Reads numbers and separators from left to right. Once a number is missing, `failed` stays true.
struct Scanner {
    std::string_view rest;
    bool failed = false;

    void skipBlanks() {
        while (!rest.empty() && std::isspace(static_cast<unsigned char>(rest.front()))) rest.remove_prefix(1);
    }
    // Stops after five digits, so the value cannot overflow; a sixth stays in the rest. Without a
    // digit it returns 0 and sets `failed`, so the caller can read on and check once at the end.
    int number() {
        int value = 0, digits = 0;
        while (!rest.empty() && std::isdigit(static_cast<unsigned char>(rest.front())) && digits < 5) {
            value = value * 10 + (rest.front() - '0');
            rest.remove_prefix(1);
            ++digits;
        }
        failed |= digits == 0;
        return value;
    }
    bool take(char c) {
        if (rest.empty() || rest.front() != c) return false;
        rest.remove_prefix(1);
        return true;
    }
    // Takes two-letter words only. The word must be given in upper case; the text may use either.
    bool takeWord(const char (&word)[3]) {
        if (rest.size() < 2 || upperCase(rest[0]) != word[0] || upperCase(rest[1]) != word[1]) return false;
        rest.remove_prefix(2);
        return true;
    }
};

}  // namespace

// Accepts "2024-03-05T13:45:30" as well as "3/5/2024 1:45 PM". Without a time, the result is
// midnight.
std::optional<DateTime> DateTime::parse(std::string_view text) {
    Scanner in{text};
    in.skipBlanks();
    int parts[3];
    parts[0] = in.number();
    const char separator = in.take('-') ? '-' : in.take('/') ? '/' : 0;
    if (!separator) return std::nullopt;
    parts[1] = in.number();
    // Both separators must be the same.
    if (!in.take(separator)) return std::nullopt;
    parts[2] = in.number();
    // A first number above 31 can be neither day nor month, so it is the year. Otherwise the month
    // comes first: 3/5/2024 is 5 March.
    const bool yearFirst = parts[0] > 31;
    const int y = yearFirst ? parts[0] : parts[2];
    const int m = yearFirst ? parts[1] : parts[0];
    const int d = yearFirst ? parts[2] : parts[1];

    int hour = 0, minute = 0, second = 0;
    in.take('T');
    in.skipBlanks();
    if (!in.rest.empty()) {
        hour = in.number();
        in.failed |= !in.take(':');
        minute = in.number();
        if (in.take(':')) second = in.number();
        in.skipBlanks();
        const bool afternoon = in.takeWord("PM");
        if (afternoon || in.takeWord("AM")) {
            in.failed |= hour < 1 || hour > 12;
            // 12 AM becomes 0, 12 PM stays 12 and 1 PM becomes 13.
            hour = hour % 12 + (afternoon ? 12 : 0);
        }
        in.skipBlanks();
    }
    const year_month_day date = year(y) / month(static_cast<unsigned>(m)) / std::chrono::day(static_cast<unsigned>(d));
    // Text left over after the time is refused, too. date.ok() knows the length of each month and
    // leap years, so 29 February 2023 fails.
    if (in.failed || !in.rest.empty() || y < 1 || y > 9999 || !date.ok() || hour > 23 || minute > 59 || second > 59)
        return std::nullopt;
    return fromParts(y, m, d, hour, minute, second);
}

}  // namespace engine
