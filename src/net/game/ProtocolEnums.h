#pragma once

// Enumerations of the protocol that the whole game uses. All others are defined next to the records that use them, so
// that a new value rebuilds only few files.
//
// Each is sent with the size of its underlying type. A received number without an enumerator is kept as it is and
// matches no case.

#include "engine/base/Enum.h"

namespace archery {

ENUM(EItemType, uint8_t, None = 0, Coin, Cash, BowCard, AnimalCard, ConsumableItem, Chest, Package, ProPass, Character,
     Costume, LicenseToken)
ENUM(ECostType, uint8_t, None = 0, Coin, Cash)
ENUM(EAnimalRarity, uint8_t, None = 0, Common, Rare, Epic, Mythical, Legendary)
ENUM(EBowRarity, uint8_t, None = 0, Common, Rare, Epic, Legendary)
ENUM(ECharacterRarity, uint8_t, None = 0, Common, Rare, Epic, Legendary)
ENUM(ECostumeRarity, uint8_t, None = 0, Common, Rare, Epic, Legendary)
ENUM(ECharacterEffectType, uint8_t, None = 0, HuntCoinAmountIncrease, HuntCoinRewardCntIncrease,
     PlayerExpIncreaseWhenLureLevelUp, BowMasteryExpIncreaseWhenBowLevelUp, BowMasteryExpIncreaseWhenBowRankUp)
ENUM(EConsumableItemType, uint8_t, None = 0, Booster, InGame)
ENUM(EConsumableItemEffectType, uint8_t, None = 0, WeightIncrease, LureAnimalSpawn, Rader, FurRankUpgrade,
     BaseDamageIncrese, InfraredRay, AnimalSpeedDecrease)
ENUM(EGameMode, uint8_t, None = 0, Solo, Duel)
ENUM(EShotType, uint8_t, None = 0, HeadShot, LungShot, HeartShot, BodyShot)
ENUM(EAdsPlace, int32_t, None = 0, VictoryChestOpenTimeReduction)
ENUM(EAdsType, int32_t, None = 0, VideoAds, Interstitial, OfferWall)
ENUM(EAdsResultType, int32_t, None = 0, Success, Cancel, Failure)
ENUM(EStoreType, int32_t, None = 0, AOS, IOS, Steam, Max)

}  // namespace archery
