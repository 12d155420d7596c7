#pragma once

// A typeface read from a TrueType or OpenType file. For a character without a glyph, the fallback fonts are tried in
// turn. Measures are in ems: multiply by the font size.

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/Resources.h"
#include "engine/render/Image.h"

struct FT_FaceRec_;
struct hb_font_t;

namespace engine {

class Font;

struct ShapedGlyph {
    const Font* font;  // the one that has the glyph
    uint32_t glyph;
    uint32_t byte;  // where its characters begin in the text
    float advance;
    float x, y;  // shift from the pen, for accents
};

// A glyph drawn at one size: coverage, and where its top left corner lies from the pen, in pixels.
struct GlyphBitmap {
    Image image{0, 0, 1};
    int left = 0;
    int top = 0;
};

class Font : public Asset {
public:
    // Returns null if the bytes are no usable font, and logs the reason with the given name.
    static std::shared_ptr<Font> load(std::string bytes, std::string_view name);
    ~Font() override;

    // Fonts that are tried, in this order, for characters that another font lacks. The first is the standard font.
    static void setFallbacks(std::vector<std::shared_ptr<Font>> fonts);
    static std::shared_ptr<Font> standard();

    uint32_t id() const { return m_id; }  // no two fonts ever have the same

    float ascent() const { return m_ascent; }    // above the base line
    float descent() const { return m_descent; }  // below it, positive
    float lineHeight() const { return m_lineHeight; }

    // Shapes one line of text, with kerning and ligatures. Invalid UTF-8 shows as a replacement character.
    std::vector<ShapedGlyph> shape(std::string_view text) const;

    // `shift` moves the glyph right by a part of a pixel; `outline` grows it on every side.
    GlyphBitmap draw(uint32_t glyph, float pixelSize, float shift, float outline) const;

private:
    Font();
    bool has(uint32_t character) const;
    const Font* fontFor(uint32_t character) const;
    void shapeRun(std::string_view text, size_t first, size_t end, std::vector<ShapedGlyph>& glyphs) const;

    const uint32_t m_id;
    std::string m_bytes;
    FT_FaceRec_* m_face = nullptr;
    hb_font_t* m_shaper = nullptr;
    float m_ascent = 0;
    float m_descent = 0;
    float m_lineHeight = 0;
};

}  // namespace engine
