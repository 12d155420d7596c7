#pragma once

// The shop's sections and products, and the daily offer of single cards (card curation).

#include "data/tables/TableRow.h"

namespace archery {

struct CRefShopProduct {
    int32_t ID = 0;
    TableText Name;
    TableText DescKey;
    TableText AssetID;
    int32_t SectionID = 0;  // RefShopSection
    uint8_t ViewOrder = 0;  // within its section
    uint8_t SalesType = 0;  // ESalesType
    DateTime SalesStartTime;
    DateTime SalesEndTime;
    uint8_t StoreType = 0;  // one bit for each store that sells it
    uint8_t CostType = 0;   // ECostType
    int32_t CostAmount = 0;
    TableText IAPID;
    int32_t PurchaseableCount = 0;  // per player; 0: no limit
    uint8_t ItemType = 0;           // EItemType
    int32_t ItemID = 0;             // in the table of its ItemType
    int32_t ItemAmount = 0;
    TableText DiscountRate;  // percent; "0": none
    TableText BuildVersionMinIOS;
    TableText BuildVersionMaxIOS;
    TableText BuildVersionMinGoogle;
    TableText BuildVersionMaxGoogle;

    FIELDS(CRefShopProduct, ID, Name, DescKey, AssetID, SectionID, ViewOrder, SalesType, SalesStartTime, SalesEndTime,
           StoreType, CostType, CostAmount, IAPID, PurchaseableCount, ItemType, ItemID, ItemAmount, DiscountRate,
           BuildVersionMinIOS, BuildVersionMaxIOS, BuildVersionMinGoogle, BuildVersionMaxGoogle)
};

struct CRefShopSection {
    int32_t ID = 0;
    TableText Name;
    TableText DescKey;
    TableText AssetID;
    uint8_t SectionType = 0;  // EShopSectionType
    uint8_t ViewOrder = 0;    // within its tab
    int32_t TabGroupID = 0;   // 1: offers, 2: cards, 3: chests, 4: goods
    uint8_t SalesType = 0;    // ESalesType
    DateTime SalesStartTime;
    DateTime SalesEndTime;
    int32_t ActiveStageID = 0;  // hidden until this stage is unlocked
    TableText BuildVersionMinIOS;
    TableText BuildVersionMaxIOS;
    TableText BuildVersionMinGoogle;
    TableText BuildVersionMaxGoogle;
    bool OnOff = false;

    FIELDS(CRefShopSection, ID, Name, DescKey, AssetID, SectionType, ViewOrder, TabGroupID, SalesType, SalesStartTime,
           SalesEndTime, ActiveStageID, BuildVersionMinIOS, BuildVersionMaxIOS, BuildVersionMinGoogle,
           BuildVersionMaxGoogle, OnOff)
};

// One item of a package.
struct CRefShopPackageItem {
    int32_t ID = 0;
    uint8_t ItemType = 0;  // EItemType
    int32_t ItemID = 0;    // in the table of its ItemType
    int32_t ItemAmount = 0;

    FIELDS(CRefShopPackageItem, ID, ItemType, ItemID, ItemAmount)
};

struct CRefCardCurationSlot {
    uint8_t Slot = 0;
    uint8_t CurationType = 0;   // ECardCurationType
    uint8_t CostType = 0;       // ECostType
    int32_t RarityGroupID = 0;  // RefCardCurationRarityGroup

    FIELDS(CRefCardCurationSlot, Slot, CurationType, CostType, RarityGroupID)
};

struct CRefCardCurationRarity {
    uint8_t CurationType = 0;  // ECardCurationType
    uint8_t Rarity = 0;
    int32_t CoinCostAmountPerCard = 0;
    int32_t CashCostAmountPerCard = 0;
    int32_t NewCardPriceMultiplier = 0;
    TableText CardAmount;  // a list of amounts

    FIELDS(CRefCardCurationRarity, CurationType, Rarity, CoinCostAmountPerCard, CashCostAmountPerCard,
           NewCardPriceMultiplier, CardAmount)
};

struct CRefCardCurationRarityGroup {
    int32_t GroupID = 0;
    uint8_t Rarity = 0;
    int32_t Probability = 0;

    FIELDS(CRefCardCurationRarityGroup, GroupID, Rarity, Probability)
};

struct CRefShopConfig {
    TableText Name;
    TableText Value;

    FIELDS(CRefShopConfig, Name, Value)
};

}  // namespace archery
