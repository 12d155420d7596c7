/*
 * Turns text into glyphs with HarfBuzz and glyphs into pixels with FreeType, both reading the same
 * bytes in memory. load opens the two; shape cuts a line into runs by the font that has each
 * character and lets that font shape its run. A glyph number means something only in its own font,
 * so draw has to be called on the font that the ShapedGlyph names. Although const, draw changes
 * the size and the loaded glyph of the shared face, so two threads must not draw with one font at
 * once.
 */
#include "engine/render/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include <hb.h>

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/base/Utf8.h"

namespace engine {

static const AssetKind<Font> s_fonts({".ttf", ".otf"}, &Font::load);

namespace {

uint32_t s_fontsMade = 0;
std::vector<std::shared_ptr<Font>> s_fallbacks;

FT_Library library() {  // never closed: fonts may be destroyed late
    // Runs once, at first use. After a failure the null handle stays and is not tried again.
    static const FT_Library made = [] {
        FT_Library opened = nullptr;
        if (FT_Init_FreeType(&opened) != 0) log::error("FreeType cannot start");
        return opened;
    }();
    return made;
}

// FreeType counts in 64ths of a pixel: 12.5 becomes 800, a quarter becomes 16.
FT_F26Dot6 in64ths(float pixels) {
    return static_cast<FT_F26Dot6>(std::lround(pixels * 64));
}

bool isControl(char character) {
    // Where char is signed, the bytes of multi-byte characters are negative and would pass as
    // control characters without the cast.
    return static_cast<uint8_t>(character) < 0x20;
}

}  // namespace

Font::Font() : m_id(++s_fontsMade) {}

std::shared_ptr<Font> Font::load(std::string bytes, std::string_view name) {
    std::shared_ptr<Font> font(new Font);
    // The bytes move in before their address is taken, since neither library copies them. They
    // must stay unchanged as long as the font lives.
    font->m_bytes = std::move(bytes);
    const std::string& data = font->m_bytes;
    const auto* start = reinterpret_cast<const FT_Byte*>(data.data());
    const FT_Error error = FT_New_Memory_Face(library(), start, static_cast<FT_Long>(data.size()), 0, &font->m_face);
    // The face is null after an error, so the error is tested first. The division by units_per_EM
    // below relies on the last test.
    if (error != 0 || !FT_IS_SCALABLE(font->m_face) || font->m_face->units_per_EM == 0) {
        log::warning("font ", name, " cannot be used (", error != 0 ? "unreadable" : "no outlines", ")");
        return nullptr;
    }
    hb_blob_t* blob =
        hb_blob_create(data.data(), static_cast<unsigned>(data.size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
    hb_face_t* face = hb_face_create(blob, 0);
    font->m_shaper = hb_font_create(face);
    // The HarfBuzz font holds its face and the face its blob, so this only gives up the references
    // taken here.
    hb_face_destroy(face);
    hb_blob_destroy(blob);

    const auto em = static_cast<float>(font->m_face->units_per_EM);
    font->m_ascent = font->m_face->ascender / em;
    // The file gives the depth below the base line as a negative number. With 1000 units, ascender
    // 800, descender -200 and height 900, the line height becomes 1, not 0.9.
    font->m_descent = -font->m_face->descender / em;
    font->m_lineHeight = std::max(font->m_face->height / em, font->m_ascent + font->m_descent);
    return font;
}

void Font::setFallbacks(std::vector<std::shared_ptr<Font>> fonts) {
    // load returns null for a font that it cannot use; fontFor and standard rely on there being
    // none in the list.
    std::erase(fonts, nullptr);
    s_fallbacks = std::move(fonts);
}
std::shared_ptr<Font> Font::standard() {
    return s_fallbacks.empty() ? nullptr : s_fallbacks.front();
}

Font::~Font() {
    // Both handles still read m_bytes, which is destroyed only after this body has run.
    if (m_shaper) hb_font_destroy(m_shaper);
    if (m_face) FT_Done_Face(m_face);
}

bool Font::has(uint32_t character) const {
    return FT_Get_Char_Index(m_face, character) != 0;
}

const Font* Font::fontFor(uint32_t character) const {
    if (has(character)) return this;
    for (const auto& fallback : s_fallbacks)
        if (fallback->has(character)) return fallback.get();
    // No font has the character, so this one shows its glyph 0, the sign for a missing character.
    return this;
}

std::vector<ShapedGlyph> Font::shape(std::string_view text) const {
    std::vector<ShapedGlyph> glyphs;
    glyphs.reserve(text.size());
    size_t runStart = 0;
    const Font* runFont = nullptr;
    // utf8::next moves `byte` on. If only a three-byte character in the middle of "ab?c" needs a
    // fallback, the runs are bytes 0 to 2, 2 to 5 and 5 to 6.
    for (size_t byte = 0; byte < text.size();) {
        const size_t start = byte;
        const Font* font = fontFor(utf8::next(text, byte));
        if (font == runFont) continue;
        if (runFont) runFont->shapeRun(text, runStart, start, glyphs);
        runFont = font;
        runStart = start;
    }
    if (runFont) runFont->shapeRun(text, runStart, text.size(), glyphs);
    return glyphs;
}

void Font::shapeRun(std::string_view text, size_t first, size_t end, std::vector<ShapedGlyph>& glyphs) const {
    hb_buffer_t* buffer = hb_buffer_create();
    // HarfBuzz gets the whole text with the run marked in it, so it sees the neighbouring
    // characters and its clusters count bytes from the start of the text.
    hb_buffer_add_utf8(buffer, text.data(), static_cast<int>(text.size()), static_cast<unsigned>(first),
                       static_cast<int>(end - first));
    hb_buffer_guess_segment_properties(buffer);
    // Must follow the guess, which sets a direction too.
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);  // a mark in a name could reverse the text after it
    hb_shape(m_shaper, buffer, nullptr, 0);

    unsigned count = 0;
    const hb_glyph_info_t* info = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* place = hb_buffer_get_glyph_positions(buffer, &count);
    const float perUnit = 1.0f / static_cast<float>(m_face->units_per_EM);
    for (unsigned i = 0; i < count; ++i) {
        // A control character that the font lacks, such as a tab, is left out instead of showing
        // as a missing glyph.
        if (info[i].codepoint == 0 && isControl(text[info[i].cluster])) continue;
        glyphs.push_back({this, info[i].codepoint, info[i].cluster, place[i].x_advance * perUnit,
                          place[i].x_offset * perUnit, place[i].y_offset * perUnit});
    }
    hb_buffer_destroy(buffer);
}

GlyphBitmap Font::draw(uint32_t glyph, float pixelSize, float shift, float outline) const {
    GlyphBitmap result;
    // At 72 dots per inch a point is a pixel, so the size can be given in pixels.
    FT_Set_Char_Size(m_face, 0, in64ths(pixelSize), 72, 72);
    // Light hinting sharpens horizontal strokes and leaves the widths alone.
    if (FT_Load_Glyph(m_face, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0) return result;
    FT_Outline_Translate(&m_face->glyph->outline, in64ths(shift), 0);
    FT_Glyph shape = nullptr;
    if (FT_Get_Glyph(m_face->glyph, &shape) != 0) return result;
    if (outline > 0) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(library(), &stroker);
        FT_Stroker_Set(stroker, in64ths(outline), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // Replaces the shape by its outer border and frees the old one, so the result is the
        // filled, grown glyph.
        FT_Glyph_StrokeBorder(&shape, stroker, false, true);
        FT_Stroker_Done(stroker);
    }
    // On success the bitmap takes the place of the outline in `shape`; on failure the outline
    // stays. Either way one glyph is left to release below.
    if (FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
        const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(shape);
        const FT_Bitmap& bitmap = drawn->bitmap;
        result.left = drawn->left;
        result.top = drawn->top;
        result.image = Image(static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows), 1);
        // Copied row by row, because FreeType's rows may be longer than the glyph is wide.
        for (int row = 0; row < result.image.height; ++row)
            std::copy_n(bitmap.buffer + row * bitmap.pitch, bitmap.width, result.image.at(0, row));
    }
    FT_Done_Glyph(shape);
    return result;
}

}  // namespace engine
