/*
 * Draws into a texture through a frame buffer with its own depth buffer. The constructor needs no
 * context; draw() makes the frame on its first call and again after a context loss, when m_frame
 * counts as empty.
 */
#include "engine/render/RenderTexture.h"

#include <epoxy/gl.h>

namespace engine {

// Sets only the size, since the constructor with a width and height would also allocate pixels.
static Image withoutPixels(int width, int height) {
    Image image;
    image.width = width;
    image.height = height;
    return image;
}

RenderTexture::RenderTexture(int width, int height)
    : Texture(withoutPixels(width, height), TextureWrap::Clamp, Use::Target) {}

void RenderTexture::makeFrame() {
    GLuint frame = 0, depth = 0;
    glGenFramebuffers(1, &frame);
    m_frame = {frame, [](uint32_t name) { glDeleteFramebuffers(1, &name); }};
    glGenRenderbuffers(1, &depth);
    m_depth = {depth, [](uint32_t name) { glDeleteRenderbuffers(1, &name); }};
    glBindRenderbuffer(GL_RENDERBUFFER, depth);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, width(), height());
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, glName(), 0);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth);
}

void RenderTexture::draw(const std::function<void()>& content) {
    // Restores the former frame buffer, also when `content` throws.
    struct FormerFrame {
        GLint name = 0;
        // Asking for the current binding lets calls nest: an inner draw() returns to the outer
        // texture. The viewport is not restored, so whoever draws next sets it, as
        // QuadRenderer::begin() does.
        FormerFrame() { glGetIntegerv(GL_FRAMEBUFFER_BINDING, &name); }
        ~FormerFrame() { glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(name)); }
    } former;
    if (m_frame)
        glBindFramebuffer(GL_FRAMEBUFFER, m_frame.name());
    else
        makeFrame();
    glViewport(0, 0, width(), height());
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    content();
}

}  // namespace engine
