#pragma once

// The vertex buffer of a model on the graphics card: created when the model is first drawn, freed together with it.

#include <cstddef>
#include <vector>

#include "engine/render/Graphics.h"

namespace engine {

class Model;

class ModelBuffer {
public:
    static constexpr unsigned FirstRow = 3;  // first of three vertex attributes: the rows of an instance's matrix

    void bind(const Model& model);                                        // needs an OpenGL context
    int firstVertex(size_t mesh) const { return m_firstVertices[mesh]; }  // index in the buffer; valid after bind()

private:
    GpuObject m_corners, m_layout;
    std::vector<int> m_firstVertices;
};

}  // namespace engine
