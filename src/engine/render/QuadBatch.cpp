#include "engine/render/QuadBatch.h"

namespace engine {

void QuadBatch::clear() {
    m_vertices.clear();
    m_runs.clear();
    m_isChanged = true;
}

void QuadBatch::add(Texture& texture, Texture* mask, std::span<const QuadVertex> vertices) {
    if (vertices.empty()) return;
    const auto quads = static_cast<uint32_t>(vertices.size() / 4);
    if (!m_runs.empty() && m_runs.back().texture == &texture && m_runs.back().mask == mask)
        m_runs.back().quadCount += quads;
    else
        m_runs.push_back({&texture, mask, static_cast<uint32_t>(quadCount()), quads});
    m_vertices.insert(m_vertices.end(), vertices.begin(), vertices.end());
    m_isChanged = true;
}

}  // namespace engine
