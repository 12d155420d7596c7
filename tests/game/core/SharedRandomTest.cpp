/*
 * Checks that random numbers drawn from a shared list come out the same for both players.
 * SetRandValueInfo stores the list and starts it at the beginning, and each RandomRange call then
 * uses up one value. ClearRandomValue goes back to ordinary random numbers.
 */
#include <gtest/gtest.h>

#include "core/SharedRandom.h"

using namespace archery;

// The expected values are those that the other player's client computes from the same list.
TEST(SharedRandom, BothPlayersDrawTheSameNumbers) {
    // A value is a ten-thousandth share of the way from min to max - 1, and halves round to the
    // even number: 3500 of 0 to 10 is 3.5 and gives 4, 8500 is 8.5 and gives 8.
    const struct {
        int min, max;
        int16_t value;
        int drawn;
    } cases[] = {
        {0, 10, 10000, 9},     {0, 10, 5000, 4},     {0, 11, 500, 0},       {0, 11, 3500, 4},
        {0, 11, 8500, 8},      {0, 11, 9500, 10},    {11, 14, 5000, 12},    {100, 151, 2500, 112},
        {100, 151, 7500, 138}, {100, 151, 300, 102}, {100, 151, 1100, 106}, {5, 5, 9000, 5},
    };
    for (const auto& [min, max, value, drawn] : cases) {
        Utility::SetRandValueInfo({value});
        EXPECT_EQ(Utility::RandomRange(min, max), drawn) << min << " " << max << " " << value;
    }
    Utility::SetRandValueInfo({2500});
    // For floats max itself is the end of the range: 2 + 2 * 0.25 = 2.5.
    EXPECT_EQ(Utility::RandomRange(2.0f, 4.0f), 2.5f);

    Utility::SetRandValueInfo({0, 5000, 10000});
    for (const int expected : {0, 5, 10, 0, 5}) EXPECT_EQ(Utility::RandomRange(0, 11), expected);

    std::vector<int16_t> longList(300, 5000);
    // Only the first value gives 10, so it shows where the list begins again.
    longList[0] = 10000;
    Utility::SetRandValueInfo(longList);
    for (int i = 0; i < 256; ++i) Utility::RandomRange(0, 11);
    EXPECT_EQ(Utility::RandomRange(0, 11), 10) << "after 256 numbers it starts again at the first";

    Utility::ClearRandomValue();
    for (int i = 0; i < 100; ++i) {
        const int drawn = Utility::RandomRange(3, 5);
        EXPECT_TRUE(drawn == 3 || drawn == 4);
    }
}
