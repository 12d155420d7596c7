/*
 * Holds the list as a macro that takes another macro: code that needs something per table defines
 * TABLE with four parameters, expands REFERENCE_TABLES(TABLE) and undefines TABLE again, as the
 * forward declarations below do. An entry has to agree with its row struct: DailyGift names
 * uint8_t and SlotID because CRefDailyGift has the field uint8_t SlotID. The kind has to agree
 * with the data: HuntCoinReward is Grouped as a stage can have a row for each rarity, while a
 * repeated key makes UniqueTable throw DoubleKey. The entries form one macro, so a backslash must
 * follow each of them except the last.
 */
#pragma once

// The list of all design tables: name, type and name of the key column, and whether a key has one row (Unique) or
// several (Grouped). The rows of table Bow have the type CRefBow; the archive calls the table RefBow.

// clang-format off
#define REFERENCE_TABLES(TABLE) \
    TABLE(AIItemComboGroup, int32_t, GroupID, Grouped)               \
    TABLE(AIKillTypeGroup, int32_t, GroupID, Grouped)                \
    TABLE(AIProfileDummy, int32_t, ID, Unique)                       \
    TABLE(AIProfileImage, int32_t, ID, Unique)                       \
    TABLE(AIType, int32_t, ID, Unique)                               \
    TABLE(Animal, int32_t, AnimalID, Unique)                         \
    TABLE(AnimalCountGroup, int32_t, GroupID, Grouped)               \
    TABLE(AnimalFurRankGroup, int32_t, GroupID, Grouped)             \
    TABLE(AnimalLureLevelGroup, int32_t, GroupID, Grouped)           \
    TABLE(AnimalLureStageGroup, int32_t, GroupID, Grouped)           \
    TABLE(AnimalRarityGroup, int32_t, GroupID, Grouped)              \
    TABLE(AnimalScoreStarRatingGroup, int32_t, GroupID, Grouped)     \
    TABLE(AnimalSlotCountGroup, int32_t, GroupID, Grouped)           \
    TABLE(AnimalSpawnGroup, int32_t, GroupID, Grouped)               \
    TABLE(AnimalWeightGroup, int32_t, GroupID, Grouped)              \
    TABLE(Bow, int32_t, BowID, Unique)                               \
    TABLE(BowCardAmountGroup, int32_t, GroupID, Grouped)             \
    TABLE(BowCardCountryGroup, int32_t, GroupID, Grouped)            \
    TABLE(BowConfig, TableText, name, Unique)                        \
    TABLE(BowLevelGroup, int32_t, GroupID, Grouped)                  \
    TABLE(BowMasteryGroup, int32_t, GroupID, Grouped)                \
    TABLE(BowRankGroup, int32_t, GroupID, Grouped)                   \
    TABLE(BowRankUpKillMission, int32_t, RankUpMissionID, Unique)    \
    TABLE(BowRankUpScoreMission, int32_t, RankUpMissionID, Unique)   \
    TABLE(CardCurationRarity, uint8_t, CurationType, Grouped)        \
    TABLE(CardCurationRarityGroup, int32_t, GroupID, Grouped)        \
    TABLE(CardCurationSlot, uint8_t, Slot, Unique)                   \
    TABLE(CashGroup, int32_t, GroupID, Grouped)                      \
    TABLE(ChampionshipDivision, int32_t, ID, Unique)                 \
    TABLE(ChampionshipReward, int32_t, ID, Grouped)                  \
    TABLE(Character, int32_t, CharacterID, Unique)                   \
    TABLE(Chest, int32_t, ChestID, Unique)                           \
    TABLE(ClanConfig, TableText, ConfigName, Unique)                 \
    TABLE(ClanEmoji, int32_t, ID, Unique)                            \
    TABLE(ClanGift, uint8_t, ID, Unique)                             \
    TABLE(ClanGiftDonateReward, uint8_t, Rarity, Unique)             \
    TABLE(ClanGiftRarityDef, uint8_t, Rarity, Unique)                \
    TABLE(ClanLocation, int16_t, ClanLocationCode, Unique)           \
    TABLE(ClanPass, uint8_t, ID, Unique)                             \
    TABLE(CoinGroup, int32_t, GroupID, Grouped)                      \
    TABLE(CommonConfig, TableText, Name, Unique)                     \
    TABLE(Costume, int32_t, CostumeID, Unique)                       \
    TABLE(Country, int32_t, CountryID, Unique)                       \
    TABLE(DailyGift, uint8_t, SlotID, Unique)                        \
    TABLE(DefaultAnimalGroup, int32_t, GroupID, Grouped)             \
    TABLE(DuelConfig, TableText, Name, Unique)                       \
    TABLE(DuelLureGroup, int32_t, GroupID, Grouped)                  \
    TABLE(DuelStageGroup, int32_t, GroupID, Grouped)                 \
    TABLE(EventChampionship, int32_t, AnimalID_Event, Unique)        \
    TABLE(EventChampionshipReward, int32_t, RankStart, Unique)       \
    TABLE(EventChampionshipRewardGroup, int32_t, GroupID, Grouped)   \
    TABLE(EventChampionship_AnimalChange, int32_t, GroupID, Grouped) \
    TABLE(EventQuestCampaign, int32_t, CampaignID, Unique)           \
    TABLE(EventQuestGroup, int32_t, GroupID, Grouped)                \
    TABLE(EventQuestPointReward, int32_t, GroupID, Grouped)          \
    TABLE(EventQuestPointRewardGroup, int32_t, GroupID, Grouped)     \
    TABLE(EventQuestRankingDivision, uint8_t, ID, Unique)            \
    TABLE(EventQuestRankingReward, int32_t, GroupID, Grouped)        \
    TABLE(EventQuestRankingRewardGroup, int32_t, GroupID, Grouped)   \
    TABLE(FTUEConfig, TableText, name, Unique)                       \
    TABLE(FTUEOpponentProfile, TableText, PlayerCountryCode, Unique) \
    TABLE(GameItem, int32_t, ID, Unique)                             \
    TABLE(GeneralQuest, int32_t, QuestID, Unique)                    \
    TABLE(GuaranteedGroup, int32_t, GroupID, Grouped)                \
    TABLE(HighscoreQuest, int32_t, QuestID, Unique)                  \
    TABLE(HuntCoinReward, int32_t, StageID, Grouped)                 \
    TABLE(ItemGroup, int32_t, GroupID, Grouped)                      \
    TABLE(KillQuest, int32_t, QuestID, Unique)                       \
    TABLE(License, int32_t, Stage, Unique)                           \
    TABLE(LicensePerk, int32_t, GroupID, Grouped)                    \
    TABLE(LicensePerkVariableGroup, int32_t, GroupID, Grouped)       \
    TABLE(LicenseTokenGroup, int32_t, GroupID, Grouped)              \
    TABLE(LureCardAmountGroup, int32_t, GroupID, Grouped)            \
    TABLE(LureCardStageGroup, int32_t, GroupID, Grouped)             \
    TABLE(Match, int32_t, ID, Unique)                                \
    TABLE(MatchGroup, int32_t, ID, Unique)                           \
    TABLE(MatchVersion, int32_t, ID, Unique)                         \
    TABLE(Mode, int32_t, StageID, Grouped)                           \
    TABLE(PushConfig, TableText, name, Unique)                       \
    TABLE(PushInfo, int32_t, PushID, Unique)                         \
    TABLE(QuestCampaign, uint8_t, CampaignID, Grouped)               \
    TABLE(QuestCampaignAllot, uint8_t, CampaignID, Unique)           \
    TABLE(QuestConfig, TableText, name, Unique)                      \
    TABLE(QuestPass, uint8_t, ID, Unique)                            \
    TABLE(QuestPassRewardSubstitute, uint8_t, ID, Unique)            \
    TABLE(RankingConfig, TableText, name, Unique)                    \
    TABLE(RewardBox, int32_t, RewardType, Unique)                    \
    TABLE(ScoreQuest, int32_t, QuestID, Unique)                      \
    TABLE(ShopConfig, TableText, Name, Unique)                       \
    TABLE(ShopPackageItem, int32_t, ID, Grouped)                     \
    TABLE(ShopProduct, int32_t, ID, Unique)                          \
    TABLE(ShopSection, int32_t, ID, Unique)                          \
    TABLE(SpawnNormal, int32_t, SpawnID, Unique)                     \
    TABLE(StackQuest, int32_t, QuestID, Unique)                      \
    TABLE(Stage, int32_t, StageID, Unique)                           \
    TABLE(UserLevel, int32_t, UserLevel, Unique)                     \
    TABLE(UserLevelUpRewardGroup, int32_t, GroupID, Grouped)         \
    TABLE(VariationPerStageGroup, int32_t, GroupID, Grouped)         \
    TABLE(VictoryChest, int32_t, VictoryChestGrade, Unique)          \
    TABLE(VictoryChestOrder, int32_t, StageID, Grouped)              \
    TABLE(WinPointDivision, int32_t, ID, Unique)                     \
    TABLE(WinPointReward, int32_t, ID, Grouped)
// clang-format on

namespace archery {

// Forward declarations: enough for code that only uses pointers to rows.
#define TABLE(Name, KeyType, KeyColumn, Kind) struct CRef##Name;
// Here the entry Bow becomes struct CRefBow; and its key type, key column and kind are dropped. So
// this header needs no include, not even for TableText, which is a mere word in the list until
// some TABLE uses it. The declared types are incomplete: pointers and references to them compile,
// but reading a field or taking sizeof needs the header that defines the struct. TABLE is
// undefined right afterwards so that other code can give the name a different body without a
// redefinition error.
REFERENCE_TABLES(TABLE)
#undef TABLE

}  // namespace archery
