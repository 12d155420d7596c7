#pragma once

// Every design table: its name, the column that is its key, and whether a key has one row or a group
// of rows. The table called Bow has the rows CRefBow and stands in the archive as RefBow.

#include "data/tables/AllTables.h"

// clang-format off
#define REFERENCE_TABLES(TABLE) \
    TABLE(AIItemComboGroup, GroupID, Grouped)               \
    TABLE(AIKillTypeGroup, GroupID, Grouped)                \
    TABLE(AIProfileDummy, ID, Unique)                       \
    TABLE(AIProfileImage, ID, Unique)                       \
    TABLE(AIType, ID, Unique)                               \
    TABLE(Animal, AnimalID, Unique)                         \
    TABLE(AnimalCountGroup, GroupID, Grouped)               \
    TABLE(AnimalFurRankGroup, GroupID, Grouped)             \
    TABLE(AnimalLureLevelGroup, GroupID, Grouped)           \
    TABLE(AnimalLureStageGroup, GroupID, Grouped)           \
    TABLE(AnimalRarityGroup, GroupID, Grouped)              \
    TABLE(AnimalScoreStarRatingGroup, GroupID, Grouped)     \
    TABLE(AnimalSlotCountGroup, GroupID, Grouped)           \
    TABLE(AnimalSpawnGroup, GroupID, Grouped)               \
    TABLE(AnimalWeightGroup, GroupID, Grouped)              \
    TABLE(Bow, BowID, Unique)                               \
    TABLE(BowCardAmountGroup, GroupID, Grouped)             \
    TABLE(BowCardCountryGroup, GroupID, Grouped)            \
    TABLE(BowConfig, name, Unique)                          \
    TABLE(BowLevelGroup, GroupID, Grouped)                  \
    TABLE(BowMasteryGroup, GroupID, Grouped)                \
    TABLE(BowRankGroup, GroupID, Grouped)                   \
    TABLE(BowRankUpKillMission, RankUpMissionID, Unique)    \
    TABLE(BowRankUpScoreMission, RankUpMissionID, Unique)   \
    TABLE(CardCurationRarity, CurationType, Grouped)        \
    TABLE(CardCurationRarityGroup, GroupID, Grouped)        \
    TABLE(CardCurationSlot, Slot, Unique)                   \
    TABLE(CashGroup, GroupID, Grouped)                      \
    TABLE(ChampionshipDivision, ID, Unique)                 \
    TABLE(ChampionshipReward, ID, Grouped)                  \
    TABLE(Character, CharacterID, Unique)                   \
    TABLE(Chest, ChestID, Unique)                           \
    TABLE(ClanConfig, ConfigName, Unique)                   \
    TABLE(ClanEmoji, ID, Unique)                            \
    TABLE(ClanGift, ID, Unique)                             \
    TABLE(ClanGiftDonateReward, Rarity, Unique)             \
    TABLE(ClanGiftRarityDef, Rarity, Unique)                \
    TABLE(ClanLocation, ClanLocationCode, Unique)           \
    TABLE(ClanPass, ID, Unique)                             \
    TABLE(CoinGroup, GroupID, Grouped)                      \
    TABLE(CommonConfig, Name, Unique)                       \
    TABLE(Costume, CostumeID, Unique)                       \
    TABLE(Country, CountryID, Unique)                       \
    TABLE(DailyGift, SlotID, Unique)                        \
    TABLE(DefaultAnimalGroup, GroupID, Grouped)             \
    TABLE(DuelConfig, Name, Unique)                         \
    TABLE(DuelLureGroup, GroupID, Grouped)                  \
    TABLE(DuelStageGroup, GroupID, Grouped)                 \
    TABLE(EventChampionship, AnimalID_Event, Unique)        \
    TABLE(EventChampionshipReward, RankStart, Unique)       \
    TABLE(EventChampionshipRewardGroup, GroupID, Grouped)   \
    TABLE(EventChampionship_AnimalChange, GroupID, Grouped) \
    TABLE(EventQuestCampaign, CampaignID, Unique)           \
    TABLE(EventQuestGroup, GroupID, Grouped)                \
    TABLE(EventQuestPointReward, GroupID, Grouped)          \
    TABLE(EventQuestPointRewardGroup, GroupID, Grouped)     \
    TABLE(EventQuestRankingDivision, ID, Unique)            \
    TABLE(EventQuestRankingReward, GroupID, Grouped)        \
    TABLE(EventQuestRankingRewardGroup, GroupID, Grouped)   \
    TABLE(FTUEConfig, name, Unique)                         \
    TABLE(FTUEOpponentProfile, PlayerCountryCode, Unique)   \
    TABLE(GameItem, ID, Unique)                             \
    TABLE(GeneralQuest, QuestID, Unique)                    \
    TABLE(GuaranteedGroup, GroupID, Grouped)                \
    TABLE(HighscoreQuest, QuestID, Unique)                  \
    TABLE(HuntCoinReward, StageID, Grouped)                 \
    TABLE(ItemGroup, GroupID, Grouped)                      \
    TABLE(KillQuest, QuestID, Unique)                       \
    TABLE(License, Stage, Unique)                           \
    TABLE(LicensePerk, GroupID, Grouped)                    \
    TABLE(LicensePerkVariableGroup, GroupID, Grouped)       \
    TABLE(LicenseTokenGroup, GroupID, Grouped)              \
    TABLE(LureCardAmountGroup, GroupID, Grouped)            \
    TABLE(LureCardStageGroup, GroupID, Grouped)             \
    TABLE(Match, ID, Unique)                                \
    TABLE(MatchGroup, ID, Unique)                           \
    TABLE(MatchVersion, ID, Unique)                         \
    TABLE(Mode, StageID, Grouped)                           \
    TABLE(PushConfig, name, Unique)                         \
    TABLE(PushInfo, PushID, Unique)                         \
    TABLE(QuestCampaign, CampaignID, Grouped)               \
    TABLE(QuestCampaignAllot, CampaignID, Unique)           \
    TABLE(QuestConfig, name, Unique)                        \
    TABLE(QuestPass, ID, Unique)                            \
    TABLE(QuestPassRewardSubstitute, ID, Unique)            \
    TABLE(RankingConfig, name, Unique)                      \
    TABLE(RewardBox, RewardType, Unique)                    \
    TABLE(ScoreQuest, QuestID, Unique)                      \
    TABLE(ShopConfig, Name, Unique)                         \
    TABLE(ShopPackageItem, ID, Grouped)                     \
    TABLE(ShopProduct, ID, Unique)                          \
    TABLE(ShopSection, ID, Unique)                          \
    TABLE(SpawnNormal, SpawnID, Unique)                     \
    TABLE(StackQuest, QuestID, Unique)                      \
    TABLE(Stage, StageID, Unique)                           \
    TABLE(UserLevel, UserLevel, Unique)                     \
    TABLE(UserLevelUpRewardGroup, GroupID, Grouped)         \
    TABLE(VariationPerStageGroup, GroupID, Grouped)         \
    TABLE(VictoryChest, VictoryChestGrade, Unique)          \
    TABLE(VictoryChestOrder, StageID, Grouped)              \
    TABLE(WinPointDivision, ID, Unique)                     \
    TABLE(WinPointReward, ID, Grouped)
// clang-format on
