#pragma once

// Where a bow or a lure stands on its ladder, and what the next level takes. At level 0 its first cards are still
// being collected: it is shown as it will be at level 1, which comes next.

#include <algorithm>

#include "player/account/AccountManager.h"
#include "ui/controls/Motion.h"
#include "ui/controls/UICostButton.h"
#include "ui/controls/UIToolTipButton.h"
#include "ui/panels/NoticeAnswer.h"

namespace archery {

struct CRefAnimal;
struct CRefAnimalLureLevelGroup;
struct CRefBow;
struct CRefBowLevelGroup;

template <class Row>
struct UpgradeStep {
    const Row* Former = nullptr;   // the level before; at the first one the same
    const Row* Current = nullptr;  // none when the tables do not know the ladder
    const Row* Next = nullptr;     // none at the highest level
    int32_t Level = 0;
    int32_t Cards = 0;

    int32_t Needed() const { return Next ? Next->CardAmount : 0; }
    int32_t FormerCards() const {  // when this level was taken
        return static_cast<int32_t>(std::min<int64_t>(int64_t{Cards} + (Current ? Current->CardAmount : 0), INT32_MAX));
    }
    int32_t Missing() const { return std::max(Needed() - Cards, 0); }
    bool IsReady() const { return Next && Missing() == 0; }
};

using BowStep = UpgradeStep<CRefBowLevelGroup>;
using LureStep = UpgradeStep<CRefAnimalLureLevelGroup>;
BowStep StepOf(const CRefBow& bow, int32_t level, int32_t cards);
LureStep StepOf(const CRefAnimal& animal, int32_t level, int32_t cards);
// Where the player is with it; without it at level 0.
BowStep StepOf(const CRefBow& bow);
LureStep StepOf(const CRefAnimal& animal);

// "12 / 20" and a bar as long; both are hidden when nothing is needed.
void ShowCards(const Ref<UILabel>& count, const Ref<UIProgressBar>& bar, int32_t cards, int32_t needed);

// What a page offers for the next level: its price, in another look while cards are missing, or the mark that there
// is none.
struct UpgradeOffer {
    Ref<UICostButton> On, Off;
    Ref<SceneObject> Full;

    // Whoever cannot pay leaves the page after they were told.
    template <class Row>
    void Show(const UpgradeStep<Row>& step, std::function<void()> upgrade, NoticeAnswer leave) const {
        show(step.Next != nullptr, step.IsReady(),
             step.Next ? static_cast<ECostType>(step.Next->CostType) : ECostType{},
             step.Next ? step.Next->CostAmount : 0, std::move(upgrade), std::move(leave));
    }

private:
    void show(bool hasNext, bool isReady, ECostType type, int32_t cost, std::function<void()> upgrade,
              NoticeAnswer leave) const;
};

// Whether the player has the cards and the money.
template <class Row>
bool IsPayable(const UpgradeStep<Row>& step) {
    return step.IsReady() &&
           AccountManager::Instance().CostCheck(static_cast<ECostType>(step.Next->CostType), step.Next->CostAmount);
}

// Shown when the cards suffice; it moves while the player can pay as well.
void ShowReadyMark(const Ref<SceneObject>& mark, bool isReady, bool isPayable);
template <class Row>
void ShowReadyMark(const Ref<SceneObject>& mark, const UpgradeStep<Row>& step) {
    ShowReadyMark(mark, step.IsReady(), IsPayable(step));
}

// Tells how many are missing.
void ShowMissingCards(const Ref<UIToolTipButton>& hint, int32_t missing);

// After a step: the bar that was full when it was taken starts over towards the next one.
template <class Row>
Routine PlayCards(const Ref<UILabel>& count, const Ref<UIProgressBar>& bar, const UpgradeStep<Row>& now, float time,
                  float delay, UIUtility::VoidDelegate whenDone = {}) {
    const int32_t used = now.Current ? now.Current->CardAmount : 0;
    return UIUtility::AmountUpgradeDirectCoroutine(bar, count, now.FormerCards(), used, now.Cards,
                                                   now.Next ? now.Needed() : used, time, delay, std::move(whenDone));
}

}  // namespace archery
