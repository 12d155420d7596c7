/*
 * Records for the shop's card offers and for how often a limited product was bought, with the
 * enums that classify sections, cards and sales.
 */
#pragma once

// The offers of the shop.

#include "engine/base/DateTime.h"
#include "engine/base/Fields.h"
#include "net/game/ProtocolEnums.h"

namespace archery {

using namespace engine;

ENUM(EShopSectionType, uint8_t, None = 0, Offer, CardCuration, Chest, ConsumableItem, Cash, Coin, LicenseToken)
ENUM(ECardCurationType, uint8_t, None = 0, AnimalCard, BowCard)
ENUM(ESalesType, uint8_t, None = 0, OneTime, Weekly)

struct CCardCurationProductInfo {
    uint8_t Slot = 0;
    ECardCurationType CurationType = {};
    int32_t ItemID = 0;
    // A uint8_t, so one offer holds at most 255 cards.
    uint8_t CardAmount = 0;
    ECostType CostType = {};
    int32_t CostAmount = 0;
    // Kept beside CostAmount, so code that shows or charges a price must choose between the two.
    int32_t NewCardCostAmount = 0;
    bool IsPurchased = false;
    FIELDS(CCardCurationProductInfo, Slot, CurationType, ItemID, CardAmount, CostType, CostAmount, NewCardCostAmount,
           IsPurchased)
};

struct CPurchasedLimitedProductInfo {
    int32_t ProductID = 0;
    int32_t PurchasedCnt = 0;
    DateTime LastPurchasedTime;
    FIELDS(CPurchasedLimitedProductInfo, ProductID, PurchasedCnt, LastPurchasedTime)
};

}  // namespace archery
