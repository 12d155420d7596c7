#pragma once

// A picture in the making: the scene is drawn into it and then shown with smooth edges.

#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/render/Shader.h"

namespace engine {

// Samples costs little on a graphics chip; Afterwards, which softens the finished picture, costs less where
// the processor draws.
ENUM(EdgeSmoothing, uint8_t, None, Afterwards, Samples)

class ScenePicture {
public:
    // Clears the picture and draws into it from now on.
    void begin(glm::ivec2 size, EdgeSmoothing smoothing, const Vec4& background);
    // Brings it to a part of the given frame buffer, which is drawn into from now on.
    void show(uint32_t frame, const Rect& area);

private:
    void make();

    glm::ivec2 m_size{0};
    EdgeSmoothing m_smoothing = EdgeSmoothing::None;
    GpuObject m_frame, m_depth, m_color;         // what is drawn into
    GpuObject m_finishedFrame, m_finishedColor;  // the same without samples; others need none
    GpuObject m_layout;
    Shader m_smooth;
    int m_pixel = 0;
};

}  // namespace engine
