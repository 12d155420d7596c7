/*
 * Draws quad batches with OpenGL, between begin(), which sets the program, viewport and blending,
 * and end(), which switches off what later drawing might not expect. For each batch, draw()
 * uploads the vertices if needed, sets the clip area and uniforms, and issues one call per run.
 * Every batch has its own vertex buffer and vertex array, while one index buffer serves them all.
 * Buffers and vertex arrays count as empty after a context loss and are then made again on the
 * next draw.
 */
#include "engine/render/QuadRenderer.h"

#include <epoxy/gl.h>

#include <cmath>
#include <cstddef>
#include <glm/common.hpp>
#include <glm/gtc/type_ptr.hpp>
#include <glm/vector_relational.hpp>

#include "engine/render/QuadShaders.h"

namespace engine {

namespace {

GpuObject makeBuffer() {
    GLuint name = 0;
    glGenBuffers(1, &name);
    return {name, [](uint32_t buffer) { glDeleteBuffers(1, &buffer); }};
}

// The attribute numbers match the locations in the vertex shader. The calls record the bound array
// buffer in the bound vertex array, so both must be bound before. The four colour bytes are
// normalised, 255 becoming 1.0.
void describeVertices() {
    const auto at = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
    constexpr GLsizei Stride = sizeof(QuadVertex);
    glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, Stride, at(offsetof(QuadVertex, position)));
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, Stride, at(offsetof(QuadVertex, texel)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, Stride, at(offsetof(QuadVertex, colour)));
    glVertexAttribPointer(3, 1, GL_FLOAT, GL_FALSE, Stride, at(offsetof(QuadVertex, isText)));
    for (GLuint attribute = 0; attribute < 4; ++attribute) glEnableVertexAttribArray(attribute);
}

}  // namespace

void QuadRenderer::makeProgram() {
    m_program = Shader(QuadShaders::Vertex, QuadShaders::Fragment);
    m_toFrame = m_program.uniform("u_toFrame");
    m_clipCentre = m_program.uniform("u_clipCentre");
    m_clipHalf = m_program.uniform("u_clipHalf");
    m_clipSlope = m_program.uniform("u_clipSlope");
    m_tint = m_program.uniform("u_tint");
    // glUniform1i() writes to the program in use, so this has to come before the texture units are
    // set. Units 0, 1 and 2 are those that draw() binds.
    m_program.use();
    m_hasMask = m_program.uniform("u_hasMask");
    glUniform1i(m_program.uniform("u_picture"), 0);
    glUniform1i(m_program.uniform("u_mask"), 1);
    glUniform1i(m_program.uniform("u_glyphs"), 2);
}

void QuadRenderer::begin(const Rect& screen) {
    m_screen = screen;
    m_drawCalls = 0;
    if (!m_program) makeProgram();
    m_program.use();
    glViewport(int(screen.x), int(screen.y), int(screen.width), int(screen.height));
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_SCISSOR_TEST);
    glEnable(GL_BLEND);
    // For premultiplied colours: the result is source + target * (1 - opacity). A quad with colour
    // but an opacity of 0 therefore adds light.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

void QuadRenderer::end() {
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_BLEND);
    glBindVertexArray(0);
}

void QuadRenderer::draw(QuadBatch& batch, const Mat4& toFrame, const ClipArea& clip, const Color& tint) {
    if (batch.isEmpty() || clip.isEmpty()) return;
    upload(batch);
    setClip(clip);
    glUniformMatrix4fv(m_toFrame, 1, GL_FALSE, glm::value_ptr(toFrame));
    // The tint is premultiplied as the vertex colours are, so that their product is premultiplied
    // too.
    glUniform4f(m_tint, tint.r * tint.a, tint.g * tint.a, tint.b * tint.a, tint.a);
    for (const QuadBatch::Run& run : batch.m_runs) {
        // A unit that the run does not need keeps its former texture; isText and u_hasMask keep
        // the shader from sampling it.
        if (run.glyphs) run.glyphs->bind(2);
        if (run.mask) run.mask->bind(1);
        if (run.picture) run.picture->bind(0);
        glUniform1i(m_hasMask, run.mask != nullptr);
        // The offset counts bytes in the index buffer: a run that starts at quad 10 begins at 10 *
        // 6 * 4 = 240.
        const size_t firstByte = size_t(run.firstQuad) * 6 * sizeof(uint32_t);
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(run.quadCount * 6), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(firstByte));
        ++m_drawCalls;
    }
}

void QuadRenderer::provideIndices(size_t quads) {
    if (m_indices && quads <= m_indexedQuads) return;
    // Leaves half as much again to spare, so that a slowly growing batch does not refill the
    // buffer each time: 5000 quads make room for 7500. The smallest size is 4096 quads.
    m_indexedQuads = std::max<size_t>(quads + quads / 2, 4096);
    std::vector<uint32_t> indices;
    indices.reserve(m_indexedQuads * 6);
    // Two triangles per quad share the diagonal from its first to its third corner: 0, 1, 2 and 0,
    // 2, 3 for the first quad. This is why the corners have to be listed around the quad.
    for (uint32_t corner = 0; corner < m_indexedQuads * 4; corner += 4)
        indices.insert(indices.end(), {corner, corner + 1, corner + 2, corner, corner + 2, corner + 3});
    // A larger buffer keeps its name, so the vertex arrays that already refer to it see the new
    // indices.
    if (!m_indices) m_indices = makeBuffer();
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_indices.name());
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(uint32_t)), indices.data(),
                 GL_STATIC_DRAW);
}

void QuadRenderer::upload(QuadBatch& batch) {
    // The layout is also empty after a context loss. The vertices are then sent again even if the
    // batch has not changed.
    const bool isNew = !batch.m_layout;
    if (isNew) {
        GLuint layout = 0;
        glGenVertexArrays(1, &layout);
        batch.m_layout = {layout, [](uint32_t name) { glDeleteVertexArrays(1, &name); }};
        batch.m_buffer = makeBuffer();
    }
    // Has to come before any index buffer is bound, because that binding is stored in the current
    // vertex array and would otherwise alter another batch's.
    glBindVertexArray(batch.m_layout.name());
    if (!isNew && !batch.m_isChanged) return;

    provideIndices(batch.quadCount());
    // provideIndices() may return without binding anything, but a new vertex array still needs the
    // index buffer.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_indices.name());
    glBindBuffer(GL_ARRAY_BUFFER, batch.m_buffer.name());
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(batch.m_vertices.size() * sizeof(QuadVertex)),
                 batch.m_vertices.data(), GL_DYNAMIC_DRAW);
    if (isNew) describeVertices();
    batch.m_isChanged = false;
}

void QuadRenderer::setClip(const ClipArea& clip) {
    const Vec2 corner(m_screen.x, m_screen.y), size(m_screen.width, m_screen.height);
    // Clamping comes before the conversion to int, so the default area of a million pixels each
    // way shrinks to the screen.
    const glm::ivec2 min(corner + glm::clamp(glm::round(clip.min), Vec2(0), size));
    const glm::ivec2 max(corner + glm::clamp(glm::round(clip.max), Vec2(0), size));
    glScissor(min.x, min.y, std::max(max.x - min.x, 0), std::max(max.y - min.y, 0));
    // The scissor cuts everything off; the shader only adds the fading at soft edges.
    const Vec2 centre = corner + (clip.min + clip.max) * 0.5f;
    const Vec2 half = (clip.max - clip.min) * 0.5f;
    const glm::bvec2 isSoft = glm::greaterThan(clip.fade, Vec2(0));
    glUniform2f(m_clipCentre, centre.x, centre.y);
    // At a soft edge the factor grows with the distance from it: with a fade of 8, a point 2
    // pixels inside gets 2 * 1/8 = 0.25. At a hard edge the half size is one pixel larger and the
    // slope steep, so every pixel that the scissor lets through, even after rounding, gets the
    // full factor of 1.
    glUniform2f(m_clipHalf, isSoft.x ? half.x : half.x + 1, isSoft.y ? half.y : half.y + 1);
    glUniform2f(m_clipSlope, isSoft.x ? 1 / clip.fade.x : 1e4f, isSoft.y ? 1 / clip.fade.y : 1e4f);
}

}  // namespace engine
