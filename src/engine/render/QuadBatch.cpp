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

void QuadBatch::add(const TexturePointer& texture, const TexturePointer& mask, std::span<const QuadVertex> vertices) {
    if (vertices.empty()) return;
    const auto quads = static_cast<uint32_t>(vertices.size() / 4);
    if (!m_runs.empty() && m_runs.back().texture == texture && m_runs.back().mask == mask)
        m_runs.back().quadCount += quads;
    else
        m_runs.push_back({texture, mask, static_cast<uint32_t>(quadCount()), quads});
    m_vertices.insert(m_vertices.end(), vertices.begin(), vertices.end());
    m_isChanged = true;
}

}  // namespace engine
