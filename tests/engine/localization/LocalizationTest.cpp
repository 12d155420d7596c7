/*
 * Feeds term sheets in CSV form to Localization and checks which text a key gives. A text is
 * looked for in the chosen language across the sheets, then in English, and a key without either
 * gives an empty text. Importing a sheet under a known name replaces the former one, but a sheet
 * that cannot be read leaves it in place. The last test examines the shipped sheets themselves.
 */
#include <gtest/gtest.h>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/localization/Format.h"
#include "engine/localization/Localization.h"

using namespace engine;

TEST(Localization, FindsTheTermInTheChosenLanguage) {
    Localization terms;
    // The sheet has a byte order mark, spaces around a column name, both kinds of line end, quoted
    // commas, quotes and line breaks, and an empty line. Surplus cells are accepted when empty,
    // and a row without a key is skipped.
    ASSERT_TRUE(terms.import("common",
                             "\uFEFFKey, English ,German\r\n"
                             "Greeting,\"Hello, \"\"hunter\"\"\",\"Hallo,\nJaeger\"\r\n"
                             "\r\n"
                             "Bow,Bow,,,\r\n"
                             ",left out,\r\n"
                             "Old,Old,Alt"));
    EXPECT_EQ(terms.text("Greeting"), "Hello, \"hunter\"");

    Tracked listener;
    std::string seen;
    terms.changed.add(&listener, [&] { seen = terms.text("Greeting") + std::string(terms.culture().groupSeparator); });
    ASSERT_TRUE(terms.setLanguage("German"));
    EXPECT_EQ(seen, "Hallo,\nJaeger.") << "listeners must find the new terms and the new culture";
    // Bow has no German text, so the English one is used.
    EXPECT_EQ(terms.text("Bow"), "Bow");
    EXPECT_EQ(terms.text("Missing"), "");
    EXPECT_FALSE(terms.setLanguage("Klingon"));
    EXPECT_EQ(terms.language(), "German");

    // A later sheet wins where it has a text, and replaces an earlier one of the same name entirely.
    ASSERT_TRUE(terms.import("update", "Key,English,Korean\nOld,Older,\nNew,New,\n"));
    // The later sheet has no German column, and an earlier German text goes before a later English
    // one.
    EXPECT_EQ(terms.text("Old"), "Alt");
    EXPECT_EQ(terms.text("New"), "New");
    EXPECT_EQ(terms.languages(), (std::vector<std::string>{"English", "German", "Korean"}));
    ASSERT_TRUE(terms.import("update", "Key,German\nOld,Aelter\n"));
    EXPECT_EQ(terms.text("Old"), "Aelter");
    // The new sheet of that name has no such key, so its former text is gone.
    EXPECT_EQ(terms.text("New"), "");
}

TEST(Localization, TakesUpALanguageAsSoonAsASheetHasIt) {
    Localization terms;
    terms.import("common", "Key,English,German\nBow,Bow,Bogen\n");
    // The choice is refused for now but remembered, and the import below puts it into effect.
    EXPECT_FALSE(terms.setLanguage("French"));
    EXPECT_EQ(terms.text("Bow"), "Bow");
    terms.import("update", "Key,French,\nBow,Arc,\n");
    EXPECT_EQ(terms.language(), "French");
    EXPECT_EQ(terms.text("Bow"), "Arc");
    EXPECT_TRUE(terms.setLanguage("German"));
    terms.import("update", "Key,French,\nBow,Grand arc,\n");
    EXPECT_EQ(terms.text("Bow"), "Bogen") << "the last choice counts";
    EXPECT_FALSE(terms.setLanguage("")) << "a column without a name is no language";
}

TEST(Localization, NamesABrokenSheetAndKeepsTheOldTerms) {
    Localization terms;
    ASSERT_TRUE(terms.import("sheet", "Key,English\nA,one\n"));

    std::vector<std::string> lines;
    // Lines of every level are collected, so a refused sheet must cause exactly one.
    const auto former = log::setListener([&](log::Level, std::string_view line) { lines.emplace_back(line); });
    const std::pair<std::string, std::string> cases[] = {
        {"", "line 1: no language column"},
        {"<html>Sign in</html>", "line 1: no language column"},
        {"Key,English\nA,\"x\n\ny", "line 2: a quote is not closed"},
        {"Key,English\nA,\"x\"y\n", "line 2: unexpected text after the end of a cell"},
        {"Key,English\nA,\"x\ny\"\nB,b,c\n", "line 4: more cells than columns"},
        {"Key,English\nA,x\nA,y\n", "line 3: the key A is there twice"},
        {"Key,English\nA,caf\xE9\n", "line 2: not UTF-8"},
    };
    for (const auto& [sheet, complaint] : cases) {
        lines.clear();
        EXPECT_FALSE(terms.import("sheet", sheet));
        ASSERT_EQ(lines.size(), 1u);
        EXPECT_NE(lines[0].find("sheet, " + complaint), std::string::npos) << lines[0];
        EXPECT_EQ(terms.text("A"), "one");
    }
    // The listener refers to local variables, so it must not outlive them.
    log::setListener(former);
}

TEST(Localization, PlaceholdersOfShippedTextsWorkInEveryLanguage) {
    for (const auto& file : fs::directory_iterator(fs::path(SOURCE_DIR) / "content/terms")) {
        const TermSheet sheet = TermSheet::parse(readFile(file.path()).value());
        for (const auto& [key, texts] : sheet.terms) {
            // The first column is English, which the others fall back to, so it may not be empty.
            EXPECT_NE(texts[0], "") << key;
            for (const std::string& text : texts) {
                if (text.empty()) continue;  // falls back to English
                // An empty result reveals a malformed placeholder or an index above 3.
                EXPECT_NE(formatText(Culture{}, text, 1, 2, 3, 4), "") << key << ": " << text;
                // The closing brace is left out so that {0} and {0:n0} count as the same. A
                // translation may change the order of placeholders, but not drop or add one.
                for (const char* placeholder : {"{0", "{1", "{2"})
                    EXPECT_EQ(text.find(placeholder) == text.npos, texts[0].find(placeholder) == text.npos)
                        << key << ": " << text;
            }
        }
    }
}
