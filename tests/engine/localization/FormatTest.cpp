/*
 * Runs number and text formatting against tables of expected results for several cultures. Both
 * functions answer a format they cannot use with an empty text, which the last cases of each test
 * rely on.
 */
#include <gtest/gtest.h>

#include <limits>

#include "engine/localization/Format.h"

using namespace engine;

// A code may carry a region: de-AT is written with the German separators.
static const Culture English = Culture::ofCode("en");
static const Culture German = Culture::ofCode("de-AT");
static const Culture French = Culture::ofLanguage("French");

TEST(Format, WritesNumbersInTheReadersOwnWay) {
    // An unknown culture code writes numbers as English does. Halves are rounded by the decimal
    // digits: 2.675 is stored slightly too low but still gives 2.68. A sign does not count towards
    // the digits of D6, and a value rounded to zero loses its minus. Values that are not finite
    // become 0.
    const struct {
        Culture culture;
        FormatArgument number;
        std::string_view format;
        std::string_view expected;
    } cases[] = {
        {English, 1234567, "n0", "1,234,567"},
        {German, 1234567, "n0", "1.234.567"},
        {French, -1234, "n0", "-1\u00A0234"},
        {Culture::ofCode("xx"), 1234567, "n0", "1,234,567"},
        {English, 999, "n0", "999"},
        {English, 0, "n0", "0"},
        {English, std::numeric_limits<int64_t>::min(), "", "-9223372036854775808"},
        {English, std::numeric_limits<uint64_t>::max(), "", "18446744073709551615"},
        {English, 42, "D6", "000042"},
        {English, -42, "D6", "-000042"},
        {English, 7, "00", "07"},
        {English, 123, "00", "123"},
        {English, 12, "0000000000", "0000000012"},
        {English, 1234567, "#,#", "1,234,567"},
        {German, 2.5f, "0.##", "2,5"},
        {English, 2.0f, "0.##", "2"},
        {English, 0.285f, "0.##", "0.29"},  // slightly below the half in binary
        {English, 2.675, "0.##", "2.68"},
        {English, -0.001f, "0.##", "0"},
        {English, 99.996f, "0.##", "100"},
        {English, 0.5f, "n0", "1"},
        {English, 2.34f, "#.#", "2.3"},
        {English, 1000.0f, "#.#", "1000"},
        {English, 0.1f + 0.2f, "", "0.3"},
        {German, 0.1 + 0.2, "", "0,3"},
        {English, 16777216.0f, "", "16777216"},
        {English, std::numeric_limits<float>::quiet_NaN(), "", "0"},
        {English, -std::numeric_limits<double>::infinity(), "0.#", "0"},
        // refused
        {English, 1.5f, "D2", ""},
        {English, 1, "n100", ""},
        {English, 1, "D99999999999999999999", ""},
        {English, 1, "%s", ""},
        {English, 1, "0.0.0", ""},
    };
    for (const auto& [culture, number, format, expected] : cases)
        EXPECT_EQ(formatNumber(culture, number, format), expected) << '"' << format << "\" expecting " << expected;
}

TEST(Format, FillsPlaceholdersOrGivesNothing) {
    EXPECT_EQ(formatText(English, "{1}~{0} {{x}} {2:n0}", "b", std::string("a"), 5000), "a~b {x} 5,000");
    // A uint8_t is written as a number and not as a character.
    EXPECT_EQ(formatText(English, "Shot{0:00}_end", uint8_t{7}), "Shot07_end");
    // Inserted text is not searched for placeholders again, and a number format leaves it
    // unchanged.
    EXPECT_EQ(formatText(English, "{0:n0}", "{0} %n"), "{0} %n");
    EXPECT_EQ(formatText(English, "no placeholder"), "no placeholder");
    // There is one argument, so {1} is out of range. The last index is too large for an integer
    // and must be refused, not wrapped.
    for (const char* broken :
         {"{1}", "{", "{0", "}", "a } b", "{}", "{x}", "{-1}", "{0 }", "{0:q}", "{99999999999999999999}"})
        EXPECT_EQ(formatText(English, broken, 1), "") << broken;
}
