#pragma once

// What moves on a screen: numbers that count, bars that fill, rows that change places, lists that settle. The routines
// are run by the caller, usually in a slot of its own; whatever they show on may be missing or go away.

#include <functional>
#include <string>

#include "engine/animation/Animation.h"
#include "engine/base/DateTime.h"
#include "engine/object/Routine.h"
#include "engine/ui/UIGrid.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UIProgressBar.h"
#include "engine/ui/UIScrollView.h"
#include "engine/ui/UITable.h"

namespace archery::UIUtility {

using namespace engine;
using VoidDelegate = std::function<void()>;

// Rests the animation at that time of a clip; below 0 at its end.
void InitAnimation(Animation* animation, std::string_view clipName, float time);

// The time left, twice a second until there is none; inside a sentence if a term is named.
Routine CountDown(Ref<UILabel> label, DateTime end, std::string term = {});

// Redraws every frame with how much of the time has passed, but not at its end.
Routine EachFrame(float time, std::function<void(float)> redraw);

// Counts the label up between the two times, in game time from now.
Routine LabelAnim(Ref<UILabel> label, float startTime, float endTime, int startValue, int endValue, bool setFirstTime,
                  VoidDelegate delegateEnd);
// Counts the score up while the clip plays, in real time.
Routine ScoreLabelCoroutine(Ref<Animation> ani, std::string clipName, Ref<UILabel> label, int startScore, int endScore,
                            VoidDelegate onComplete);
// "3 / 10" grows to "7 / 10", and the bar with it.
Routine AmountAcquireDirectCoroutine(Ref<UIProgressBar> bar, Ref<UILabel> label, int prev, int curr, int max,
                                     float time, float delayTime, VoidDelegate callback);
// A full bar starts over towards the next level's amount.
Routine AmountUpgradeDirectCoroutine(Ref<UIProgressBar> bar, Ref<UILabel> label, int curr, int currMax, int next,
                                     int nextMax, float time, float delayTime, VoidDelegate callback);
// A value, or a range of two, grows inside its sentence.
Routine UpgradeDirectCoroutine(std::string format, Ref<UILabel> label, float currValue, float nextValue,
                               Ref<UIProgressBar> bar, float pbNextValue, float time, std::string strType);
Routine UpgradeDirectCoroutine(std::string format, Ref<UILabel> label, int currValue, int nextValue,
                               Ref<UIProgressBar> bar, float pbNextValue, float time, int currMin, int nextMin);
// Two rows of a list glide to each other's place.
using OnMoveComplete = std::function<void(SceneObject*, SceneObject*)>;
Routine MoveSlotPosChange(Ref<SceneObject> slot1, Ref<SceneObject> slot2, float delayTime, float time,
                          OnMoveComplete onMoveComplete);
// Arranges a list once its anchors have settled, and shows its start.
Routine ScrollViewWaitAnchorResetPositon(Ref<UIScrollView> scroll, Ref<UIGrid> grid, Ref<UITable> table);

}  // namespace archery::UIUtility
