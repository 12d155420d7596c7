#pragma once

// A list of textured, coloured quads. It is kept until something changes and drawn with one call for each change of the
// picture; text between pictures needs no call of its own. It belongs to the code that fills it; filling needs no
// context.

#include <span>
#include <vector>

#include "engine/base/Math.h"
#include "engine/render/Graphics.h"
#include "engine/render/Texture.h"

namespace engine {

struct QuadVertex {
    Vec2 position;
    Vec2 texel;        // in pixels of the texture, from its top left corner
    uint32_t colour;   // from premultiplied(); with its opacity byte set to 0 the quad adds light
    float isText = 0;  // 1 for glyphs
};

// Red is the lowest byte, opacity the highest; the colours are already multiplied by the opacity.
uint32_t premultiplied(const Color& colour);

class QuadBatch {
public:
    void clear();
    // Adds quads of four vertices each, listed around the quad. They are drawn in the order in which they were added.
    // The mask is stretched over the whole picture; only its opacity counts.
    void add(const TexturePointer& picture, std::span<const QuadVertex> vertices, const TexturePointer& mask = {});
    void addText(const TexturePointer& glyphs, std::span<const QuadVertex> vertices);

    bool isEmpty() const { return m_vertices.empty(); }
    size_t quadCount() const { return m_vertices.size() / 4; }
    std::span<const QuadVertex> vertices() const { return m_vertices; }
    size_t callCount() const { return m_runs.size(); }

private:
    friend class QuadRenderer;

    struct Run {  // consecutive quads that are drawn with one call
        TexturePointer picture;
        TexturePointer mask;
        TexturePointer glyphs;
        uint32_t firstQuad = 0;
        uint32_t quadCount = 0;
    };

    void append(std::span<const QuadVertex> vertices);

    std::vector<QuadVertex> m_vertices;
    std::vector<Run> m_runs;
    bool m_isChanged = false;
    GpuObject m_buffer;
    GpuObject m_layout;
};

}  // namespace engine
