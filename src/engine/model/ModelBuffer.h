#pragma once

// The corners of a model on the graphics card: there from the first drawing on, gone with the model.

#include <cstddef>
#include <vector>

#include "engine/render/Graphics.h"

namespace engine {

class Model;

class ModelBuffer {
public:
    static constexpr unsigned FirstRow = 3;  // the attributes that hold an instance's place, row by row

    void bind(const Model& model);                                       // needs a context
    int firstCorner(size_t mesh) const { return m_firstCorners[mesh]; }  // once bound

private:
    GpuObject m_corners, m_layout;
    std::vector<int> m_firstCorners;
};

}  // namespace engine
