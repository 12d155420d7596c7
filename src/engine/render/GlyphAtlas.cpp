/*
 * Packs drawn glyphs into one texture and writes four vertices for each visible glyph of a text.
 * write rounds size, outline and position to quarter pixels, which makes the key that find looks
 * up; add draws and stores a glyph at its first use. Rows fill from left to right and the texture
 * grows downwards. When it is full at its largest height, clear empties it and raises the
 * generation, after which texture coordinates written earlier no longer hold.
 */
#include "engine/render/GlyphAtlas.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {
constexpr int HeightStep = 256;   // first height of the texture, and the steps in which it grows
constexpr int Gap = 1;            // between glyphs, so that neighbours do not bleed into each other
constexpr int LargestSize = 400;  // in pixels; larger text is stretched
}  // namespace

GlyphAtlas::GlyphAtlas(int largestSide)
    : m_largestSide(largestSide),
      m_texture(std::make_shared<Texture>(Image(std::min(largestSide, 1024), std::min(largestSide, HeightStep), 1),
                                          TextureWrap::Clamp, Texture::Use::Canvas)) {}

size_t GlyphAtlas::KeyHash::operator()(const Key& key) const {
    size_t hash = key.font;
    // The shift is below 4 and the outline has 16 bits, so the three parts do not overlap in the
    // last number.
    for (const size_t part : {size_t(key.glyph), size_t(key.size) << 24 | size_t(key.outline) << 8 | key.shift})
        hash = (hash ^ part) * 0x9E3779B97F4A7C15ull;
    // Multiplying carries differences upwards only; this brings them back to the low bits.
    return hash ^ hash >> 32;
}

void GlyphAtlas::write(const TextLayout& layout, const Pen& pen, std::vector<QuadVertex>& vertices) {
    const float layoutToPixels = pen.scale * pen.pixelsPerUnit;
    const float wanted = layout.fontSize * layoutToPixels;
    if (wanted <= 0) return;
    const float drawn = std::clamp(wanted, 1.0f, float(LargestSize));
    // Text of 800 pixels is drawn at 400 and stretched by 2.
    const float stretch = wanted / drawn;
    const auto size = static_cast<uint16_t>(std::lround(drawn * 4));
    // Divided by the stretch, because the quad enlarges the outline again along with the glyph.
    const auto outline = static_cast<uint16_t>(std::lround(pen.outline * layoutToPixels / stretch * 4));
    const float unit = stretch / pen.pixelsPerUnit;  // size of a drawn glyph's pixel in the vertices' units
    for (const PlacedGlyph& glyph : layout.glyphs) {
        const Vec2 place = (pen.origin + glyph.position * pen.scale) / unit;
        const float quarters = std::round(place.x * 4);
        // Rounding down keeps the shift from 0 to 3 left of zero too: 10.3 gives pixel 10 and
        // shift 1, -0.3 gives pixel -1 and shift 3.
        const float left = std::floor(quarters / 4);
        const auto shift = static_cast<uint8_t>(quarters - left * 4);
        // The next find may clear the atlas, so this reference must not be kept beyond the current
        // glyph.
        const Place& bitmap = find({glyph.font->id(), glyph.glyph, size, outline, shift}, *glyph.font);
        if (bitmap.width == 0) continue;

        // Heights snap to whole pixels, as the key has no vertical shift. The vertices' y points
        // up while the texture's rows run down.
        const Vec2 topLeft = Vec2(left + bitmap.left, std::round(place.y) + bitmap.top) * unit;
        const Vec2 bottomRight = topLeft + Vec2(bitmap.width, -bitmap.height) * unit;
        const Vec2 from(bitmap.x, bitmap.y);
        const Vec2 to = from + Vec2(bitmap.width, bitmap.height);
        vertices.push_back({topLeft, from, pen.colour, 1});
        vertices.push_back({{bottomRight.x, topLeft.y}, {to.x, from.y}, pen.colour, 1});
        vertices.push_back({bottomRight, to, pen.colour, 1});
        vertices.push_back({{topLeft.x, bottomRight.y}, {from.x, to.y}, pen.colour, 1});
    }
}

const GlyphAtlas::Place& GlyphAtlas::find(const Key& key, const Font& font) {
    const auto known = m_places.find(key);
    if (known != m_places.end()) return known->second;
    // Added before its entry is made, or a clear on the way would remove that entry too.
    const Place place = add(key, font);  // may clear the atlas
    return m_places.emplace(key, place).first->second;
}

GlyphAtlas::Place GlyphAtlas::add(const Key& key, const Font& font) {
    const GlyphBitmap bitmap = font.draw(key.glyph, key.size / 4.0f, key.shift / 4.0f, key.outline / 4.0f);
    Place place{};
    const int width = bitmap.image.width, height = bitmap.image.height;
    // A glyph without pixels or too large for the atlas keeps width 0. It is remembered like the
    // others, so it is not drawn again each time, and write skips it.
    if (width == 0 || height == 0 || width > m_texture->width() || height > m_largestSide) return place;
    const glm::ivec2 at = reserve(width, height);
    m_texture->write(at.x, at.y, bitmap.image);
    place.x = static_cast<int16_t>(at.x);
    place.y = static_cast<int16_t>(at.y);
    place.width = static_cast<int16_t>(width);
    place.height = static_cast<int16_t>(height);
    place.left = static_cast<int16_t>(bitmap.left);
    place.top = static_cast<int16_t>(bitmap.top);
    return place;
}

glm::ivec2 GlyphAtlas::reserve(int width, int height) {
    // In a texture 1024 wide, a glyph of 30 at x 1000 does not fit. After a row of height 20 at y
    // 0, the next begins at y 21.
    if (m_next.x + width > m_texture->width()) {
        m_next = {0, m_next.y + m_rowHeight + Gap};
        m_rowHeight = 0;
    }
    while (m_next.y + height > m_texture->height() && m_texture->height() < m_largestSide)
        m_texture->growTo(std::min(m_texture->height() + HeightStep, m_largestSide));
    // add has checked the glyph against both sides, so it fits into the emptied texture.
    if (m_next.y + height > m_texture->height()) clear();
    const glm::ivec2 at = m_next;
    m_next.x += width + Gap;
    m_rowHeight = std::max(m_rowHeight, height);
    return at;
}

void GlyphAtlas::clear() {
    m_places.clear();
    m_next = {0, 0};
    m_rowHeight = 0;
    ++m_generation;
    // New glyphs overwrite only their own rectangles, so old pixels would otherwise remain in the
    // gaps between them.
    m_texture->write(0, 0, Image(m_texture->width(), m_texture->height(), 1));
}

}  // namespace engine
