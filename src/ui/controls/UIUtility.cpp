/*
 * Stateless helpers that share two sources: the player's culture for formatting, and the network
 * manager's server time for checks against the present. Checks on date texts parse them first and
 * then use the DateTime forms, with a separate code for unreadable texts. The 3D helpers go from
 * the world to the viewport and from there to the interface.
 */
#include "ui/controls/UIUtility.h"

#include <algorithm>
#include <cmath>

#include "core/CommonDefine.h"
#include "engine/render/Camera.h"
#include "engine/ui/UIRoot.h"
#include "net/game/CNetworkManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery::UIUtility {

using LocalizeUtility::LocalizeFormat;

// Lies outside the results -1 to 1 of the checks that return it.
static constexpr int NoDate = 999;

static Culture culture() {
    return Localization::Instance().culture();
}

// --- numbers ---

std::string GetNumberChange(const FormatArgument& number, std::string_view strType) {
    return formatNumber(culture(), number, strType.empty() && number.isWhole() ? "n0" : strType);
}

// Only appends the sign, without scaling: 25 stands for 25%, not 0.25.
std::string GetPercent(const FormatArgument& number, std::string_view strType) {
    return GetNumberChange(number, strType).append(culture().percent);
}

std::string RangeText(int32_t min, int32_t max, std::string_view between) {
    std::string text = GetNumberChange(min);
    if (max != min) text.append(between).append(GetNumberChange(max));
    return text;
}

std::string NumToString(int64_t num) {
    if (num < 1000) return std::to_string(num);
    const auto shortened = [num](float unit, const char* suffix) {
        const float value = std::round(static_cast<float>(num) / unit * 100) / 100;
        return formatNumber(culture(), value, "#.#") + suffix;
    };
    // The unit is chosen before rounding, so 999,999 becomes 1000K. Negative numbers have already
    // returned above, unshortened.
    if (num >= 1'000'000'000) return shortened(1e9f, "B");
    if (num >= 1'000'000) return shortened(1e6f, "M");
    return shortened(1e3f, "K");
}

std::string NumToString(int64_t num, int max_digit, bool use_comma) {
    // 10 to the 18th still fits int64_t, the next power does not. With 3 digits cap is 1000, so
    // 12,345 becomes 999.
    constexpr int MostDigits = 18;
    int64_t cap = 1;
    for (int digit = std::min(max_digit, MostDigits); digit > 0; --digit) cap *= 10;
    num = std::min(num, cap - 1);
    return use_comma ? GetNumberChange(num) : std::to_string(num);
}

std::string GetWeight(float weight, bool isKG) {
    return formatNumber(culture(), weight, "0.##") + (isKG ? LocalizeUtility::Localize("InGameResultKg") : "");
}

std::string GetSortName(int index) {
    // The empty culture keeps the names independent of the player's language. Ten digits hold the
    // largest int; 42 becomes 0000000042 and sorts before 0000000100.
    return formatNumber({}, index, "0000000000");
}

std::string_view GetCostIconName(ECostType type) {
    return type == ECostType::Cash ? "CommonIconCash" : "CommonIconCoin";
}

// --- time ---

std::string GetTimeString(TimeSpan span) {
    // Only the unit right below the largest is added, and it is left out at 0: 1 h 0 min 5 s shows
    // just the hour. A span of zero shows 0 seconds.
    const int days = span.days(), hours = span.hours(), minutes = span.minutes(), seconds = span.secondsPart();
    if (days > 0)
        return hours > 0 ? LocalizeFormat("Common_TimeDH", days, hours) : LocalizeFormat("Common_TimeD", days);
    if (hours > 0)
        return minutes > 0 ? LocalizeFormat("Common_TimeHM", hours, minutes) : LocalizeFormat("Common_TimeH", hours);
    if (minutes > 0)
        return seconds > 0 ? LocalizeFormat("Common_TimeMS", minutes, seconds)
                           : LocalizeFormat("Common_TimeM", minutes);
    return LocalizeFormat("Common_TimeS", seconds);
}

static DateTime now() {
    return CNetworkManager::Instance().ServerTime();
}

TimeSpan TimeUntil(DateTime end) {
    return std::max(end - now(), TimeSpan{});
}
DateTime NextDailyReset() {
    constexpr int64_t Day = 86400 * TimeSpan::TicksPerSecond;
    // The division drops the time of day, so exactly at midnight the result is a full day ahead.
    return {(now().ticks / Day + 1) * Day};
}

int CheckTime(DateTime startTime, DateTime endTime, DateTime time) {
    return time < startTime ? -1 : time > endTime ? 1 : 0;
}

int CheckTime(std::string_view startTime, std::string_view endTime, DateTime time) {
    const auto start = DateTime::parse(startTime), end = DateTime::parse(endTime);
    return start && end ? CheckTime(*start, *end, time) : -2;
}

int CheckTimeNow(DateTime startTime, DateTime endTime) {
    return CheckTime(startTime, endTime, now());
}
int CheckTimeNow(DateTime endTime) {
    return endTime <= now() ? -1 : 0;
}

int CheckTimeNow(std::string_view szEndtime) {
    const auto end = DateTime::parse(szEndtime);
    return end ? CheckTimeNow(*end) : NoDate;
}

bool ValidSale(CommonDefine::SalePolicy policy, std::string_view startTime, std::string_view endTime) {
    using enum CommonDefine::SalePolicy;
    // An unreadable date gives -2 and so no sale; with Always the texts are not read.
    return policy == Always || (policy == SpecificPeriod && CheckTime(startTime, endTime, now()) == 0);
}

int CheckIntervalTimeMin(DateTime startTime, int interval, int duration) {
    const double minutes = (now() - startTime).totalSeconds() / 60;
    if (minutes <= 0) return -1;
    // A duration that fills the interval means always open once begun. An interval of 0 also ends
    // here, before it could reach fmod.
    if (duration >= interval || interval <= 0) return 0;
    // With interval 60 and duration 10, 125 minutes leave 5: open; 130 leave 10: closed. Rounding
    // to whole minutes closes the window from 9.5 on.
    return std::round(std::fmod(minutes, interval)) >= duration ? 1 : 0;
}

int CheckIntervalTimeMin(std::string_view szStartTime, int interval, int duration) {
    const auto start = DateTime::parse(szStartTime);
    return start ? CheckIntervalTimeMin(*start, interval, duration) : NoDate;
}

// --- places ---

bool GetPosViewportPoint(Vec3 pos, Vec3& screenPos) {
    const Camera* camera = Camera::main();
    // Without a camera, -1 lies outside the screen, so the result is false.
    screenPos = camera ? camera->worldToViewportPoint(pos) : Vec3(-1);
    return screenPos.x >= 0 && screenPos.x <= 1 && screenPos.y >= 0 && screenPos.y <= 1;
}

Vec3 Get3DPostoWorldPoint(Vec3 pos) {
    Vec3 uiPos, screenPos;
    Get3DPostoWorldPoint2(pos, uiPos, screenPos);
    return uiPos;
}

bool Get3DPostoWorldPoint2(Vec3 pos, Vec3& uiPos, Vec3& screenPos) {
    const bool isOnScreen = GetPosViewportPoint(pos, screenPos);
    const UIRoot* root = UIRoot::current();
    // Computed for points off the screen too; the return value tells them apart. Viewport 0.5 on a
    // width of 1920 is 960.
    uiPos = root ? root->worldPoint(Vec2(screenPos) * UIRoot::screenSize()) : Vec3(0);
    uiPos.z = 0;
    return isOnScreen;
}

}  // namespace archery::UIUtility
