#pragma once

// A program of the graphics card: a vertex and a fragment shader. Making one needs a context and raises
// std::runtime_error with the driver's words when a shader does not compile.

#include "engine/render/Graphics.h"

namespace engine {

class Shader {
public:
    Shader() = default;
    Shader(const char* vertex, const char* fragment);

    explicit operator bool() const { return static_cast<bool>(m_program); }  // false when its context has gone
    void use() const;
    int uniform(const char* name) const;  // its place; -1, which is ignored, when the shaders do not use it
    void bindBlock(const char* name, unsigned point) const;  // ignored as well

private:
    GpuObject m_program;
};

}  // namespace engine
