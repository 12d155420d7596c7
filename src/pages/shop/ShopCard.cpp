/*
 * Draws a bow or an animal with its level, cards and rarity, and adds what a card of the day would
 * bring. CurationCard::Show() picks the kind, looks up the row and the player's step, and passes
 * both to the matching view. The two views share showCard() and add only their own icon and rarity
 * text.
 */
#include "pages/shop/ShopCard.h"

#include "core/GameObjectUtility.h"
#include "data/tables/AnimalTables.h"
#include "data/tables/BowTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIBaseBowInfo);
REGISTER_COMPONENT(UIBaseAnimalInfo);

using namespace GameObjectUtility;

// Works for each Row with a Name and each Step with Level, Cards and Needed(), so bows and animals
// need no common base. The rarity arrives as the name of its enum value.
template <class Row, class Step>
void UIBaseCardInfo::showCard(const Row& row, const Step& step, std::string_view rarity) {
    SafeText(labelName, LocalizeUtility::Localize(row.Name));
    SafeText(labelLevel, std::to_string(step.Level));
    ShowCards(labelLevelCount, GaugeLevel, step.Cards, step.Needed());
    CommonDefine::SetRarityIcon(sprClass.get(), rarity);
}

void UIBaseBowInfo::SetBowInfo(const CRefBow& bow, const BowStep& step) {
    const auto rarity = static_cast<EBowRarity>(bow.Rarity);
    showCard(bow, step, enumName(rarity));
    m_icon.Show(texItem, bow.IconID, ResourceManager::GetBowIcon);
    CommonDefine::SetBowRarity(labelClass.get(), rarity, false);
}

void UIBaseAnimalInfo::SetAnimalInfo(const CRefAnimal& animal, const LureStep& step) {
    const auto rarity = static_cast<EAnimalRarity>(animal.Rarity);
    showCard(animal, step, enumName(rarity));
    m_icon.Show(texAnimal, animal.IconID, ResourceManager::GetAnimalIcon);
    CommonDefine::SetAnimalRarity(labelClass.get(), rarity, false);
}

bool CurationCard::Show(const CCardCurationProductInfo& card) const {
    const DataManager& data = DataManager::Instance();
    const AccountManager& account = AccountManager::Instance();
    const bool isBow = card.CurationType == ECardCurationType::BowCard;
    SafeSetActive(bow, isBow);
    SafeSetActive(animal, !isBow);
    const auto showGain = [&](const auto& step, bool isOwned) {
        SafeSetActive(isNew, !isOwned);
        const float needed = static_cast<float>(step.Needed());
        // Progress after the purchase, capped at a full bar: 30 cards plus 20 of 100 needed give
        // 0.5, and 90 plus 20 give 1.1, shown as 1. Nothing needed gives 0 and avoids a division
        // by zero.
        if (gained)
            gained->setValue(needed > 0 ? std::min((static_cast<float>(step.Cards) + card.CardAmount) / needed, 1.0f)
                                        : 0);
    };
    // The type decides which table is searched, so an ItemID is never looked up as the other kind.
    if (const CRefBow* row = isBow ? data.GetBowRef(card.ItemID) : nullptr) {
        const auto own = account.GetBowEquipment(card.ItemID);
        const BowStep step = StepOf(*row);
        if (bow) bow->SetBowInfo(*row, step);
        showGain(step, own != nullptr);
        return true;
    }
    if (const CRefAnimal* row = isBow ? nullptr : data.GetAnimalRef(card.ItemID)) {
        const auto own = account.GetAnimalLureEquipItem(card.ItemID);
        const LureStep step = StepOf(*row);
        if (animal) animal->SetAnimalInfo(*row, step);
        showGain(step, own != nullptr);
        return true;
    }
    // The views were already switched above, but keep their former contents, so the caller has to
    // heed the result.
    return false;
}

}  // namespace archery
