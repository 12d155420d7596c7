/*
 * Works out where a bow or a lure stands between its levels, and shows the cards, the ready mark
 * and the upgrade buttons. The StepOf overloads end in one template, which picks the level rows;
 * those without a level take level and cards from the account first. The functions that show
 * something receive finished values and do not look up the account themselves.
 */
#include "pages/cards/UpgradeStep.h"

#include "core/AniUtility.h"
#include "core/GameObjectUtility.h"
#include "data/tables/AnimalTables.h"
#include "data/tables/BowTables.h"
#include "data/views/DataManager.h"
#include "player/account/Payment.h"
#include "ui/controls/Motion.h"
#include "ui/controls/UIUtility.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

using GameObjectUtility::SafeSetActive;

// Finds the rows of the previous, the shown and the next level. Level 0 uses row 1 for the first
// two, and its next row is 1 as well, while the step keeps level 0. At level 5 of 5, the rows are
// 4, 5 and null.
template <class Row, class Find>
static UpgradeStep<Row> step(int32_t level, int32_t maxLevel, int32_t cards, Find find) {
    const int32_t shown = std::max(level, 1);
    const int32_t next = level + 1;
    return {find(std::max(shown - 1, 1)), find(shown), next <= maxLevel ? find(next) : nullptr, level, cards};
}

BowStep StepOf(const CRefBow& bow, int32_t level, int32_t cards) {
    return step<CRefBowLevelGroup>(level, bow.MaxLevel, cards, [&](int32_t rowLevel) {
        return DataManager::Instance().GetBowLevelGroupRef(bow.LevelGroupID, rowLevel);
    });
}

LureStep StepOf(const CRefAnimal& animal, int32_t level, int32_t cards) {
    return step<CRefAnimalLureLevelGroup>(level, animal.LureMaxLevel, cards, [&](int32_t rowLevel) {
        return DataManager::Instance().GetAnimalLureLevelRef(animal.LureLevelGroupID, rowLevel);
    });
}

BowStep StepOf(const CRefBow& bow) {
    // A bow that is not owned starts at level 0 with no cards.
    const auto own = AccountManager::Instance().GetBowEquipment(bow.BowID);
    return StepOf(bow, own ? own->Level() : 0, own ? own->Amount : 0);
}

LureStep StepOf(const CRefAnimal& animal) {
    const auto own = AccountManager::Instance().GetAnimalLureEquipItem(animal.AnimalID);
    return StepOf(animal, own ? own->Level() : 0, own ? own->Amount : 0);
}

// If no cards are needed, as when nothing is left to collect for, both widgets are hidden.
void ShowCards(const Ref<UILabel>& count, const Ref<UIProgressBar>& bar, int32_t cards, int32_t needed) {
    SafeSetActive(count, needed > 0);
    SafeSetActive(bar, needed > 0);
    GameObjectUtility::SafeTextFormat(count, "{0} / {1}", cards, needed);
    if (bar) bar->setValue(UIUtility::ShareOf(cards, needed));
}

void ShowReadyMark(const Ref<SceneObject>& mark, bool isReady, bool isPayable) {
    SafeSetActive(mark, isReady);
    Animation* animation = mark ? mark->getComponent<Animation>() : nullptr;
    // Without an animation, the mark is just shown or hidden.
    if (!animation || !animation->clip) return;
    animation->playsAutomatically = isPayable;
    if (isPayable)
        AniUtility::SafePlay(animation);
    else
        UIUtility::InitAnimation(animation, 0);
}

void UpgradeOffer::show(bool hasNext, bool isReady, ECostType type, int32_t cost, std::function<void()> upgrade,
                        NoticeAnswer leave) const {
    // At most one of the three is shown. Without a next level it is Full, whatever isReady says.
    SafeSetActive(On, hasNext && isReady);
    SafeSetActive(Off, hasNext && !isReady);
    SafeSetActive(Full, !hasNext);
    // The handler keeps copies of price and callbacks, since the tap comes after this call.
    if (On) On->SetCostButton(type, cost, [=](ECostType, int) { PayOrNotice(type, cost, upgrade, leave); });
    if (Off)
        Off->SetCostButton(type, cost, [](ECostType, int) {
            // This button shows the same price, but a tap explains that cards are lacking instead
            // of paying.
            UIPopupPanelManager::Instance()->SetNoticePopup(NoticeType::CardAmountCaughtShort, NoticeButtonType::Ok);
        });
}

void ShowMissingCards(const Ref<UIToolTipButton>& hint, int32_t missing) {
    using namespace LocalizeUtility;
    // One missing card has a text of its own, without a number.
    if (hint)
        hint->OnActive(missing == 1 ? Localize("Common_UpgradeCard") : LocalizeFormat("Common_UpgradeCards", missing),
                       "");
}

}  // namespace archery
