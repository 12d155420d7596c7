/*
 * Pins the byte layout that CBinaryConverter gives to records and how it reads whole, shortened
 * and malformed input. The records name their wire fields with FIELDS; a filled sample is
 * serialized, compared with a hex text and read back. The last test exercises OrderedMap, the map
 * type used in the sample, which keeps its entries in order of insertion.
 */
#include <gtest/gtest.h>

#include "engine/base/Enum.h"
#include "net/engine/CBinaryConverter.h"
#include "protocol/net/Hex.h"

namespace archery {

// The underlying type sets the width on the wire: Small::Three is the one byte 03, Wide::One the
// four bytes 01000000.
ENUM(Small, uint8_t, None = 0, Three = 3)
ENUM(Wide, int32_t, None = 0, One = 1)

namespace {

struct Reward {
    Small Type = Small::None;
    int32_t Amount = 0;
    // A Reward can hold further Rewards, so input decides how deep the reading recurses.
    std::vector<std::shared_ptr<Reward>> Parts;
    FIELDS(Reward, Type, Amount, Parts)
};

struct Everything {
    int32_t Number = 0;
    std::string Text;
    bool Flag = false;
    uint64_t Big = 0;
    float Ratio = 0;
    Wide Kind = Wide::None;
    std::optional<DateTime> Ends;
    std::shared_ptr<Reward> Gift;
    std::vector<int16_t> Shorts;
    std::vector<std::vector<uint8_t>> Blocks;
    std::vector<std::string> Names;
    OrderedMap<int32_t, std::string> Scores;
    DateTime Start;
    FIELDS(Everything, Number, Text, Flag, Big, Ratio, Kind, Ends, Gift, Shorts, Blocks, Names, Scores, Start)
};

Everything sample() {
    Everything all{1,
                   "ab",
                   true,
                   1ull << 40,
                   34.5f,
                   Wide::One,
                   DateTime{7},
                   std::make_shared<Reward>(),
                   {1, -2},
                   {{9}, {}},
                   {"x"},
                   {{5, "five"}, {2, "two"}},
                   DateTime{0x0102}};
    all.Gift->Type = Small::Three;
    all.Gift->Parts = {nullptr};
    return all;
}

TEST(CBinaryConverter, everyTypeIsWrittenAsExpectedAndReadBack) {
    const Bytes bytes = CBinaryConverter::Serialize(sample());
    // Records, optionals and shared pointers start with a flag, 00 for present and 01 for null;
    // texts, lists and maps start with a four-byte count. Numbers are little-endian, so the 16-bit
    // -2 is feff and 34.5f is 00000a42.
    EXPECT_EQ(hex(bytes),
              "00"
              "01000000"
              "02000000"
              "6162"
              "01"
              "0000000000010000"
              "00000a42"
              "01000000"
              "00"
              "0700000000000000"  // optional date
              "00"
              "03"
              "00000000"
              "01000000"
              "01"  // record with a list of one null
              "02000000"
              "0100"
              "feff"  // shorts
              "02000000"
              "01000000"
              "09"
              "00000000"  // blocks
              "01000000"
              "01000000"
              "78"  // names
              "02000000"
              "05000000"
              "04000000"
              "66697665"
              "02000000"
              "03000000"
              "74776f"
              "0201000000000000");
    const auto back = CBinaryConverter::Deserialize<Everything>(bytes);
    ASSERT_TRUE(back);
    EXPECT_EQ(hex(CBinaryConverter::Serialize(*back)), hex(bytes));
    EXPECT_EQ(back->Scores.begin()->first, 5);  // the sender's order, not the keys'
}

// A peer of another version may send fewer fields: whatever is missing has its default, wherever the cut is.
TEST(CBinaryConverter, payloadCutShortKeepsWhatIsWhole) {
    const Bytes bytes = CBinaryConverter::Serialize(sample());
    // No bytes at all give no record, which is not the same as a record full of defaults.
    EXPECT_FALSE(CBinaryConverter::Deserialize<Everything>({}));
    // Five bytes are the flag and the whole of Number, so this cut falls exactly between two
    // fields.
    const auto numberOnly = CBinaryConverter::Deserialize<Everything>(ByteView(bytes).first(5));
    EXPECT_EQ(numberOnly->Number, 1);
    EXPECT_EQ(numberOnly->Big, 0u);
    EXPECT_FALSE(numberOnly->Ends || numberOnly->Gift);

    // Only one of the text's two letters has arrived: the text and all fields after it keep their defaults.
    const auto halfText = CBinaryConverter::Deserialize<Everything>(ByteView(bytes).first(10));
    EXPECT_TRUE(halfText->Text.empty());
    EXPECT_FALSE(halfText->Flag);
}

struct NumberList {
    std::vector<int32_t> List;
    FIELDS(NumberList, List)
};

struct Dated {
    DateTime Time;
    FIELDS(Dated, Time)
};

struct Ratio {
    float Value = 0;
    FIELDS(Ratio, Value)
};

TEST(CBinaryConverter, hostilePayloadsAreRefused) {
    // The count claims 0x7fffffff elements but only four bytes follow, enough for one int32_t. It
    // has to be checked against what is left before memory is reserved for it.
    const Bytes hugeCount{0, 0xff, 0xff, 0xff, 0x7f, 1, 2, 3, 4};
    EXPECT_THROW(CBinaryConverter::Deserialize<NumberList>(hugeCount), std::runtime_error);
    const Bytes negativeCount{0, 0xff, 0xff, 0xff, 0xff};
    EXPECT_THROW(CBinaryConverter::Deserialize<NumberList>(negativeCount), std::runtime_error);
    const Bytes farFuture{0, 0xff, 0xff, 0xff, 0xff, 0xff, 0xff, 0xff, 0x7f};
    EXPECT_THROW(CBinaryConverter::Deserialize<Dated>(farFuture), std::runtime_error);

    // Little-endian 0x7f800000, which is positive infinity as a float.
    const Bytes infinite{0, 0, 0, 0x80, 0x7f};
    EXPECT_THROW(CBinaryConverter::Deserialize<Ratio>(infinite), std::runtime_error);

    Bytes nested;
    // Ten bytes make one Reward: flag 0, Type 3, Amount 0 and a Parts count of 1, which the next
    // ten bytes satisfy. That nests 100,000 levels, so a limit must stop the reading before the
    // stack runs out.
    for (int i = 0; i < 100'000; ++i) nested.insert(nested.end(), {0, 3, 0, 0, 0, 0, 1, 0, 0, 0});
    EXPECT_THROW(CBinaryConverter::Deserialize<Reward>(nested), std::runtime_error);
    // Wide instead of deep: all the 100,000 parts are really present in the payload, yet that many
    // records are refused as well.
    const Reward endless{.Parts = std::vector(100'000, std::make_shared<Reward>())};
    EXPECT_THROW(CBinaryConverter::Deserialize<Reward>(CBinaryConverter::Serialize(endless)), std::runtime_error);
}

TEST(OrderedMap, staysRightWhileItGrowsAndShrinks) {
    OrderedMap<int, int> map;
    // 37 and 100 have no common factor, so the keys 0 to 99 each occur once, in scattered order.
    // Key 37 is the second to go in.
    for (int i = 0; i < 100; ++i) map[(i * 37) % 100] = i;
    map[37] = -1;
    EXPECT_EQ(map.size(), 100u);
    // Assigning to an existing key changes the value but not the position.
    EXPECT_EQ((map.begin() + 1)->second, -1);
    for (int i = 0; i < 95; ++i) EXPECT_TRUE(map.erase((i * 37) % 100));
    EXPECT_FALSE(map.contains(0));
    // The entries of i = 95 to 99 remain. 97 * 37 is 3589, so key 89 must still lead to 97 after
    // everything before it has gone.
    EXPECT_EQ(map.at((97 * 37) % 100), 97);
    EXPECT_EQ(map.size(), 5u);
}

}  // namespace
}  // namespace archery
