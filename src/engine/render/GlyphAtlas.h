#pragma once

// One texture with all glyphs in use, each drawn for exactly the size at which it is shown at rest. It grows on demand.
// When it is full, it is cleared and generation() changes: vertices from an earlier generation must be written again.

#include <span>
#include <unordered_map>

#include "engine/base/Singleton.h"
#include "engine/render/Font.h"
#include "engine/render/QuadBatch.h"
#include "engine/render/TextLayout.h"

namespace engine {

class GlyphAtlas {
public:
    static GlyphAtlas& Instance() { return Singleton<GlyphAtlas>::Instance(); }

    explicit GlyphAtlas(int largestSide = 4096);

    const TexturePointer& texture() const { return m_texture; }
    uint32_t generation() const { return m_generation; }

    struct Pen {
        Vec2 origin{0};           // where the layout's top left corner lies
        float scale = 1;          // of the layout
        float pixelsPerUnit = 1;  // screen pixels for each unit of the vertices
        uint32_t colour = 0;      // from premultiplied()
        float outline = 0;        // in the layout's units; makes the glyphs thicker
    };
    // Appends four vertices for every visible glyph, each placed on whole pixels.
    void write(const TextLayout& layout, const Pen& pen, std::vector<QuadVertex>& vertices);
    void clear();  // happens automatically when it is full

private:
    struct Key {
        uint32_t font;
        uint32_t glyph;
        uint16_t size;     // in quarter pixels
        uint16_t outline;  // likewise
        uint8_t shift;     // likewise, 0..3
        bool operator==(const Key&) const = default;
    };
    struct KeyHash {
        size_t operator()(const Key& key) const;
    };
    struct Place {
        int16_t x, y, width, height;
        int16_t left, top;
    };

    const Place& find(const Key& key, const Font& font);
    Place add(const Key& key, const Font& font);
    glm::ivec2 reserve(int width, int height);

    int m_largestSide;
    TexturePointer m_texture;
    uint32_t m_generation = 1;
    std::unordered_map<Key, Place, KeyHash> m_places;
    glm::ivec2 m_next{0};  // place for the next glyph; they stand in rows from the top
    int m_rowHeight = 0;
};

}  // namespace engine
