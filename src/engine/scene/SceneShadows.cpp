#include "engine/scene/SceneShadows.h"

#include <epoxy/gl.h>

#include <glm/gtc/matrix_transform.hpp>

namespace engine {

bool SceneShadows::setLight(Vec3 towardsSun) {
    const bool isGone = !m_still.texture;  // lost with its context
    if (towardsSun == m_sun && !isGone) return false;
    m_sun = towardsSun;
    constexpr float Far = 70;  // metres; farther shadows cannot be seen
    const Mat4 look = glm::lookAtLH(Vec3(0), -towardsSun, glm::normalize(Vec3(-0.02f, 0, 1)));
    // The maps cover what the player can see: up to 46 degrees to the left and right of straight ahead, from 4 m below
    // the archer's feet to 3 m above them.
    Vec3 low(1e9f), high(-1e9f);
    for (const float degrees : {-46.0f, -25.0f, 0.0f, 25.0f, 46.0f})
        for (const float away : {0.0f, Far})
            for (const float height : {-4.0f, 3.0f}) {
                const float angle = glm::radians(degrees);
                const Vec3 p(look * Vec4(away * std::sin(angle), height, away * std::cos(angle) - 1, 1));
                low = glm::min(low, p);
                high = glm::max(high, p);
            }
    // Trees and hills up to 60 m nearer to the sun also cast their shadows there.
    m_projection = glm::orthoLH_NO(low.x, high.x, low.y, high.y, low.z - 60, high.z + 20) * look;
    return true;
}

Mat4 SceneShadows::toMap() const {
    return glm::translate(Mat4(1), Vec3(0.5f)) * glm::scale(Mat4(1), Vec3(0.5f)) * m_projection;
}

// Size and place change in few steps, or the edges of shadows would crawl with every move.
void SceneShadows::setMovingPart(Vec2 low, Vec2 high) {
    constexpr float Largest = 16, Filled = 0.8f, Steps = 8;
    m_movingScale = 1;
    m_movingOffset = Vec2(0);
    if (low.x > high.x) return;
    const float reach = std::max(high.x - low.x, high.y - low.y);
    while (m_movingScale < Largest && reach * m_movingScale * 2 < Filled) m_movingScale *= 2;
    if (m_movingScale == 1) return;
    const float step = 1 / (m_movingScale * Steps);
    m_movingOffset = 0.5f - glm::round((low + high) * 0.5f / step) * step * m_movingScale;
}

Mat4 SceneShadows::movingProjection() const {
    const Vec2 move = m_movingOffset * 2.0f + m_movingScale - 1.0f;
    return glm::translate(Mat4(1), Vec3(move, 0)) * glm::scale(Mat4(1), Vec3(m_movingScale, m_movingScale, 1)) *
           m_projection;
}

void SceneShadows::make(Map& map, int size) {
    GLuint texture = 0, frame = 0;
    glActiveTexture(GL_TEXTURE0);
    glGenTextures(1, &texture);
    map.texture = {texture, [](uint32_t name) { glDeleteTextures(1, &name); }};
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT24, size, size);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glGenFramebuffers(1, &frame);
    map.frame = {frame, [](uint32_t name) { glDeleteFramebuffers(1, &name); }};
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, texture, 0);
    const GLenum none = GL_NONE;
    glDrawBuffers(1, &none);
    glReadBuffer(GL_NONE);
}

void SceneShadows::begin(bool ofStillThings) {
    Map& map = ofStillThings ? m_still : m_moving;
    const int side = ofStillThings ? size : size / 2;
    if (!map.texture) make(map, side);
    glBindFramebuffer(GL_FRAMEBUFFER, map.frame.name());
    glViewport(0, 0, side, side);
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_BLEND);
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
    glEnable(GL_SCISSOR_TEST);
    glScissor(1, 1, side - 2, side - 2);  // the rim stays lit, and with it everything outside the map
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(2, 4);
}

void SceneShadows::end() {
    glDisable(GL_POLYGON_OFFSET_FILL);
    glDisable(GL_SCISSOR_TEST);
}

void SceneShadows::bind() {
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, m_moving.texture.name());
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, m_still.texture.name());
}

}  // namespace engine
