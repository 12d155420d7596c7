#pragma once

// Breaks a text into lines, aligns and places its glyphs. Needs no graphics context, and the result
// does not depend on the screen. Positions run from the top left corner of the text's own area, x to
// the right and y upwards (so all lines lie below 0).

#include <string_view>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/render/Font.h"

namespace engine {

ENUM(TextAlign, uint8_t, Left, Center, Right)

struct TextFormat {
    const Font* font = nullptr;
    float size = 20;
    float letterSpacing = 0;
    float lineSpacing = 0;
    TextAlign align = TextAlign::Left;
    float width = 0;           // 0: as wide as the longest line
    float height = 0;          // 0: as high as the lines need
    int maxLines = 0;          // 0: any
    float smallestSize = 0;    // above 0: the size shrinks down to this until everything fits
    bool hasEllipsis = false;  // text that does not fit ends in "…" instead of being cut
};

struct PlacedGlyph {
    const Font* font;
    uint32_t glyph;
    Vec2 position;  // of the pen, on the base line
};

struct TextLine {
    size_t firstByte;
    size_t endByte;  // without the space or line break that ended it
    float left;
    float width;
};

struct TextLayout {
    std::vector<PlacedGlyph> glyphs;
    std::vector<TextLine> lines;
    Vec2 size{0};        // of the lines
    float fontSize = 0;  // after shrinking
    bool fits = true;    // false if text was left out or a word was broken
};

TextLayout layoutText(std::string_view text, const TextFormat& format);

// How far the character at `byte` stands from the start of a single line.
float caretOffset(std::string_view text, size_t byte, const TextFormat& format);

}  // namespace engine
