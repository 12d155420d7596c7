/*
 * Checks how text is broken into lines, cut, shrunk, aligned and shaped into glyphs, and how
 * malformed UTF-8 is stepped through. Limits are mostly measured with widthOf() in the same font,
 * so that few expectations depend on its exact metrics. The steps of a test share the fixture's
 * format, and each one starts with what the step before left in it.
 */
#include "engine/base/Utf8.h"
#include "engine/render/Fonts.h"
#include "engine/render/TextLayout.h"

using namespace engine;

namespace {

// Cuts each line out by its byte range, without endByte itself, so characters that the layout
// drops at a break are missing from the result.
std::vector<std::string> linesOf(const std::string& text, const TextFormat& format) {
    std::vector<std::string> lines;
    for (const TextLine& line : layoutText(text, format).lines)
        lines.push_back(text.substr(line.firstByte, line.endByte - line.firstByte));
    return lines;
}

struct TextLayoutTest : testing::Test {
    std::shared_ptr<Font> font = latinFont();
    TextFormat format{.font = font.get(), .size = 20};

    // Sets no width or height, so nothing limits the line, but takes over the current format.size:
    // after a change of size, the same text measures differently.
    float widthOf(const std::string& text) const {
        return layoutText(text, {.font = font.get(), .size = format.size}).size.x;
    }
};

}  // namespace

TEST_F(TextLayoutTest, BreaksBetweenWordsAndInsideThoseThatAreTooLong) {
    format.width = widthOf("the deer");
    using Lines = std::vector<std::string>;
    EXPECT_EQ(linesOf("the deer runs", format), (Lines{"the deer", "runs"}));
    // Three blanks make "the   deer" wider than the limit, so each word gets its own line, and the
    // blanks at a break belong to neither.
    EXPECT_EQ(linesOf("the   deer   runs", format), (Lines{"the", "deer", "runs"}));
    // A line break at the very end opens one more empty line, whereas an empty text has no line at
    // all.
    EXPECT_EQ(linesOf("the\n\ndeer\n", format), (Lines{"the", "", "deer", ""}));
    EXPECT_EQ(linesOf("well-kept", format), (Lines{"well-", "kept"}));
    EXPECT_EQ(linesOf("", format), Lines{});

    format.width = widthOf("WWW");
    EXPECT_EQ(linesOf("a WWWWW", format), (Lines{"a", "WWW", "WW"}));
    format.width = 1;  // narrower than any letter: one letter per line, no endless loop
    EXPECT_EQ(linesOf("abc", format).size(), 3u);
}

TEST_F(TextLayoutTest, RightToLeftCharactersDoNotReverseTheTextAfterThem) {
    for (const char* mark : {"\u061C", "\u202E", "\u200F", "\u05D0"}) {
        // Shaped from right to left, the "a" would come last instead of the "c".
        const std::vector<ShapedGlyph> glyphs = font->shape(std::string(mark) + "abc");
        ASSERT_GE(glyphs.size(), 3u);
        EXPECT_EQ(glyphs.back().glyph, font->shape("c")[0].glyph) << mark;
    }
}

TEST_F(TextLayoutTest, CutsWithEllipsisOrShrinksUntilEverythingFits) {
    format.width = widthOf("Grand hunter");
    format.height = 20;
    format.hasEllipsis = true;
    const TextLayout cut = layoutText("Grand hunter of the north", format);
    EXPECT_FALSE(cut.fits);
    EXPECT_EQ(cut.lines.size(), 1u);
    EXPECT_LE(cut.size.x, format.width + 0.1f);
    EXPECT_EQ(cut.glyphs.back().glyph, font->shape("…")[0].glyph);

    // The ellipsis is still allowed, but shrinking goes first: the whole text fits at a smaller
    // size.
    format.smallestSize = 5;
    const TextLayout shrunk = layoutText("Grand hunter of the north", format);
    EXPECT_TRUE(shrunk.fits);
    EXPECT_LT(shrunk.fontSize, 20);
    EXPECT_LE(shrunk.size.x, format.width + 0.1f);
    // Half a unit more would not have fitted, neither in one line nor in two.
    format.smallestSize = 0;
    format.size = shrunk.fontSize + 0.5f;
    EXPECT_FALSE(layoutText("Grand hunter of the north", format).fits);

    format = {.font = font.get(), .size = 20, .width = 200, .height = 20};
    EXPECT_TRUE(layoutText("one line", format).fits) << "an area as high as the font size holds a line";
    // There is height for more lines, but breaking inside a word counts as not fitting.
    format = {.font = font.get(), .size = 20, .width = widthOf("hunt"), .height = 100};
    EXPECT_FALSE(layoutText("hunters", format).fits) << "a broken word";
}

TEST_F(TextLayoutTest, AlignsInItsAreaAndScalesWithItsSize) {
    format.width = 300;
    const float width = widthOf("Bow");
    for (const auto& [align, left] :
         {std::pair{TextAlign::Left, 0.0f}, {TextAlign::Center, (300 - width) / 2}, {TextAlign::Right, 300 - width}}) {
        format.align = align;
        EXPECT_NEAR(layoutText("Bow", format).glyphs[0].position.x, left, 0.01f);
    }
    // From here on widthOf() measures at 40, while width still holds the value for 20.
    format.size = 40;
    EXPECT_NEAR(widthOf("Bow"), 2 * width, 0.01f);
    EXPECT_LT(widthOf("AV"), widthOf("A") + widthOf("V")) << "kerning";
    EXPECT_NEAR(caretOffset("Bow", 3, {.font = font.get(), .size = 40}), 2 * width, 0.01f);
}

TEST_F(TextLayoutTest, OtherScriptsComeFromTheFallbackFont) {
    const auto korean = koreanFont();
    Font::setFallbacks({font, korean});
    const auto glyphs = font->shape("Lv 한글");
    ASSERT_EQ(glyphs.size(), 5u);
    EXPECT_EQ(glyphs[0].font, font.get());
    EXPECT_EQ(glyphs[3].font, korean.get());
    EXPECT_NE(glyphs[3].glyph, 0u);
    // Bytes count, not characters: "Lv " takes three and the first syllable three more.
    EXPECT_EQ(glyphs[4].byte, 6u);
}

TEST_F(TextLayoutTest, BrokenTextAndFontsAreHarmless) {
    for (const std::string text : {"\xff", "a\xe2\x82", "\xed\xa0\x80", "\xf0\x9f", "\x01\x02\t\r"}) {
        size_t byte = 0, characters = 0;
        // next() has to move on even at a malformed byte, or this loop would not end.
        for (; byte < text.size(); ++characters) utf8::next(text, byte);
        EXPECT_EQ(byte, text.size());
        EXPECT_EQ(utf8::length(text), characters);
        layoutText(text, format);
    }
    EXPECT_EQ(utf8::previous("a€", 4), 1u);
    // A stray continuation byte counts as a character of its own, so the step back stops at 1 and
    // not at the "a".
    EXPECT_EQ(utf8::previous("a\x82", 2), 1u);
    EXPECT_EQ(Font::load("no font at all", "broken"), nullptr);
}
