#pragma once

// A vertex and a fragment shader, linked to a program. The constructor needs a context; it throws std::runtime_error
// with the driver's message if a shader does not compile.

#include "engine/render/Graphics.h"

namespace engine {

class Shader {
public:
    Shader() = default;
    Shader(const char* vertex, const char* fragment);

    explicit operator bool() const { return static_cast<bool>(m_program); }  // false when its context is lost
    void use() const;
    int uniform(const char* name) const;                     // its location; -1 if unused: setting that has no effect
    void bindBlock(const char* name, unsigned point) const;  // no effect if the block is unused

private:
    GpuObject m_program;
};

}  // namespace engine
