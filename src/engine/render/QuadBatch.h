#pragma once

// Textured, coloured four-cornered areas, kept until something changes and then drawn in as few
// calls as there are changes of picture; text between pictures costs no call of its own. Owned by
// whoever fills it. Filling needs no context.

#include <span>
#include <vector>

#include "engine/base/Math.h"
#include "engine/render/Graphics.h"
#include "engine/render/Texture.h"

namespace engine {

struct QuadVertex {
    Vec2 position;
    Vec2 texel;        // in pixels of the texture, from its top left corner
    uint32_t colour;   // from premultiplied(); without its opacity byte the quad adds light
    float isText = 0;  // 1 for glyphs
};

// Red in the lowest byte, and the parts already multiplied by the opacity.
uint32_t premultiplied(const Color& colour);

class QuadBatch {
public:
    void clear();
    // Four vertices a quad, going round it. They are drawn in the order in which they came.
    // A mask lies over the whole picture, whatever its size, and its opacity counts as well.
    void add(const TexturePointer& picture, std::span<const QuadVertex> vertices, const TexturePointer& mask = {});
    void addText(const TexturePointer& glyphs, std::span<const QuadVertex> vertices);

    bool isEmpty() const { return m_vertices.empty(); }
    size_t quadCount() const { return m_vertices.size() / 4; }
    std::span<const QuadVertex> vertices() const { return m_vertices; }
    size_t callCount() const { return m_runs.size(); }

private:
    friend class QuadRenderer;

    struct Run {  // neighbours that share their textures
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
