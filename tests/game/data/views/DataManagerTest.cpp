/*
 * Loads small hand-written tables through a DataManager and checks the lookups built on them. A
 * test passes table names and texts to load(), which packs them into an archive that the manager
 * fetches through a callback. In the texts, "##" separates rows and ";" separates columns. Rows
 * are often given out of order, so that a lookup relying on the order of the text would fail. The
 * last test covers loading itself: when an archive is read again, and which rows survive a bad or
 * absent one.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/CommonDefine.h"
#include "data/tables/AllTables.h"
#include "data/views/DataManager.h"
#include "engine/base/Log.h"
#include "engine/base/Singleton.h"
#include "protocol/tables/ZipFile.h"

using namespace archery;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using Tables = std::vector<std::pair<std::string, std::string>>;

struct DataViews : testing::Test {
    DataViews() {
        // The callback looks at the member when it is called, so a test can swap or reset the
        // archive later without registering it again.
        data.SetArchive([this] { return archive; }, "password");
    }
    ~DataViews() override { destroySingletons(); }

    bool load(const Tables& tables) {
        archive = test::zipFile(tables, "password");
        // Load() alone keeps the tables of an earlier successful load, so a second set of tables
        // would go unread without Clear().
        data.Clear();
        return data.Load();
    }
    template <class Row, class Column>
    static std::vector<int> column(const std::vector<const Row*>& rows, Column Row::*member) {
        std::vector<int> values;
        for (const Row* row : rows) values.push_back(row->*member);
        return values;
    }

    DataManager data;
    std::optional<std::string> archive;
};

// Animals: id, order, ..., rarity, stage.
std::string animal(int id, int order, int rarity, int stage) {
    return log::join(id, ';', order, ";1;N;;D;A;;I;;", rarity, ';', stage);
}

}  // namespace

TEST_F(DataViews, ShowsRowsInTheirOrder) {
    ASSERT_TRUE(load({{"RefCountry", "2;it##1;ca"},
                      {"RefStage", "5;A;B;2##4;A;B;2##9;A;B;1"},
                      {"RefMode", "5;1;0;1000##5;2;0;2000"},
                      {"RefBow", "11;2;N;D;1;1##12;1;N;D;1;1"},
                      {"RefCostume", "7;3;1;2##8;3;0;1"}}));
    // The table lists country 2 before country 1, yet index 0 is country 1.
    EXPECT_EQ(data.GetCountryIndex(0)->CountryID, 1);
    EXPECT_EQ(data.GetCountryIndexNumber(2), 1);
    EXPECT_EQ(data.GetCountryIndexNumber(3), -1);
    EXPECT_EQ(data.GetStageRefIndex(0)->StageID, 9);
    // Stages 5 and 4 share the order value 2, and the lower ID goes first: the sequence is 9, 4,
    // 5. Index 3 is just past its end.
    EXPECT_EQ(data.GetStageRefIndex(1)->StageID, 4);
    EXPECT_EQ(data.GetStageRefIndex(3), nullptr);
    EXPECT_EQ(data.GetStageInfo(5, EGameMode::Duel)->AnimalStartRunningTimeMS, 2000);
    EXPECT_EQ(data.GetStageInfo(4, EGameMode::Duel), nullptr);
    EXPECT_EQ(data.GetBowRefIndex(1, 0)->BowID, 12);
    EXPECT_EQ(data.GetBowIndexNumber(1, 99), -1);
    // An unknown bow gives -1 where the first argument has bows, but 0 where it has none.
    EXPECT_EQ(data.GetBowIndexNumber(2, 99), 0);
    // Costume 8 has order 1 and costume 7 has order 2, so index 1 is costume 7. An index past the
    // end gives ID 0, whereas a failed search for an index gives -1.
    EXPECT_EQ(data.GetCostumeIndexToID(3, 1), 7);
    EXPECT_EQ(data.GetCostumeIndexToID(3, 2), 0);
    EXPECT_EQ(data.GetCostumeIndex(4, 7), -1);
}

TEST_F(DataViews, FindsAnimalsOfAStage) {
    ASSERT_TRUE(load({{"RefAnimal", animal(23, 3, 1, 2) + "##" + animal(11, 1, 1, 1) + "##" + animal(21, 1, 1, 2) +
                                        "##" + animal(22, 2, 3, 2)}}));
    EXPECT_EQ(data.GetStageAnimalCount(2), 3);
    // By their order values, the animals of stage 2 are 21, 22, 23, which puts 23 at index 2.
    EXPECT_EQ(data.GetStageAnimalIndex(2, 23), 2);
    EXPECT_EQ(data.GetStageAnimalIndex(2, 11), -1);
    // Stage 8 has no animals. The search for an index then answers 0 instead of -1, the lookup by
    // index gives nullptr, and the search by rarity returns matching animals of other stages.
    EXPECT_EQ(data.GetStageAnimalIndex(8, 11), 0);
    // Indexes outside the list are clamped to its ends: -3 gives the first animal and 99 the last.
    EXPECT_EQ(data.GetAnimalRefStageIndex(2, -3)->AnimalID, 21);
    EXPECT_EQ(data.GetAnimalRefStageIndex(2, 99)->AnimalID, 23);
    EXPECT_EQ(data.GetAnimalRefStageIndex(8, 0), nullptr);
    EXPECT_THAT(column(data.GetAnimalRefStageRarity(2, 1), &CRefAnimal::AnimalID), ElementsAre(21, 23));
    EXPECT_THAT(column(data.GetAnimalRefStageRarity(8, 1), &CRefAnimal::AnimalID), ElementsAre(21, 23, 11));
    EXPECT_THAT(data.GetAnimalRefStageRarity(2, 0), IsEmpty());
}

TEST_F(DataViews, RatesScoresAndChoosesChests) {
    ASSERT_TRUE(load({{"RefAnimalScoreStarRatingGroup", "1;1;1;100##1;2;101;200"},
                      {"RefVariationPerStageGroup", "1;5##1;3##2;5##2;0##2;3"},
                      {"RefCoinGroup", "1;300;1##1;100;1##1;200;1##2;50;1"}}));
    // A score above the last range keeps that range's stars, so 250 still earns 2. Scores below
    // the first range earn none.
    for (const auto& [score, stars] : {std::pair{150, 2}, {250, 2}, {100, 1}, {0, 0}, {-5, 0}})
        EXPECT_EQ(data.GetScroeStarCount(1, score), stars) << score;
    // Group 1 has the limits 3 and 5. The smallest limit that is not below the stage wins, so
    // stage 4 takes 5, and stage 9, beyond both, also takes 5. In group 2 the row with 0 wins even
    // over an exact match.
    for (const auto& [group, stage, chosen] :
         {std::tuple{1, 3, 3}, {1, 4, 5}, {1, 5, 5}, {1, 9, 5}, {2, 3, 0}, {2, 5, 0}})
        EXPECT_EQ(data.GetVariationPerStageGroupRef(group, stage)->MaxUnlockedStage, chosen) << group << ' ' << stage;
    EXPECT_EQ(data.GetVariationPerStageGroupRef(0, 1), nullptr);

    // Starting from -1 shows that an unknown group sets both values to 0 instead of leaving them
    // untouched.
    int min = -1, max = -1;
    data.GetChestCoinGroup(1, min, max);
    EXPECT_EQ(std::pair(min, max), std::pair(100, 300));
    data.GetChestCoinGroup(2, min, max);
    EXPECT_EQ(std::pair(min, max), std::pair(50, 50));
    data.GetChestCoinGroup(0, min, max);
    EXPECT_EQ(std::pair(min, max), std::pair(0, 0));
}

TEST_F(DataViews, CountsQuestPassRewards) {
    // Tiers 1 to 3 have a free reward, tier 2 also one for the pro pass.
    ASSERT_TRUE(
        load({{"RefQuestPass", "3;3;1;10;1;0;5;0;0;0##1;1;1;10;1;0;5;0;0;0##2;2;0;10;1;0;5;2;0;5"},
              {"RefQuestPassRewardSubstitute", "1;10;7;1;0;100##2;9;10007;1;0;900##3;10;7;1;0;200##4;1;7;1;0;1"}}));
    EXPECT_EQ(data.GetQuestPassLastTierID(), 3);
    // Three free rewards and the one for the pro pass make 4. A tier beyond the last one counts as
    // 0 and is not clamped to tier 3.
    for (const auto& [tiers, isPro, count] : {std::tuple{0, true, 0}, {3, false, 3}, {3, true, 4}, {4, true, 0}})
        EXPECT_EQ(data.GetQuestPassRewardCount(static_cast<uint8_t>(tiers), isPro), count) << tiers;
    EXPECT_EQ(data.GetQuestPassShortcut(0), 3) << "shortcuts keep the order of the table";
    EXPECT_EQ(data.GetQuestPassShortcut(3), 0);
    // Rows 1 and 3 both describe costume 7, and the later row's 200 is returned.
    EXPECT_EQ(data.GetQuestPassSubstitute(EItemType::Costume, 7)->SubstituteRewardAmount, 200);
    EXPECT_EQ(data.GetQuestPassSubstitute(EItemType::Character, 10007)->SubstituteRewardAmount, 900);
    EXPECT_EQ(data.GetQuestPassSubstitute(EItemType::Coin, 7), nullptr);
}

TEST_F(DataViews, FindsTheRewardsOfEventCampaigns) {
    ASSERT_TRUE(load({{"RefEventQuestCampaign", "5;N;D;I;0;0;1;2026-01-01;2026-02-01;1;0;9;3;8"},
                      {"RefEventQuestPointReward", "3;3;30;13##3;1;10;11##3;2;20;12"},
                      {"RefEventQuestPointRewardGroup", "12;1;0;500"},
                      {"RefEventQuestRankingReward", "8;1;3;71##8;2;10;0"},
                      {"RefEventQuestRankingRewardGroup", "71;2;0;50"}}));
    int points = 0;
    const CRefEventQuestPointReward* next = nullptr;
    // The points fit a sum over the tiers reached: 10 + 20 = 30 after tier 2, and 60 after tier 3.
    // Having no further tier is still a success, with a null next reward; only an unknown campaign
    // returns false.
    EXPECT_TRUE(data.GetNextTierReward(5, 2, points, next));
    EXPECT_EQ(points, 30);
    EXPECT_EQ(next->TierID, 3);
    EXPECT_TRUE(data.GetNextTierReward(5, 3, points, next));
    EXPECT_EQ(points, 60);
    EXPECT_EQ(next, nullptr);
    EXPECT_FALSE(data.GetNextTierReward(6, 0, points, next));
    // Campaign 5 leads to point rewards 3, whose tier 2 names reward group 12 with its 500. Tier 1
    // names group 11, which has no rows, hence nullptr.
    EXPECT_EQ(data.GetEventQuestPointRewardGroup(5, 2)->front()->RewardAmount, 500);
    EXPECT_EQ(data.GetEventQuestPointRewardGroup(5, 1), nullptr);
    // Rank 3 still belongs to the row that names group 71. Rank 4 falls to the next row, whose
    // group 0 has no rows.
    EXPECT_EQ(data.GetEventQuestRankingRewardGroup(5, 3)->front()->RewardAmount, 50);
    EXPECT_EQ(data.GetEventQuestRankingRewardGroup(5, 4), nullptr);

    std::vector<EAnimalRarity> rarities{EAnimalRarity::Epic};
    std::vector<int> stages;
    // A null list is skipped even when its text has values. An empty text clears its list, so Epic
    // disappears, and "2,0, 5" loses the 0 and the space.
    DataManager::GetEventQuestStaticsLists(&rarities, nullptr, &stages, nullptr, "", "1,2", "2,0, 5", "");
    EXPECT_THAT(rarities, IsEmpty());
    EXPECT_THAT(stages, ElementsAre(2, 5));
}

TEST_F(DataViews, OffersShopSectionsUntilTheirEnd) {
    ASSERT_TRUE(load({{"RefShopSection",
                       "1;N;D;A;3;1;3;0;2026-03-01;2026-04-01;2;;;;;1##2;N;D;A;4;1;3;0;2026-03-01;2026-04-01;"
                       "0;;;;;0"}}));
    const CRefShopSection* section = data.GetSectionInfo(3);
    EXPECT_TRUE(data.IsValidSection(section, 2, DateTime::fromParts(2026, 2, 1))) << "also valid before it opens";
    EXPECT_FALSE(data.IsValidSection(section, 2, DateTime::fromParts(2026, 4, 2)));
    // The date is within the section's period, so the refusal comes from the second argument: 1
    // does not meet the 2 in the row.
    EXPECT_FALSE(data.IsValidSection(section, 1, DateTime::fromParts(2026, 3, 2)));
    EXPECT_FALSE(data.IsValidSection(data.GetSectionInfo(4), 2, DateTime::fromParts(2026, 3, 2))) << "switched off";
    EXPECT_FALSE(data.IsValidSection(data.GetSectionInfo(5), 2, DateTime::fromParts(2026, 3, 2)));
}

TEST_F(DataViews, ReadsSettings) {
    // These settings are global, so values set before the load show which ones the load
    // overwrites.
    CommonDefine::UnlockDuelUserLevel = 4;
    CommonDefine::StatMaxRange = 150;
    ASSERT_TRUE(load({{"RefBowConfig", "DamageMultiplierPerfect;1500##StatGraph_Max_Range;-5"},
                      {"RefQuestConfig", "Whole; 12 ##Broken;12.5##Large;300##Empty;"}}));
    // Spaces around a number are ignored, but keys are case-sensitive. Text that does not fit the
    // requested type gives 0: 12.5 as an integer, or 300 as a uint8_t, which ends at 255.
    EXPECT_EQ(data.GetQuestConfig<int32_t>("Whole"), 12);
    EXPECT_EQ(data.GetQuestConfig<int32_t>("whole"), 0);
    EXPECT_EQ(data.GetQuestConfig<int32_t>("Broken"), 0);
    EXPECT_EQ(data.GetQuestConfig<float>("Broken"), 12.5f);
    EXPECT_EQ(data.GetQuestConfig<uint8_t>("Large"), 0);
    // A key with an empty value is present, which callers can tell from a missing key.
    EXPECT_FALSE(data.GetQuestConfig<TableText>("Empty").isAbsent());
    EXPECT_TRUE(data.GetQuestConfig<TableText>("Missing").isAbsent());
    for (const char* text : {"", "nan", "inf", "1e99", "1,5"}) EXPECT_EQ(DataManager::ToType<float>(text), 0) << text;

    // The table holds ten-thousandths: 1500 / 10000 = 0.15. The negative range is refused, so the
    // earlier 150 stays.
    EXPECT_FLOAT_EQ(CommonDefine::DamageMultiplierPerfect, 0.15f);
    EXPECT_EQ(CommonDefine::StatMaxRange, 150);
    EXPECT_EQ(CommonDefine::UnlockDuelUserLevel, 4) << "a missing key does not open duels for everybody";
    // A zero that is really in the table does count, unlike a missing key.
    ASSERT_TRUE(load({{"RefCommonConfig", "UnlockDuelUserLevel;0"}}));
    EXPECT_EQ(CommonDefine::UnlockDuelUserLevel, 0);
}

TEST_F(DataViews, LoadsOnceAndKeepsWhatItHasWhenAnArchiveIsBad) {
    ASSERT_TRUE(load({{"RefCountry", "1;ca"}}));
    archive = test::zipFile({{"RefCountry", "1;ca##2;it"}}, "password");
    // Succeeds without reading the new archive, because the tables are already loaded; the count
    // therefore stays 1.
    EXPECT_TRUE(data.Load());
    EXPECT_EQ(data.GetCountryCount(), 1);

    // The first text has a row without a key and the second repeats key 1. Either one fails the
    // load. The old country remains although load() called Clear(), so Clear() asks for a new load
    // without dropping the rows.
    for (const char* bad : {"1;ca##;it", "1;ca##1;it"}) {
        EXPECT_FALSE(load({{"RefCountry", bad}}));
        EXPECT_EQ(data.GetCountryCount(), 1);
    }
    archive = test::zipFile({{"RefCountry", "1;ca##2;it"}}, "password");
    EXPECT_TRUE(data.Load()) << "a failed load is tried again";
    EXPECT_EQ(data.GetCountryCount(), 2);

    data.Clear();
    archive.reset();
    EXPECT_TRUE(data.Load()) << "without an archive, the tables already loaded stay in use";
    EXPECT_EQ(data.GetCountryCount(), 2);
}
