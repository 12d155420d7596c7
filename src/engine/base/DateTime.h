#pragma once

// Points in time and spans as whole ticks of 100 nanoseconds. Time 0 is the start of the year 1 and
// means "not set". No time zone is kept; everything that is compared with the server is UTC.

#include <chrono>
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

struct TimeSpan {
    static constexpr int64_t TicksPerMillisecond = 10'000;
    static constexpr int64_t TicksPerSecond = 10'000'000;

    int64_t ticks = 0;

    static constexpr TimeSpan seconds(double value) { return {static_cast<int64_t>(value * TicksPerSecond)}; }
    static constexpr TimeSpan milliseconds(int64_t value) { return {value * TicksPerMillisecond}; }

    constexpr double totalSeconds() const { return static_cast<double>(ticks) / TicksPerSecond; }
    constexpr int64_t totalMilliseconds() const { return ticks / TicksPerMillisecond; }
    constexpr int64_t wholeSeconds() const { return ticks / TicksPerSecond; }
    constexpr int days() const { return static_cast<int>(wholeSeconds() / 86400); }
    constexpr int hours() const { return static_cast<int>(wholeSeconds() / 3600 % 24); }
    constexpr int minutes() const { return static_cast<int>(wholeSeconds() / 60 % 60); }
    constexpr int secondsPart() const { return static_cast<int>(wholeSeconds() % 60); }

    constexpr auto operator<=>(const TimeSpan&) const = default;
    constexpr TimeSpan operator+(TimeSpan other) const { return {ticks + other.ticks}; }
    constexpr TimeSpan operator-(TimeSpan other) const { return {ticks - other.ticks}; }
};

// The time since the computer was started. Unlike std::chrono::steady_clock, this includes the time that the computer
// was asleep.
TimeSpan uptime();

struct DateTime {
    static constexpr int64_t MaxTicks = 3'155'378'975'999'999'999;  // the last tick of the year 9999
    static constexpr int64_t UnixEpochSeconds = 62'135'596'800;

    int64_t ticks = 0;

    static DateTime utcNow();
    static constexpr DateTime fromUnixSeconds(int64_t seconds) {
        return {(seconds + UnixEpochSeconds) * TimeSpan::TicksPerSecond};
    }
    static DateTime fromParts(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);

    // "2026-01-31", "2026/1/31" or "1/31/2026", optionally followed by "13:05", "13:05:09" or "1:05 PM".
    static std::optional<DateTime> parse(std::string_view text);

    constexpr bool isSet() const { return ticks != 0; }
    constexpr int64_t unixSeconds() const { return ticks / TimeSpan::TicksPerSecond - UnixEpochSeconds; }
    int day() const;           // of the month
    std::string text() const;  // "2026-01-31 13:05:09"

    constexpr auto operator<=>(const DateTime&) const = default;
    constexpr TimeSpan operator-(DateTime other) const { return {ticks - other.ticks}; }

    // Results outside the calendar are clamped to its first or last tick.
    constexpr DateTime operator+(TimeSpan span) const {
        int64_t sum = 0;
        if (__builtin_add_overflow(ticks, span.ticks, &sum)) sum = span.ticks > 0 ? MaxTicks : 0;
        return {sum < 0 ? 0 : sum > MaxTicks ? MaxTicks : sum};
    }
    constexpr DateTime operator-(TimeSpan span) const { return *this + TimeSpan{-span.ticks}; }
};

}  // namespace engine
