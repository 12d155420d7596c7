// Requests to buy products and single cards.

#include <algorithm>

#include "data/tables/AnimalTables.h"
#include "data/tables/BowTables.h"
#include "data/tables/ShopTables.h"
#include "server/Conditions.h"
#include "server/Rules.h"

namespace archery {

CPurchaseProductAck answer(Visit& visit, const CPurchaseProductReq& request) {
    const CRefShopProduct* product = visit.tables.FindRefShopProduct(request.ProductID);
    const CRefShopSection* section = visit.tables.FindRefShopSection(request.ShopSectionID);
    require(product && section && product->SectionID == section->ID, EErrorCode::INVALID);
    require(section->OnOff && section->ActiveStageID <= visit.account.State.Level.MaxUnlockStageID,
            EErrorCode::SHOP_DEACTIVATED_SECTION);
    const auto isOnSale = [&](const auto& row) {
        return row.SalesStartTime <= visit.now && visit.now <= row.SalesEndTime;
    };
    require(isOnSale(*product) && isOnSale(*section), EErrorCode::SHOP_NOT_A_SALES_PERIOD);
    const auto type = static_cast<EItemType>(product->ItemType);
    require(type != EItemType::ProPass || !visit.account.State.QuestPass.IsHaveProPass,
            EErrorCode::QUEST_ALERADY_HAVE_PRO_PASS);

    auto& limited = visit.account.State.LimitedProducts.PurchasedLimitedProductInfos;
    CPurchasedLimitedProductInfo* bought = findRecord(limited, &CPurchasedLimitedProductInfo::ProductID, product->ID);
    require(product->PurchaseableCount == 0 || !bought || bought->PurchasedCnt < product->PurchaseableCount,
            EErrorCode::SHOP_EXCEED_PURCHASEABLE_CNT);
    pay(visit, static_cast<ECostType>(product->CostType), product->CostAmount);
    if (product->PurchaseableCount > 0) {
        if (!bought) {
            limited.push_back(std::make_shared<CPurchasedLimitedProductInfo>());
            bought = limited.back().get();
            bought->ProductID = product->ID;
        }
        ++bought->PurchasedCnt;
        bought->LastPurchasedTime = visit.now;
    }
    grant(visit, type, product->ItemID, product->ItemAmount);
    return {EErrorCode::SUCCESS, request.ShopSectionID, request.ProductID};
}

// ---- single cards, a new choice every day

// The id of a random item of this rarity that is not on offer yet; 0 when there is none.
template <class Row, class Member>
static int32_t pickCard(Visit& visit, const Row& rows, Member id, int32_t rarity, ECardCurationType type) {
    const auto isOffered = [&](int32_t item) {
        return std::ranges::any_of(visit.account.State.CardOffers.CardCurationProductInfos, [&](const auto& offer) {
            return offer->CurationType == type && offer->ItemID == item;
        });
    };
    std::vector<int32_t> ids;
    for (const auto& row : rows)
        if (row.Rarity == rarity && !isOffered(row.*id)) ids.push_back(row.*id);
    return ids.empty() ? 0 : ids[std::uniform_int_distribution<size_t>(0, ids.size() - 1)(visit.random)];
}

void drawCardOffers(Visit& visit) {
    const CReferenceManager& tables = visit.tables;
    CNotifyCardCurationProductInfos& offers = visit.account.State.CardOffers;
    offers.ResetTime = visit.now + TimeSpan::seconds(86'400);
    offers.CardCurationProductInfos.clear();
    for (const CRefCardCurationSlot& slot : tables.GetRefCardCurationSlots()) {
        const auto type = static_cast<ECardCurationType>(slot.CurationType);
        const auto* rarity = draw(visit.random, tables.FindRefCardCurationRarityGroup(slot.RarityGroupID));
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
                            ? pickCard(visit, tables.GetRefBows(), &CRefBow::BowID, rarity->Rarity, type)
                            : pickCard(visit, tables.GetRefAnimals(), &CRefAnimal::AnimalID, rarity->Rarity, type);
        offer->CardAmount = static_cast<uint8_t>(amounts.empty() ? 1 : amounts[visit.random() % amounts.size()]);
        offer->CostType = static_cast<ECostType>(slot.CostType);
        offer->CostAmount = offer->CardAmount * (offer->CostType == ECostType::Cash ? (*price)->CashCostAmountPerCard
                                                                                    : (*price)->CoinCostAmountPerCard);
        if (offer->ItemID != 0) offers.CardCurationProductInfos.push_back(std::move(offer));
    }
}

CResetCardCurationAck answer(Visit& visit, const Bare<C2GSProtocol::ResetCardCurationReq>&) {
    require(visit.account.State.CardOffers.ResetTime <= visit.now + TimeSpan::seconds(1),
            EErrorCode::SHOP_CAN_NOT_RESET_CARD_CURATION);
    drawCardOffers(visit);
    return {};
}

CPurchaseCardCurationProductAck answer(Visit& visit, const CPurchaseCardCurationProductReq& request) {
    CNotifyCardCurationProductInfos& offers = visit.account.State.CardOffers;
    require(offers.ResetTime > visit.now, EErrorCode::SHOP_NEED_TO_RESET_CARD_CURATION);
    CCardCurationProductInfo* offer =
        findRecord(offers.CardCurationProductInfos, &CCardCurationProductInfo::Slot, request.Slot);
    require(offer, EErrorCode::INVALID);
    require(!offer->IsPurchased, EErrorCode::SHOP_ALREADY_PURCHASED_CARD_CURATION_PRODUCT);
    pay(visit, offer->CostType, offer->CostAmount);
    offer->IsPurchased = true;
    const bool isBow = offer->CurationType == ECardCurationType::BowCard;
    grant(visit, isBow ? EItemType::BowCard : EItemType::AnimalCard, offer->ItemID, offer->CardAmount);
    return {EErrorCode::SUCCESS, request.Slot};
}

}  // namespace archery
