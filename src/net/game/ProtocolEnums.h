#pragma once

// The vocabulary that server, client and design tables share. Each enumeration travels at its own width.
// A number that has no member here is kept as it is and matches no case.

#include "engine/base/Enum.h"

namespace archery {

ENUM(EItemType, uint8_t, None = 0, Coin, Cash, BowCard, AnimalCard, ConsumableItem, Chest, Package, ProPass, Character,
     Costume, LicenseToken)
ENUM(ECostType, uint8_t, None = 0, Coin, Cash)
ENUM(EGiftType, uint8_t, None = 0, System, CrossPromotionReward = 3, WinPointRankingReward, ChampionshipRankingReward,
     EventChampionshipRankingReward, UsedConsumableItemRefund, EventQuestCampaignRankingReward,
     EventChampionshipFirstKillReward)
ENUM(EChestType, uint8_t, None = 0, System, Victory, Duel, Shop)
ENUM(EShopSectionType, uint8_t, None = 0, Offer, CardCuration, Chest, ConsumableItem, Cash, Coin, LicenseToken)
ENUM(ECardCurationType, uint8_t, None = 0, AnimalCard, BowCard)
ENUM(ESalesType, uint8_t, None = 0, OneTime, Weekly)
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
ENUM(EAIType, uint8_t, None = 0, Normal, LosingStreak1, LosingStreak2, DailyFirstPlay, Tutorial = 255)
ENUM(EDummyLVOffsetBenchmark, uint8_t, None = 0, Random, MaxLevel, AvgLevel, MinLevel, PlayerLevel)
ENUM(EFieldResultType, uint8_t, None = 0, Win, Lose, Draw)
ENUM(EPlayerState, uint8_t, None = 0, Idle, MatchingTry, GlobalMatchingTry, GlobalMatchReservation, FieldPlay)
ENUM(EServerChangeReason, uint8_t, None = 0, GlobalMatching)
ENUM(EMissionState, uint8_t, None = 0, Progress, Complete)
ENUM(EBowRankUpMissionType, uint8_t, None = 0, Kill, Score)
ENUM(EDailyQuestType, uint8_t, None = 0, Kill, Score, General)
ENUM(EDailyQuestState, uint8_t, None = 0, Progress, Complete, Rewarded)
ENUM(EQuestPassSeasonState, uint8_t, None = 0, Initialize, Ready, Running, Dormancy, NewSeason)
ENUM(EEventQuestCampaignProgressType, uint8_t, None = 0, Once, WeeklyRepeat, OnceByPlayerLevel)
ENUM(EEventQuestType, uint8_t, None = 0, Kill, Score, General, HighScore, Stack)
ENUM(EStackQuestGoalType, uint8_t, None = 0, StarRating, Score)
ENUM(EPendingRewardType, uint8_t, None = 0, EventChampionshipFirstKillReward)
ENUM(ERankingType, uint8_t, None = 0, Duel, Animal, Championship, WinPoint, EventChampionship, EventQuestCampaign)
ENUM(ERankingSeasonState, uint8_t, None = 0, Initializing, Ready, Running, End, Dormancy, NewSeason)
ENUM(EWinPointLeagueRankZone, uint8_t, None = 0, Promotion, Stay, Demotion)
ENUM(EPushConditionType, uint8_t, None = 0, VictoryChestOpenable, VictoryChestUnlockable, DailyGift,
     WinPointRankingSeasonStart, WinPointRankingSeasonDemotionZoneEntry, ChampionshipRankingSeasonStart,
     QuestPassSeasonStart, ClanPassSeasonStart, DuelChest, EventQuestCampaignEnd, Return, ChampionshipRankingSeasonEnd,
     ChampionshipRelegationWarning)
ENUM(EPushConfigLevel, uint8_t, None = 0, PushOn, NightPushOff, PushOff)
ENUM(EPlatformType, uint8_t, None = 0, GooglePlayGames, GameCenter, Facebook)
ENUM(ETutorialStep, uint8_t, None = 0, Terms, SoloMode, Championship, LureChange, SoloMode2, Championship2, Quest,
     LureLevelUp, DuelMode, ChestOpen, BoosterItem, DuelModeBoosterItem, DuelModeBoosterItemEnd, EventQuest, Max = 255)
ENUM(ELicensePerkType, uint8_t, None = 0, HuntingCoinIncrease, DuelWinCoinIncrease, AnimalSpawnAdd,
     RarityAnimalWeightIncrease, RarityAnimalFurRankIncrease, RarityAnimalWeightIncItemEffectIncrease,
     RarityAnimalFurRankIncItemEffectIncrease, SpecifiedAnimalWeightIncrease, SpecifiedAnimalFurRankIncrease,
     SpecifiedAnimalWeightIncItemEffectIncrease, SpecifiedAnimalFurRankIncItemEffectIncrease)
ENUM(EBanReason, uint8_t, None = 0, Abuser, HackUse, BadManner, InappropriateProfileImage, InappropriateNickName,
     AccountDeal, Refund, AbnormalAccountCreatedIP)
ENUM(ECheatKey, uint8_t, None = 0, Money, Item)
ENUM(EAdsPlace, int32_t, None = 0, VictoryChestOpenTimeReduction)
ENUM(EAdsType, int32_t, None = 0, VideoAds, Interstitial, OfferWall)
ENUM(EAdsResultType, int32_t, None = 0, Success, Cancel, Failure)
ENUM(EStoreType, int32_t, None = 0, AOS, IOS, Steam, Max)
ENUM(EServerGroupType, int32_t, None = 0, Dev, QA, Review, Release, Max)
ENUM(ELocalServerGroupType, int32_t, None = 6, Local = 100)
ENUM(EGeneralQuestConditionType, uint8_t, None = 0, DuelPlay, DuelWin, DuelWinningStreak, DuelWinToUpperTrophyOpponent,
     DuelWinBy2TargetAnimalsWithUpperScore, DuelWinBy1TargetAnimalWithUpperScore, ChooseCommonTargetAnimalAndWin,
     ChooseRareTargetAnimalAndWin, ChooseEpicTargetAnimalAndWin, ChooseMythicalTargetAnimalAndWin,
     ChooseLegendaryTargetAnimalAndWin, VictoryChestOpen, BowCardGet, CommonBowCardGet, RareBowCardGet, EpicBowCardGet,
     LegendaryBowCardGet, AnimalCardGet, CommonAnimalCardGet, RareAnimalCardGet, EpicAnimalCardGet,
     MythicalAnimalCardGet, LegendaryAnimalCardGet, BowUpgrade, CommonBowUpgrade, RareBowUpgrade, EpicBowUpgrade,
     LegendaryBowUpgrade, AnimalUpgrade, CommonAnimalUpgrade, RareAnimalUpgrade, EpicAnimalUpgrade,
     MythicalAnimalUpgrade, LegendaryAnimalUpgrade, BoosterItemUse, InGameItemUse, WeightIncBoosterItemUse,
     ChanceIncBoosterItemUse, RadarBoosterItemUse, LuckIncBoosterItemUse, PowerShotBoosterItemUse,
     InfraredInGameItemUse, AdrenalinInGameItemUse, BoosterItemGet, InGameItemGet, WeightIncBoosterItemGet,
     ChanceIncBoosterItemGet, RadarBoosterItemGet, LuckIncBoosterItemGet, PowerShotBoosterItemGet,
     InfraredInGameItemGet, AdrenalinInGameItemGet, ChampionshipRankingSeasonFinalTop1,
     ChampionshipRankingSeasonFinalRankOrHigher)

}  // namespace archery
