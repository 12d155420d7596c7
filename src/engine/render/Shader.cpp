/*
 * Compiles and links a vertex and a fragment shader, and gives access to the program's uniforms
 * and blocks. The constructor either yields a linked program or throws std::runtime_error with the
 * driver's message, so it needs a current context.
 */
#include "engine/render/Shader.h"

#include <epoxy/gl.h>

#include <stdexcept>
#include <string>

namespace engine {

static void attach(GLuint program, GLenum kind, const char* source) {
    const GLuint shader = glCreateShader(kind);
    glAttachShader(program, shader);
    glDeleteShader(shader);  // OpenGL keeps it as long as the program
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    GLint isCompiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isCompiled);
    if (isCompiled) return;
    char reason[1024] = "";
    glGetShaderInfoLog(shader, sizeof(reason), nullptr, reason);
    throw std::runtime_error(std::string("shader: ") + reason);
}

Shader::Shader(const char* vertex, const char* fragment)
    : m_program(glCreateProgram(), [](uint32_t name) { glDeleteProgram(name); }) {
    // m_program already owns the program here. If a step below throws, the member is destroyed and
    // the program deleted together with the attached shaders.
    const GLuint program = m_program.name();
    attach(program, GL_VERTEX_SHADER, vertex);
    attach(program, GL_FRAGMENT_SHADER, fragment);
    glLinkProgram(program);
    GLint isLinked = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &isLinked);
    if (isLinked) return;
    char reason[1024] = "";
    glGetProgramInfoLog(program, sizeof(reason), nullptr, reason);
    throw std::runtime_error(std::string("shaders cannot be linked: ") + reason);
}

void Shader::use() const {
    glUseProgram(m_program.name());
}

int Shader::uniform(const char* name) const {
    // The result is -1 for a name that the linked program does not use; OpenGL ignores values set
    // at that location.
    return glGetUniformLocation(m_program.name(), name);
}

void Shader::bindBlock(const char* name, unsigned point) const {
    const GLuint block = glGetUniformBlockIndex(m_program.name(), name);
    // A program without this block is left alone, so the same blocks can be bound for shaders that
    // use only some of them.
    if (block != GL_INVALID_INDEX) glUniformBlockBinding(m_program.name(), block, point);
}

}  // namespace engine
