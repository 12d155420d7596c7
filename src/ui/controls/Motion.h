#pragma once

// Animations of the interface: numbers that count, bars that fill, rows that change places. The caller runs these
// routines, usually in a RoutineSlot of its own. The widgets may be null, and may be destroyed meanwhile.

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

// Stops the animation at this time of the clip; below 0: at its end. The second form uses the animation's default clip.
void InitAnimation(Animation* animation, std::string_view clipName, float time);
void InitAnimation(const Ref<Animation>& animation, float time);

// Shows the time left, updated twice a second until it is over. If a term is given, the time is inserted into its text.
Routine CountDown(Ref<UILabel> label, DateTime end, std::string term = {});

// Calls `redraw` every frame with the part of the time that has passed, 0 to 1. The caller draws the final state.
Routine EachFrame(float time, std::function<void(float)> redraw);

// Counts the label up. Both times are in seconds of game time from now.
Routine LabelAnim(Ref<UILabel> label, float startTime, float endTime, int startValue, int endValue, bool setFirstTime,
                  VoidDelegate delegateEnd);
// Counts the score up while the clip plays, in real time.
Routine ScoreLabelCoroutine(Ref<Animation> ani, std::string clipName, Ref<UILabel> label, int startScore, int endScore,
                            VoidDelegate onComplete);
// "3 / 10" grows to "7 / 10", and the bar with it.
Routine AmountAcquireDirectCoroutine(Ref<UIProgressBar> bar, Ref<UILabel> label, int prev, int curr, int max,
                                     float time, float delayTime, VoidDelegate callback);
// After a level-up, the full bar starts at 0 again and fills to the next level's amount.
Routine AmountUpgradeDirectCoroutine(Ref<UIProgressBar> bar, Ref<UILabel> label, int curr, int currMax, int next,
                                     int nextMax, float time, float delayTime, VoidDelegate callback);
// Counts up a value inside a text. The second form can show a range of two values.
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
