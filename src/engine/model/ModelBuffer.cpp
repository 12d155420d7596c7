/*
 * Puts all meshes of a model into one vertex buffer and describes its layout to OpenGL. The first
 * bind() creates a vertex array and a buffer, copies the vertices in mesh by mesh and notes where
 * each mesh starts. Later calls only bind the vertex array, so changes made to the meshes after
 * that do not reach the graphics card.
 */
#include "engine/model/ModelBuffer.h"

#include <epoxy/gl.h>

#include <cstddef>

#include "engine/model/Model.h"

namespace engine {

// The pointers refer to the buffer that is bound to GL_ARRAY_BUFFER during the call, so bind() has
// to bind it first. Attributes 3 to 5 advance once per instance and get no pointer here.
static void describeCorners() {
    const auto at = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
    constexpr GLsizei Stride = sizeof(ModelVertex);
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, Stride, at(offsetof(ModelVertex, position)));
    glVertexAttribPointer(1, 4, GL_BYTE, GL_TRUE, Stride, at(offsetof(ModelVertex, normal)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_SHORT, GL_TRUE, Stride, at(offsetof(ModelVertex, color)));
    glVertexAttribIPointer(6, 4, GL_UNSIGNED_BYTE, Stride, at(offsetof(ModelVertex, joints)));
    glVertexAttribPointer(7, 4, GL_UNSIGNED_BYTE, GL_TRUE, Stride, at(offsetof(ModelVertex, weights)));
    for (GLuint attribute = 0; attribute < 8; ++attribute) glEnableVertexAttribArray(attribute);
    for (GLuint row = 0; row < 3; ++row) glVertexAttribDivisor(ModelBuffer::FirstRow + row, 1);
}

void ModelBuffer::bind(const Model& model) {
    if (m_layout) {
        glBindVertexArray(m_layout.name());
        return;
    }
    GLuint layout = 0, corners = 0;
    glGenVertexArrays(1, &layout);
    m_layout = {layout, [](uint32_t name) { glDeleteVertexArrays(1, &name); }};
    glGenBuffers(1, &corners);
    m_corners = {corners, [](uint32_t name) { glDeleteBuffers(1, &name); }};
    glBindVertexArray(layout);
    glBindBuffer(GL_ARRAY_BUFFER, corners);

    size_t count = 0;
    m_firstVertices.clear();
    for (const ModelMesh& mesh : model.meshes) {
        // Meshes with 6, 9 and 3 vertices start at 0, 6 and 15.
        m_firstVertices.push_back(static_cast<int>(count));
        count += mesh.vertices.size();
    }
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(count * sizeof(ModelVertex)), nullptr, GL_STATIC_DRAW);
    for (size_t i = 0; i < model.meshes.size(); ++i) {
        const auto& all = model.meshes[i].vertices;
        glBufferSubData(GL_ARRAY_BUFFER, m_firstVertices[i] * GLintptr{sizeof(ModelVertex)},
                        static_cast<GLsizeiptr>(all.size() * sizeof(ModelVertex)), all.data());
    }
    describeCorners();
}

}  // namespace engine
