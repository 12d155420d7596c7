/*
 * Checks how single fields become typed values and how a store loads, finds and replaces whole
 * tables. The store's tests pack their tables with zipFile and load them through the fixture; ##
 * divides records and a semicolon divides fields. A load takes effect completely or not at all: a
 * bad table throws TableError, an unreadable archive returns false, and the former tables stay in
 * both cases.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "data/tables/AllTables.h"
#include "data/tables/CReferenceManager.h"
#include "data/tables/TableParser.h"
#include "engine/base/Log.h"
#include "protocol/tables/ZipFile.h"

using namespace archery;
using archery::test::zipFile;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

const std::string TablePassword = "a password for tests";

struct TableStore : testing::Test {
    bool load(const std::vector<std::pair<std::string, std::string>>& tables) {
        return store.Load(zipFile(tables, TablePassword), TablePassword);
    }
    // Gives the reason for a failed load, wherever it appears: the message of the exception, or
    // the logged lines when Load just returns false.
    std::string errorOf(const std::vector<std::pair<std::string, std::string>>& tables) {
        std::string text;
        auto former = log::setListener([&](log::Level, std::string_view line) { text += line; });
        try {
            if (load(tables)) text = "no error";
        } catch (const TableError& error) {
            text = error.what();
        }
        // The listener refers to the local text, so it must be removed before this function
        // returns.
        log::setListener(std::move(former));
        return text;
    }

    CReferenceManager store;
};

// Turns the output parameter of readField into a result, so that a check fits on one line.
template <class Column>
Column read(std::string_view field) {
    Column column{};
    readField(field, column);
    return column;
}

}  // namespace

TEST(TableField, ReadsNumbers) {
    EXPECT_EQ(read<int32_t>(" \t\n\v\f\r12 \r\n"), 12);
    EXPECT_EQ(read<int32_t>("+5"), 5);
    EXPECT_EQ(read<int32_t>("-2147483648"), INT32_MIN);
    EXPECT_EQ(read<uint8_t>("-0"), 0);
    EXPECT_EQ(read<int16_t>("-32768"), -32768);
    // Any number other than 0 is true, but words are not accepted.
    EXPECT_TRUE(read<bool>("-1") && read<bool>("2") && !read<bool>("0"));

    // A text that is no whole number is a format error. A whole number outside the column's range
    // is an overflow instead, which includes -1 for an unsigned column.
    for (const char* bad : {"", " ", "1.5", "1,000", "0x10", "+-5", "--5", "- 5", "1 2", "five"})
        EXPECT_THROW(read<int32_t>(bad), FieldFormatError) << bad;
    EXPECT_THROW(read<bool>("true"), FieldFormatError);
    EXPECT_THROW(read<int32_t>("2147483648"), FieldOverflowError);
    EXPECT_THROW(read<int32_t>("99999999999999999999"), FieldOverflowError);
    EXPECT_THROW(read<uint8_t>("256"), FieldOverflowError);
    EXPECT_THROW(read<uint8_t>("-1"), FieldOverflowError);
}

TEST(TableField, ReadsDates) {
    const DateTime evening = DateTime::fromParts(2026, 1, 31, 18, 5);
    // The year may come first, with dashes or slashes, or the month, with a twelve-hour clock:
    // 6:05 PM is 18:05.
    for (const char* text : {"2026-01-31 18:05", "2026/1/31 18:05:00", "1/31/2026 6:05 PM"})
        EXPECT_EQ(read<DateTime>(text), evening) << text;
    EXPECT_EQ(read<DateTime>("2026-01-31"), DateTime::fromParts(2026, 1, 31));
    EXPECT_THROW(read<DateTime>(""), FieldFormatError);
    // A day that the month does not have is refused, not carried over into March.
    EXPECT_THROW(read<DateTime>("2026-02-30"), FieldFormatError);
}

TEST_F(TableStore, SplitsTextsIntoRecordsAndFields) {
    // The records are short, shorter and too long. Missing fields keep their defaults, fields
    // beyond the last column are ignored, and the line break before 8 is skipped as space around a
    // number.
    ASSERT_TRUE(load({{"RefBow", "7;1;Name; two words ;1##\n8;2##9;1;N;D;1;1;0;A;I;3;2;50;4;5;6;too;many"},
                      {"RefCommonConfig", "Key;Value##"}}));
    const CRefBow& full = *store.FindRefBow(7);
    EXPECT_EQ(full.Desc, " two words ") << "texts are not trimmed";
    const CRefBow& brief = *store.FindRefBow(8);
    EXPECT_TRUE(brief.Name.isAbsent());
    EXPECT_EQ(brief.Rarity, 0);
    EXPECT_EQ(store.FindRefBow(9)->RankGroupID, 6);
    // A trailing divider leaves an empty last record.
    EXPECT_FALSE(store.FindRefCommonConfig("")->Name.isAbsent());
    EXPECT_TRUE(store.FindRefCommonConfig("")->Value.isAbsent());
    // Text keys are compared with their case: the table holds "Key".
    EXPECT_EQ(store.FindRefCommonConfig("key"), nullptr);
    // The empty last record fails here, because this table's key is a number.
    EXPECT_THROW(load({{"RefVictoryChest", "1;60;5##"}}), TableError);
}

TEST_F(TableStore, KeepsTheOrderOfTheText) {
    EXPECT_EQ(store.FindRefVictoryChest(30), nullptr);
    ASSERT_TRUE(load({{"RefVictoryChest", "30;1;1##10;2;2##20;3;3"}, {"RefCoinGroup", "5;100;1##3;50;1##5;20;1"}}));
    std::vector<int> keys;
    for (const CRefVictoryChest& chest : store.GetRefVictoryChests()) keys.push_back(chest.VictoryChestGrade);
    EXPECT_THAT(keys, ElementsAre(30, 10, 20));

    keys.clear();
    for (const auto& [key, rows] : store.GetRefCoinGroups()) keys.push_back(key);
    // The rows of group 5 are not adjacent. The group stands where its first row does and still
    // collects both, 100 before 20.
    EXPECT_THAT(keys, ElementsAre(5, 3));
    const auto& coins = *store.FindRefCoinGroup(5);
    ASSERT_EQ(coins.size(), 2u);
    EXPECT_EQ(coins[0]->CoinAmount, 100);
    EXPECT_EQ(coins[1]->CoinAmount, 20);
    EXPECT_EQ(store.FindRefCoinGroup(4), nullptr);
}

TEST_F(TableStore, ANewerArchiveReplacesOnlyTheTablesThatItHolds) {
    ASSERT_TRUE(load({{"RefVictoryChest", "1;60;5"}, {"RefUserLevel", "1;0;1##2;100;1"}}));
    const CRefUserLevel* held = store.FindRefUserLevel(2);
    // Names unknown to the store are skipped without parsing their content, and the case of a name
    // counts. RefUserLevel is replaced as a whole, not merged, so row 2 disappears.
    ASSERT_TRUE(load({{"RefUserLevel", "1;0;1"}, {"RefOfTomorrow", "?"}, {"refuserlevel", "?"}}));
    EXPECT_EQ(store.FindRefUserLevel(2), nullptr);
    EXPECT_EQ(held->TotalEXP, 100) << "a held row outlives its table";
    EXPECT_EQ(store.FindRefVictoryChest(1)->OpenTimeSec, 60);
}

TEST_F(TableStore, KeepsAllTablesWhenOneIsBad) {
    ASSERT_TRUE(load({{"RefVictoryChest", "1;60;5"}, {"RefUserLevel", "1;0;1"}}));
    // Rows are counted from 1. The cases are a word in a number column, a number above the 32-bit
    // limit of 2147483647, and the key 7 used again, which is reported at its second row.
    const std::pair<std::string, const char*> cases[] = {
        {"1;0;1##2;many;1", "RefUserLevel, row 2, column TotalEXP: \"many\" is not a whole number"},
        {"1;0;1##2;9;1##3;3000000000;1", "RefUserLevel, row 3, column TotalEXP"},
        {"7;0;1##8;9;1##7;20;1", "RefUserLevel, row 3, column UserLevel"},
    };
    for (const auto& [text, place] : cases) {
        // The chest table in this archive is valid, yet its 999 must not be taken over when the
        // other table fails.
        EXPECT_THAT(errorOf({{"RefVictoryChest", "1;999;5"}, {"RefUserLevel", text}}), HasSubstr(place));
        EXPECT_EQ(store.FindRefVictoryChest(1)->OpenTimeSec, 60);
        EXPECT_EQ(store.GetRefUserLevels().size(), 1u);
    }
    EXPECT_FALSE(store.Load(zipFile({{"RefVictoryChest", "1;999;5"}}, "other"), TablePassword));
    EXPECT_EQ(store.FindRefVictoryChest(1)->OpenTimeSec, 60);
}
