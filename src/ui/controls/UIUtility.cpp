#include "ui/controls/UIUtility.h"

#include <algorithm>
#include <cmath>

#include "core/CommonDefine.h"
#include "core/GameObjectUtility.h"
#include "core/TimeHelper.h"
#include "engine/object/World.h"
#include "engine/render/Camera.h"
#include "engine/ui/UIRoot.h"
#include "net/game/CNetworkManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery::UIUtility {

using GameObjectUtility::SafeText;
using LocalizeUtility::LocalizeFormat;

static constexpr int NoDate = 999;

static Culture culture() {
    return Localization::Instance().culture();
}

// --- numbers ---

std::string GetNumberChange(const FormatArgument& number, std::string_view strType) {
    return formatNumber(culture(), number, strType.empty() && number.isWhole() ? "n0" : strType);
}

std::string NumToString(int64_t num) {
    if (num < 1000) return std::to_string(num);
    const auto shortened = [num](float unit, const char* suffix) {
        const float value = std::round(static_cast<float>(num) / unit * 100) / 100;
        return formatNumber(culture(), value, "#.#") + suffix;
    };
    if (num >= 1'000'000'000) return shortened(1e9f, "B");
    if (num >= 1'000'000) return shortened(1e6f, "M");
    return shortened(1e3f, "K");
}

std::string NumToString(int64_t num, int max_digit, bool use_comma) {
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
    return formatNumber({}, index, "0000000000");
}

std::string_view GetCostIconName(ECostType type) {
    return type == ECostType::Cash ? "CommonIconCash" : "CommonIconCoin";
}

// --- time ---

std::string GetTimeString(TimeSpan span) {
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
    return policy == Always || (policy == SpecificPeriod && CheckTime(startTime, endTime, now()) == 0);
}

int CheckIntervalTimeMin(DateTime startTime, int interval, int duration) {
    const double minutes = (now() - startTime).totalSeconds() / 60;
    if (minutes <= 0) return -1;
    if (duration >= interval || interval <= 0) return 0;
    return std::round(std::fmod(minutes, interval)) >= duration ? 1 : 0;
}

int CheckIntervalTimeMin(std::string_view szStartTime, int interval, int duration) {
    const auto start = DateTime::parse(szStartTime);
    return start ? CheckIntervalTimeMin(*start, interval, duration) : NoDate;
}

// --- poses ---

void InitAnimation(Animation* animation, std::string_view clipName, float time) {
    AnimationState* state = animation ? animation->state(clipName) : nullptr;
    if (!state) return;
    animation->stop();
    animation->play(clipName);
    state->setTime(time < 0 ? state->length() : time);
    animation->sample();
    animation->stop();
}

// --- routines ---

static int between(int from, int to, float t) {
    return static_cast<int>(std::lerp(double(from), double(to), double(t)));
}

static float share(int amount, int whole) {
    return whole > 0 ? std::clamp(float(amount) / float(whole), 0.0f, 1.0f) : 0;
}

static void showAmount(const Ref<UILabel>& label, int amount, int max) {
    SafeText(label, std::to_string(amount) + " / " + std::to_string(max));
}

static void showBar(const Ref<UIProgressBar>& bar, float value) {
    if (bar) bar->setValue(value);
}

Routine CountDown(Ref<UILabel> label, DateTime end, std::string term) {
    for (TimeSpan left{1}; left > TimeSpan{};) {
        left = TimeUntil(end);
        const std::string time = GetTimeString(left);
        if (label) label->text = term.empty() ? time : LocalizeUtility::LocalizeFormat(term, time);
        if (left > TimeSpan{}) co_await realSeconds(0.5f);
    }
}

Routine EachFrame(float time, std::function<void(float)> redraw) {
    if (time <= 0) co_return;
    for (float t = TimeHelper::CheckDeltaTime() / time; t <= 1; t += TimeHelper::CheckDeltaTime() / time) {
        redraw(t);
        co_await nextFrame();
    }
}

Routine LabelAnim(Ref<UILabel> label, float startTime, float endTime, int startValue, int endValue, bool setFirstTime,
                  VoidDelegate delegateEnd) {
    const double play = gameClock().time + startTime, duration = endTime - startTime;
    if (label) {
        if (setFirstTime) SafeText(label, GetNumberChange(startValue));
        if (startTime > 0) co_await seconds(startTime);
        for (double now = gameClock().time; now < play + duration; now = gameClock().time) {
            const double t = std::clamp((now - play) / duration, 0.0, 1.0);
            SafeText(label, GetNumberChange(startValue + between(0, endValue - startValue, static_cast<float>(t))));
            co_await nextFrame();
        }
        SafeText(label, GetNumberChange(endValue));
    }
    if (delegateEnd) delegateEnd();
}

Routine ScoreLabelCoroutine(Ref<Animation> ani, std::string clipName, Ref<UILabel> label, int startScore, int endScore,
                            VoidDelegate onComplete) {
    if (!ani || !label || !ani->state(clipName)) co_return;
    const float length = ani->state(clipName)->length();
    const bool isLooping = ani->state(clipName)->loop;
    SafeText(label, std::to_string(startScore));
    ani->stop();
    ani->play(clipName);
    double start = gameClock().realTime;
    while (ani && label) {
        co_await endOfFrame();
        if (!ani) break;
        const double elapsed = gameClock().realTime - start;
        const float t = length > 0 ? std::min(static_cast<float>(elapsed) / length, 1.0f) : 1;
        SafeText(label, std::to_string(startScore + std::lround(t * (double(endScore) - startScore))));
        ani->state(clipName)->setNormalizedTime(t);
        ani->sample();
        if (t < 1) continue;
        if (!isLooping || length <= 0) break;
        start = gameClock().realTime;
    }
    SafeText(label, std::to_string(endScore));
    if (onComplete) onComplete();
}

Routine AmountAcquireDirectCoroutine(Ref<UIProgressBar> bar, Ref<UILabel> label, int prev, int curr, int max,
                                     float time, float delayTime, VoidDelegate callback) {
    if (!bar) co_return;
    const float from = share(prev, max), to = share(curr, max);
    bar->setValue(from);
    showAmount(label, prev, max);
    if (delayTime > 0) co_await seconds(delayTime);
    Routine growth = EachFrame(time, [&](float t) {
        showBar(bar, std::lerp(from, to, t));
        showAmount(label, between(prev, curr, t), max);
    });
    co_await std::move(growth);
    showAmount(label, curr, max);
    showBar(bar, to);
    if (callback) callback();
}

Routine AmountUpgradeDirectCoroutine(Ref<UIProgressBar> bar, Ref<UILabel> label, int curr, int currMax, int next,
                                     int nextMax, float time, float delayTime, VoidDelegate callback) {
    if (!bar) co_return;
    bar->setValue(1);
    showAmount(label, curr, currMax);
    if (delayTime > 0) co_await seconds(delayTime);
    const float to = share(next, nextMax);
    Routine growth = EachFrame(time, [&](float t) {
        showBar(bar, to * t);
        showAmount(label, between(curr, next, t), nextMax);
    });
    co_await std::move(growth);
    showAmount(label, next, nextMax);
    showBar(bar, to);
    if (callback) callback();
}

// Both forms of an upgrade: the text depends on how far it has come.
static Routine showUpgrade(Ref<UILabel> label, std::function<std::string(float)> textAt, Ref<UIProgressBar> bar,
                           float pbNextValue, float time) {
    if (!label) co_return;
    const float from = bar ? bar->value() : 0;
    Routine growth = EachFrame(time, [&](float t) {
        SafeText(label, textAt(t));
        showBar(bar, std::lerp(from, pbNextValue, t));
    });
    co_await std::move(growth);
    SafeText(label, textAt(1));
    showBar(bar, pbNextValue);
}

Routine UpgradeDirectCoroutine(std::string format, Ref<UILabel> label, float currValue, float nextValue,
                               Ref<UIProgressBar> bar, float pbNextValue, float time, std::string strType) {
    const auto textAt = [=](float t) {
        return formatText(culture(), format, GetNumberChange(std::lerp(currValue, nextValue, t), strType));
    };
    return showUpgrade(label, textAt, bar, pbNextValue, time);
}

Routine UpgradeDirectCoroutine(std::string format, Ref<UILabel> label, int currValue, int nextValue,
                               Ref<UIProgressBar> bar, float pbNextValue, float time, int currMin, int nextMin) {
    const auto textAt = [=](float t) {
        const std::string value = GetNumberChange(between(currValue, nextValue, t));
        if (currMin <= 0 || nextMin <= 0) return formatText(culture(), format, value);
        return formatText(culture(), format, GetNumberChange(between(currMin, nextMin, t)), value);
    };
    return showUpgrade(label, textAt, bar, pbNextValue, time);
}

Routine MoveSlotPosChange(Ref<SceneObject> slot1, Ref<SceneObject> slot2, float delayTime, float time,
                          OnMoveComplete onMoveComplete) {
    if (!slot1 || !slot2) co_return;
    if (delayTime > 0) co_await seconds(delayTime);
    if (!slot1 || !slot2) co_return;
    const Vec3 first = slot1->localPosition(), second = slot2->localPosition();
    const auto moveTo = [&](Vec3 place1, Vec3 place2) {
        if (slot1) slot1->setLocalPosition(place1);
        if (slot2) slot2->setLocalPosition(place2);
    };
    Routine motion = EachFrame(time, [&](float t) { moveTo(glm::mix(first, second, t), glm::mix(second, first, t)); });
    co_await std::move(motion);
    moveTo(second, first);
    if (onMoveComplete) onMoveComplete(slot1.get(), slot2.get());
}

Routine ScrollViewWaitAnchorResetPositon(Ref<UIScrollView> scroll, Ref<UIGrid> grid, Ref<UITable> table) {
    if (scroll && scroll->panel() && scroll->panel()->isAnchored()) scroll->panel()->UpdateAnchors();
    co_await nextFrame();
    if (grid) grid->Reposition();
    if (table) table->Reposition();
    if (scroll) scroll->ResetPosition();
}

// --- places ---

bool GetPosViewportPoint(Vec3 pos, Vec3& screenPos) {
    const Camera* camera = Camera::main();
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
    uiPos = root ? root->worldPoint(Vec2(screenPos) * UIRoot::screenSize()) : Vec3(0);
    uiPos.z = 0;
    return isOnScreen;
}

}  // namespace archery::UIUtility
