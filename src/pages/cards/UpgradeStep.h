#pragma once

// The current level of a bow or a lure, and what its next level needs. At level 0, the player is still collecting the
// first cards: Current already describes level 1 then, and so does Next.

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
    const Row* Former = nullptr;   // the level before Current; at level 1 the same as Current
    const Row* Current = nullptr;  // null if the design tables have no levels for it
    const Row* Next = nullptr;     // null at the highest level
    int32_t Level = 0;
    int32_t Cards = 0;

    int32_t Needed() const { return Next ? Next->CardAmount : 0; }
    int32_t FormerCards() const {  // before the upgrade to this level
        return static_cast<int32_t>(std::min<int64_t>(int64_t{Cards} + (Current ? Current->CardAmount : 0), INT32_MAX));
    }
    int32_t Missing() const { return std::max(Needed() - Cards, 0); }
    bool IsReady() const { return Next && Missing() == 0; }
};

using BowStep = UpgradeStep<CRefBowLevelGroup>;
using LureStep = UpgradeStep<CRefAnimalLureLevelGroup>;
BowStep StepOf(const CRefBow& bow, int32_t level, int32_t cards);
LureStep StepOf(const CRefAnimal& animal, int32_t level, int32_t cards);
// The player's own bow or lure; at level 0 if they do not have it.
BowStep StepOf(const CRefBow& bow);
LureStep StepOf(const CRefAnimal& animal);

// Shows "12 / 20" and fills the bar to match; hides both when no cards are needed.
void ShowCards(const Ref<UILabel>& count, const Ref<UIProgressBar>& bar, int32_t cards, int32_t needed);

// A page's buttons for the next level, of which one is shown: On with enough cards, Off while cards are missing, Full
// at the highest level.
struct UpgradeOffer {
    Ref<UICostButton> On, Off;
    Ref<SceneObject> Full;

    // If the player cannot pay, a notice says so, and `leave` is called after it.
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

// Shows the mark if there are enough cards, and animates it if the player can also pay.
void ShowReadyMark(const Ref<SceneObject>& mark, bool isReady, bool isPayable);
template <class Row>
void ShowReadyMark(const Ref<SceneObject>& mark, const UpgradeStep<Row>& step) {
    ShowReadyMark(mark, step.IsReady(), IsPayable(step));
}

// Opens a tooltip that says how many cards are missing.
void ShowMissingCards(const Ref<UIToolTipButton>& hint, int32_t missing);

// Animates the cards after an upgrade: the bar, which was full before, starts again towards the next level.
template <class Row>
Routine PlayCards(const Ref<UILabel>& count, const Ref<UIProgressBar>& bar, const UpgradeStep<Row>& now, float time,
                  float delay, UIUtility::VoidDelegate whenDone = {}) {
    const int32_t used = now.Current ? now.Current->CardAmount : 0;
    return UIUtility::AmountUpgradeDirectCoroutine(bar, count, now.FormerCards(), used, now.Cards,
                                                   now.Next ? now.Needed() : used, time, delay, std::move(whenDone));
}

}  // namespace archery
