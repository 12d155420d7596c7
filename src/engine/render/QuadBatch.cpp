/*
 * Collects quads in one vertex list and divides it into runs, each of which becomes one draw call.
 * A run can hold one picture with its mask and one glyph texture side by side, because the shader
 * chooses between them by isText.
 */
#include "engine/render/QuadBatch.h"

#include <algorithm>

namespace engine {

uint32_t premultiplied(const Color& colour) {
    const float opacity = std::clamp(colour.a, 0.0f, 1.0f);
    const auto byte = [](float part) { return static_cast<uint32_t>(std::clamp(part, 0.0f, 1.0f) * 255.0f + 0.5f); };
    return byte(colour.r * opacity) | byte(colour.g * opacity) << 8 | byte(colour.b * opacity) << 16 |
           byte(opacity) << 24;
}

void QuadBatch::clear() {
    m_vertices.clear();
    m_runs.clear();
    m_isChanged = true;
}

void QuadBatch::add(const TexturePointer& picture, std::span<const QuadVertex> vertices, const TexturePointer& mask) {
    if (vertices.empty()) return;
    // A run with only text so far accepts any picture. Picture A, text and picture A again share
    // one run; a picture B after them starts a second, which keeps the drawing order.
    const bool continues =
        !m_runs.empty() && (!m_runs.back().picture || (m_runs.back().picture == picture && m_runs.back().mask == mask));
    if (!continues) m_runs.push_back({.firstQuad = static_cast<uint32_t>(quadCount())});
    m_runs.back().picture = picture;
    m_runs.back().mask = mask;
    append(vertices);
}

void QuadBatch::addText(const TexturePointer& glyphs, std::span<const QuadVertex> vertices) {
    if (vertices.empty()) return;
    const bool continues = !m_runs.empty() && (!m_runs.back().glyphs || m_runs.back().glyphs == glyphs);
    if (!continues) m_runs.push_back({.firstQuad = static_cast<uint32_t>(quadCount())});
    m_runs.back().glyphs = glyphs;
    append(vertices);
}

void QuadBatch::append(std::span<const QuadVertex> vertices) {
    // The number of vertices has to be a multiple of four; a remainder would shift the corners of
    // all later quads.
    m_runs.back().quadCount += static_cast<uint32_t>(vertices.size() / 4);
    m_vertices.insert(m_vertices.end(), vertices.begin(), vertices.end());
    m_isChanged = true;
}

}  // namespace engine
