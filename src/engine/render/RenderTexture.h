#pragma once

// A texture that is drawn into: a portrait of a model for the interface, or a map seen from above. Once
// drawn, it is shown like any other.

#include <functional>

#include "engine/render/Texture.h"

namespace engine {

class RenderTexture : public Texture {
public:
    RenderTexture(int width, int height);

    // Clears the texture and calls `content`: what that draws lands in the texture instead of on the screen. There is a
    // depth buffer. Needs a context.
    void draw(const std::function<void()>& content);

private:
    void makeFrame();

    GpuObject m_frame;
    GpuObject m_depth;
};

}  // namespace engine
