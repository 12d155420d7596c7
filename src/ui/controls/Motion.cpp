/*
 * Plays interface effects as coroutines: countdowns, counting labels, growing bars and slots that
 * swap places. Most of the effects with a fixed length run through EachFrame(), which calls a
 * redraw function with the elapsed share of the time; the caller then sets the exact final state
 * and calls its callback. Parameters are taken by value, since a routine goes on after the call
 * that made it. Widgets are tested again after waits, because they may disappear in between.
 */
#include "ui/controls/Motion.h"

#include <algorithm>
#include <cmath>

#include "core/GameObjectUtility.h"
#include "core/TimeHelper.h"
#include "engine/localization/Format.h"
#include "engine/object/World.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery::UIUtility {

using GameObjectUtility::SafeText;

// Puts an object into the pose that a clip has at one time, without letting it run. The clip is
// played so that sample() applies it, and stopped only after that. A negative time means the
// clip's end.
void InitAnimation(Animation* animation, std::string_view clipName, float time) {
    AnimationState* state = animation ? animation->state(clipName) : nullptr;
    if (!state) return;
    animation->stop();
    animation->play(clipName);
    state->setTime(time < 0 ? state->length() : time);
    animation->sample();
    animation->stop();
}

void InitAnimation(const Ref<Animation>& animation, float time) {
    if (animation && animation->clip) InitAnimation(animation.get(), animation->clip->clipName(), time);
}

static int between(int from, int to, float t) {
    // Computes in double because float can't hold every int above 16,777,216. The cast drops the
    // fraction: from 0 to 10 at 0.99 gives 9, and only t = 1 gives 10.
    return static_cast<int>(std::lerp(double(from), double(to), double(t)));
}

static float share(int amount, int whole) {
    // 150 of 100 gives a full bar, not 1.5, and a whole of 0 gives an empty one instead of a
    // division by zero.
    return whole > 0 ? std::clamp(float(amount) / float(whole), 0.0f, 1.0f) : 0;
}

static void showAmount(const Ref<UILabel>& label, int amount, int max) {
    SafeText(label, std::to_string(amount) + " / " + std::to_string(max));
}

static void showBar(const Ref<UIProgressBar>& bar, float value) {
    if (bar) bar->setValue(value);
}

Routine CountDown(Ref<UILabel> label, DateTime end, std::string term) {
    // Starting with one tick makes the loop run at least once, so a time already past still gets
    // its text. The text is also written for the round that ends the loop.
    for (TimeSpan left{1}; left > TimeSpan{};) {
        left = TimeUntil(end);
        const std::string time = GetTimeString(left);
        if (label) label->text = term.empty() ? time : LocalizeUtility::LocalizeFormat(term, time);
        // Waiting half a second keeps the shown seconds from lagging by much more than that.
        if (left > TimeSpan{}) co_await realSeconds(0.5f);
    }
}

// Doesn't promise a call with 1: with a time of 0.5 and frames of 0.2 seconds, redraw gets 0.4 and
// 0.8, and then the loop ends at 1.2. With a time of 0 or less it isn't called at all. Callers
// must therefore set the end state themselves.
Routine EachFrame(float time, std::function<void(float)> redraw) {
    if (time <= 0) co_return;
    for (float t = TimeHelper::CheckDeltaTime() / time; t <= 1; t += TimeHelper::CheckDeltaTime() / time) {
        redraw(t);
        co_await nextFrame();
    }
}

Routine LabelAnim(Ref<UILabel> label, float startTime, float endTime, int startValue, int endValue, bool setFirstTime,
                  VoidDelegate delegateEnd) {
    // Both times count from the start of the routine: with 1 and 3 the label waits one second and
    // then counts for two.
    const double play = gameClock().time + startTime, duration = endTime - startTime;
    if (label) {
        if (setFirstTime) SafeText(label, GetNumberChange(startValue));
        if (startTime > 0) co_await seconds(startTime);
        for (double now = gameClock().time; now < play + duration; now = gameClock().time) {
            // The clamp covers a wait that ends slightly before or after the planned moment.
            const double t = std::clamp((now - play) / duration, 0.0, 1.0);
            // Interpolating the difference rounds towards startValue in both directions: from 10
            // to 0 at 0.25 the step is -2.5, cut to -2, and the label shows 8.
            SafeText(label, GetNumberChange(startValue + between(0, endValue - startValue, static_cast<float>(t))));
            co_await nextFrame();
        }
        SafeText(label, GetNumberChange(endValue));
    }
    // Also reached without a label, at once, so code that waits for the end still goes on.
    if (delegateEnd) delegateEnd();
}

// Moves a clip and a score together on real time. If the animation, the label or the clip is
// missing at the start, it ends without calling onComplete.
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
        // The animation may have gone during the wait, and it is used again below.
        if (!ani) break;
        const double elapsed = gameClock().realTime - start;
        const float t = length > 0 ? std::min(static_cast<float>(elapsed) / length, 1.0f) : 1;
        // Computed in double and rounded, so that t = 1 gives exactly endScore.
        SafeText(label, std::to_string(startScore + std::lround(t * (double(endScore) - startScore))));
        // Sets the clip's time from the same t as the score, so the two can't drift apart.
        ani->state(clipName)->setNormalizedTime(t);
        ani->sample();
        if (t < 1) continue;
        // A looping clip counts again from startScore until the animation or the label is gone;
        // onComplete comes only then. A clip without length ends here even if it loops.
        if (!isLooping || length <= 0) break;
        start = gameClock().realTime;
    }
    SafeText(label, std::to_string(endScore));
    if (onComplete) onComplete();
}

// Fills a bar from prev to curr of the same max. With 20, 50 and 100 it goes from 0.2 to 0.5 and
// the label from "20 / 100" to "50 / 100". If curr exceeds max, the bar stops at full while the
// label shows the real amount. Without a bar nothing happens, and the callback isn't called.
Routine AmountAcquireDirectCoroutine(Ref<UIProgressBar> bar, Ref<UILabel> label, int prev, int curr, int max,
                                     float time, float delayTime, VoidDelegate callback) {
    if (!bar) co_return;
    const float from = share(prev, max), to = share(curr, max);
    bar->setValue(from);
    showAmount(label, prev, max);
    if (delayTime > 0) co_await seconds(delayTime);
    // The lambda refers to locals of this coroutine. They stay valid because the coroutine is
    // suspended, not finished, while it awaits growth.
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

// Both forms of UpgradeDirectCoroutine(). `textAt` returns the text for a part of the time, 0 to 1.
static Routine showUpgrade(Ref<UILabel> label, std::function<std::string(float)> textAt, Ref<UIProgressBar> bar,
                           float pbNextValue, float time) {
    // The label is required, the bar is optional: without a label the bar doesn't move either.
    if (!label) co_return;
    // The bar grows from wherever it stands, so callers give only its end value.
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
    // This function returns the routine and is finished long before the text is last needed, so
    // the lambda has to hold copies, not references.
    const auto textAt = [=](float t) {
        return formatText(Localization::Instance().culture(), format,
                          GetNumberChange(std::lerp(currValue, nextValue, t), strType));
    };
    return showUpgrade(label, textAt, bar, pbNextValue, time);
}

Routine UpgradeDirectCoroutine(std::string format, Ref<UILabel> label, int currValue, int nextValue,
                               Ref<UIProgressBar> bar, float pbNextValue, float time, int currMin, int nextMin) {
    const auto textAt = [=](float t) {
        const std::string value = GetNumberChange(between(currValue, nextValue, t));
        // The format gets one value, or two if both minimums are above 0: the minimum as its first
        // argument and the value as its second. From 10-30 to 20-50, halfway, these are 15 and 40.
        if (currMin <= 0 || nextMin <= 0) return formatText(Localization::Instance().culture(), format, value);
        return formatText(Localization::Instance().culture(), format, GetNumberChange(between(currMin, nextMin, t)),
                          value);
    };
    return showUpgrade(label, textAt, bar, pbNextValue, time);
}

Routine MoveSlotPosChange(Ref<SceneObject> slot1, Ref<SceneObject> slot2, float delayTime, float time,
                          OnMoveComplete onMoveComplete) {
    if (!slot1 || !slot2) co_return;
    if (delayTime > 0) co_await seconds(delayTime);
    // Tested again because a slot may have disappeared during the delay. The places are read only
    // now, so a move made while waiting is taken into account.
    if (!slot1 || !slot2) co_return;
    const Vec3 first = slot1->localPosition(), second = slot2->localPosition();
    const auto moveTo = [&](Vec3 place1, Vec3 place2) {
        if (slot1) slot1->setLocalPosition(place1);
        if (slot2) slot2->setLocalPosition(place2);
    };
    // The places are local ones, so the swap is exact only for slots with the same parent.
    Routine motion = EachFrame(time, [&](float t) { moveTo(glm::mix(first, second, t), glm::mix(second, first, t)); });
    co_await std::move(motion);
    moveTo(second, first);
    if (onMoveComplete) onMoveComplete(slot1.get(), slot2.get());
}

// The order matters: the panel's anchors are brought up to date first, a frame passes, the grid
// and table arrange their items, and only then is the scroll position reset, as it depends on
// where the contents lie.
Routine ScrollViewWaitAnchorResetPositon(Ref<UIScrollView> scroll, Ref<UIGrid> grid, Ref<UITable> table) {
    if (scroll && scroll->panel() && scroll->panel()->isAnchored()) scroll->panel()->UpdateAnchors();
    co_await nextFrame();
    if (grid) grid->Reposition();
    if (table) table->Reposition();
    if (scroll) scroll->ResetPosition();
}

}  // namespace archery::UIUtility
