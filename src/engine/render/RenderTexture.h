#pragma once

// A texture that is drawn into: a portrait of a model for the interface, or a map seen from above. Once
// drawn, it is shown like any other.

#include <functional>

#include "engine/render/Texture.h"

namespace engine {

class RenderTexture : public Texture {
public:
    RenderTexture(int width, int height);

    // Clears the texture, then calls `content`, which draws into the texture instead of onto the screen. A depth buffer
    // is attached. Needs an OpenGL context.
    void draw(const std::function<void()>& content);

private:
    void makeFrame();

    GpuObject m_frame;
    GpuObject m_depth;
};

}  // namespace engine
