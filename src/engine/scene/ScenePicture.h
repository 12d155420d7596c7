#pragma once

// A frame buffer into which the scene is drawn, and which is then shown with smooth edges.

#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/render/Shader.h"

namespace engine {

// Samples (several for each pixel) costs little on a graphics card. Afterwards softens the finished picture, which
// costs less where the CPU draws.
ENUM(EdgeSmoothing, uint8_t, None, Afterwards, Samples)

class ScenePicture {
public:
    // Clears the picture and draws into it from now on.
    void begin(glm::ivec2 size, EdgeSmoothing smoothing, const Vec4& background);
    // Copies the picture to a part of the given frame buffer, which stays bound.
    void show(uint32_t frame, const Rect& area);

private:
    void make();

    glm::ivec2 m_size{0};
    EdgeSmoothing m_smoothing = EdgeSmoothing::None;
    GpuObject m_frame, m_depth, m_color;         // what is drawn into
    GpuObject m_finishedFrame, m_finishedColor;  // the finished picture; only used for Samples
    GpuObject m_layout;
    Shader m_smooth;
    int m_pixel = 0;
};

}  // namespace engine
