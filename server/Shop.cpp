// Requests to buy products and single cards.

#include <algorithm>

#include "data/tables/AnimalTables.h"
#include "data/tables/BowTables.h"
#include "data/tables/ShopTables.h"
#include "server/Conditions.h"
#include "server/Rules.h"

namespace archery {

CPurchaseProductAck answer(Context& context, const CPurchaseProductReq& request) {
    const CRefShopProduct* product = context.tables.FindRefShopProduct(request.ProductID);
    const CRefShopSection* section = context.tables.FindRefShopSection(request.ShopSectionID);
    // Both lookups are tested for null before SectionID is read. The product has to belong to the
    // section in the request, because the checks below take switch, stage and sales period from
    // the section that the client named.
    require(product && section && product->SectionID == section->ID, EErrorCode::INVALID);
    require(section->OnOff && section->ActiveStageID <= context.account.State.Level.MaxUnlockStageID,
            EErrorCode::SHOP_DEACTIVATED_SECTION);
    // Both ends of the period count as on sale.
    const auto isOnSale = [&](const auto& row) {
        return row.SalesStartTime <= context.now && context.now <= row.SalesEndTime;
    };
    require(isOnSale(*product) && isOnSale(*section), EErrorCode::SHOP_NOT_A_SALES_PERIOD);
    const auto type = static_cast<EItemType>(product->ItemType);
    require(type != EItemType::ProPass || !context.account.State.QuestPass.IsHaveProPass,
            EErrorCode::QUEST_ALERADY_HAVE_PRO_PASS);

    auto& limited = context.account.State.LimitedProducts.PurchasedLimitedProductInfos;
    CPurchasedLimitedProductInfo* bought = findRecord(limited, &CPurchasedLimitedProductInfo::ProductID, product->ID);
    // A PurchaseableCount of 0 means no limit. With a limit of 3, counts of 0, 1 and 2 pass and 3
    // is refused.
    require(product->PurchaseableCount == 0 || !bought || bought->PurchasedCnt < product->PurchaseableCount,
            EErrorCode::SHOP_EXCEED_PURCHASEABLE_CNT);
    // Payment follows the last require() and precedes the changes to count and items, so an
    // exception from pay() leaves the purchase uncounted and nothing granted.
    pay(context, static_cast<ECostType>(product->CostType), product->CostAmount);
    if (product->PurchaseableCount > 0) {
        if (!bought) {
            limited.push_back(std::make_shared<CPurchasedLimitedProductInfo>());
            // The list holds shared pointers, so this plain pointer stays valid even if the list
            // moves its elements when it grows.
            bought = limited.back().get();
            bought->ProductID = product->ID;
        }
        ++bought->PurchasedCnt;
        bought->LastPurchasedTime = context.now;
    }
    grant(context, type, product->ItemID, product->ItemAmount);
    return {EErrorCode::SUCCESS, request.ShopSectionID, request.ProductID};
}

// ---- single cards, a new choice every day

// The id of a random item of this rarity that is not on offer yet; 0 when there is none.
template <class Row, class Member>
static int32_t pickCard(Context& context, const Row& rows, Member id, int32_t rarity, ECardCurationType type) {
    const auto isOffered = [&](int32_t item) {
        return std::ranges::any_of(context.account.State.CardOffers.CardCurationProductInfos, [&](const auto& offer) {
            return offer->CurationType == type && offer->ItemID == item;
        });
    };
    std::vector<int32_t> ids;
    for (const auto& row : rows)
        if (row.Rarity == rarity && !isOffered(row.*id)) ids.push_back(row.*id);
    // Both bounds of the distribution are included, hence size() - 1. With an empty list that
    // would wrap round to a huge number, so this case returns 0 beforehand.
    return ids.empty() ? 0 : ids[std::uniform_int_distribution<size_t>(0, ids.size() - 1)(context.random)];
}

// Fills the account's offers anew, one slot at a time. A slot is left out when its rarity, price
// row or item cannot be found, so there may be fewer offers than slots.
void drawCardOffers(Context& context) {
    const CReferenceManager& tables = context.tables;
    CNotifyCardCurationProductInfos& offers = context.account.State.CardOffers;
    offers.ResetTime = context.now + TimeSpan::seconds(86'400);
    // Must come before the loop: pickCard() skips what is in this list, and the former offers
    // would narrow the new choice.
    offers.CardCurationProductInfos.clear();
    for (const CRefCardCurationSlot& slot : tables.GetRefCardCurationSlots()) {
        const auto type = static_cast<ECardCurationType>(slot.CurationType);
        const auto* rarity = pickWeighted(context.random, tables.FindRefCardCurationRarityGroup(slot.RarityGroupID));
        const auto* prices = tables.FindRefCardCurationRarity(slot.CurationType);
        if (!rarity || !prices) continue;
        const auto price = std::find_if(prices->begin(), prices->end(),
                                        [&](const auto* row) { return row->Rarity == rarity->Rarity; });
        if (price == prices->end()) continue;
        const std::vector<int32_t> amounts = parseNumbers((*price)->CardAmount);
        auto offer = std::make_shared<CCardCurationProductInfo>();
        offer->Slot = slot.Slot;
        offer->CurationType = type;
        offer->ItemID = type == ECardCurationType::BowCard
                            ? pickCard(context, tables.GetRefBows(), &CRefBow::BowID, rarity->Rarity, type)
                            : pickCard(context, tables.GetRefAnimals(), &CRefAnimal::AnimalID, rarity->Rarity, type);
        // If the row lists 2, 5 and 10, a random number of 7 gives 7 % 3 = 1 and so 5 cards. An
        // empty list means one card.
        offer->CardAmount = static_cast<uint8_t>(amounts.empty() ? 1 : amounts[context.random() % amounts.size()]);
        offer->CostType = static_cast<ECostType>(slot.CostType);
        // The price is for the whole offer: 5 cards at 20 each cost 100.
        offer->CostAmount = offer->CardAmount * (offer->CostType == ECostType::Cash ? (*price)->CashCostAmountPerCard
                                                                                    : (*price)->CoinCostAmountPerCard);
        // Added only now that the item is known; the next slot's pickCard() then sees it as taken.
        if (offer->ItemID != 0) offers.CardCurationProductInfos.push_back(std::move(offer));
    }
}

CResetCardCurationAck answer(Context& context, const EmptyRequest<C2GSProtocol::ResetCardCurationReq>&) {
    // A reset is accepted up to one second before ResetTime, so a client whose countdown ends
    // slightly early is not refused.
    require(context.account.State.CardOffers.ResetTime <= context.now + TimeSpan::seconds(1),
            EErrorCode::SHOP_CAN_NOT_RESET_CARD_CURATION);
    drawCardOffers(context);
    return {};
}

CPurchaseCardCurationProductAck answer(Context& context, const CPurchaseCardCurationProductReq& request) {
    CNotifyCardCurationProductInfos& offers = context.account.State.CardOffers;
    // At ResetTime itself buying ends and a reset is already possible, so the two conditions leave
    // no gap between them.
    require(offers.ResetTime > context.now, EErrorCode::SHOP_NEED_TO_RESET_CARD_CURATION);
    CCardCurationProductInfo* offer =
        findRecord(offers.CardCurationProductInfos, &CCardCurationProductInfo::Slot, request.Slot);
    require(offer, EErrorCode::INVALID);
    require(!offer->IsPurchased, EErrorCode::SHOP_ALREADY_PURCHASED_CARD_CURATION_PRODUCT);
    pay(context, offer->CostType, offer->CostAmount);
    offer->IsPurchased = true;
    const bool isBow = offer->CurationType == ECardCurationType::BowCard;
    grant(context, isBow ? EItemType::BowCard : EItemType::AnimalCard, offer->ItemID, offer->CardAmount);
    return {EErrorCode::SUCCESS, request.Slot};
}

}  // namespace archery
