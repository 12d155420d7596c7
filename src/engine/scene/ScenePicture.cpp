/*
 * Keeps an off-screen framebuffer and brings what was drawn into it to a target, smoothed in the
 * chosen way. begin() must come before show(): it lets make() rebuild the buffers when size or
 * smoothing has changed, then binds and clears them, and the size and smoothing it stores decide
 * what show() does. Without smoothing the picture is copied directly, with Samples it is first
 * merged into a second framebuffer, and with Afterwards a shader reads it as a texture.
 */
#include "engine/scene/ScenePicture.h"

#include <epoxy/gl.h>

#include <stdexcept>
#include <string>

#include "engine/scene/SceneShaders.h"

namespace engine {

static constexpr int Samples = 4;

// Leaves the new framebuffer bound, because attachBuffer() and attachTexture() attach to whichever
// one is bound.
static GpuObject makeFrame() {
    GLuint name = 0;
    glGenFramebuffers(1, &name);
    glBindFramebuffer(GL_FRAMEBUFFER, name);
    return {name, [](uint32_t frame) { glDeleteFramebuffers(1, &frame); }};
}

// Creates a buffer and attaches it to the bound frame buffer.
static GpuObject attachBuffer(GLenum place, GLenum format, glm::ivec2 size, int samples) {
    GLuint name = 0;
    glGenRenderbuffers(1, &name);
    glBindRenderbuffer(GL_RENDERBUFFER, name);
    // A count of 0 gives ordinary storage, so the same call serves the modes without
    // multisampling.
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, size.x, size.y);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, name);
    return {name, [](uint32_t buffer) { glDeleteRenderbuffers(1, &buffer); }};
}

static GpuObject attachTexture(glm::ivec2 size) {
    GLuint name = 0;
    glGenTextures(1, &name);
    glBindTexture(GL_TEXTURE_2D, name);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, size.x, size.y);
    // SmoothFragment reads between pixel centres and relies on linear filtering; clamping keeps
    // its reads at the border from wrapping to the opposite side.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, name, 0);
    return {name, [](uint32_t texture) { glDeleteTextures(1, &texture); }};
}

void ScenePicture::make() {
    const bool hasSamples = m_smoothing == EdgeSmoothing::Samples;
    glActiveTexture(GL_TEXTURE0);
    m_finishedFrame = {};
    m_finishedColor = {};
    if (hasSamples) {
        m_finishedFrame = makeFrame();
        m_finishedColor = attachTexture(m_size);
    }
    // Made after the finished frame, so that this one is bound while its colour and depth are
    // attached and checked.
    m_frame = makeFrame();
    m_color = hasSamples ? attachBuffer(GL_COLOR_ATTACHMENT0, GL_RGBA8, m_size, Samples) : attachTexture(m_size);
    // Colour and depth need the same number of samples, or the framebuffer is incomplete.
    m_depth = attachBuffer(GL_DEPTH_STENCIL_ATTACHMENT, GL_DEPTH24_STENCIL8, m_size, hasSamples ? Samples : 0);
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        throw std::runtime_error("the graphics card cannot create the scene's framebuffer");
    // The program and the vertex array do not depend on the size, so they are made once and
    // outlive later rebuilds.
    if (m_smoothing != EdgeSmoothing::Afterwards || m_smooth) return;

    const std::string start = "#version 300 es\nprecision highp float;\n";
    m_smooth = Shader((start + SceneShaders::PictureVertex).c_str(), (start + SceneShaders::SmoothFragment).c_str());
    m_pixel = m_smooth.uniform("uPixel");
    GLuint layout = 0;
    glGenVertexArrays(1, &layout);
    m_layout = {layout, [](uint32_t name) { glDeleteVertexArrays(1, &name); }};
}

void ScenePicture::begin(glm::ivec2 size, EdgeSmoothing smoothing, const Vec4& background) {
    if (!m_frame || size != m_size || smoothing != m_smoothing) {
        m_size = size;
        m_smoothing = smoothing;
        make();
    }
    glBindFramebuffer(GL_FRAMEBUFFER, m_frame.name());
    glViewport(0, 0, size.x, size.y);
    // glClear obeys the scissor rectangle and the depth mask, so a leftover of either could keep
    // parts of the former picture.
    glDisable(GL_SCISSOR_TEST);
    glDepthMask(GL_TRUE);
    glClearColor(background.r, background.g, background.b, background.a);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

void ScenePicture::show(uint32_t frame, const Rect& area) {
    const glm::ivec2 low(area.x, area.y), high = low + glm::ivec2(area.width, area.height);
    if (m_smoothing == EdgeSmoothing::Afterwards) {
        glBindFramebuffer(GL_FRAMEBUFFER, frame);
        glViewport(low.x, low.y, high.x - low.x, high.y - low.y);
        glDisable(GL_DEPTH_TEST);
        glDisable(GL_BLEND);
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(GL_TEXTURE_2D, m_color.name());
        m_smooth.use();
        glUniform2f(m_pixel, 1 / static_cast<float>(m_size.x), 1 / static_cast<float>(m_size.y));
        glBindVertexArray(m_layout.name());
        glDrawArrays(GL_TRIANGLES, 0, 3);
        return;
    }
    glBindFramebuffer(GL_READ_FRAMEBUFFER, m_frame.name());
    if (m_smoothing == EdgeSmoothing::Samples) {
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, m_finishedFrame.name());
        // OpenGL ES merges samples only between equal rectangles, so this copy stays in place and
        // the next one moves the result to its area.
        glBlitFramebuffer(0, 0, m_size.x, m_size.y, 0, 0, m_size.x, m_size.y, GL_COLOR_BUFFER_BIT, GL_NEAREST);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, m_finishedFrame.name());
    }
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frame);
    glBlitFramebuffer(0, 0, m_size.x, m_size.y, low.x, low.y, high.x, high.y, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
}

}  // namespace engine
