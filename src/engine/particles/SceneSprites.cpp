/*
 * Draws the triangles of all visible sprites in one blended call per view. setShown() keeps the
 * list of sprites, and drawSprites(), registered as a pass of the scene renderer, asks those on
 * the camera's layers for their faces through addFaces(). SpriteFaces splits bands and spots into
 * triangles whose corners go to the graphics card unchanged, so Corner's layout and the vertex
 * attributes in prepare() must match.
 */
#include "engine/particles/SceneSprites.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cstddef>
#include <glm/gtc/type_ptr.hpp>

#include "engine/render/Shader.h"

namespace engine {

namespace {

struct Shown {
    const SceneSprite* sprite;
    uint32_t layer;
};
// Holds plain pointers without owning them. The destructor of SceneSprite takes its entry out, so
// none outlives its sprite.
std::vector<Shown> s_shown;

constexpr const char* VertexShader = R"(#version 300 es
precision highp float;
layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec2 aInSpot;
layout(location = 2) in vec4 aColor;
uniform mat4 uToScreen;
out vec2 vInSpot;
out vec4 vColor;
void main() {
    gl_Position = uToScreen * vec4(aPosition, 1.0);
    vInSpot = aInSpot;
    vColor = aColor;
}
)";
// Alpha is full up to 0.35 of a spot's radius and falls to 0 at its edge, which hides the corners
// of the quad at 1.41. Other faces pass 0 everywhere and so stay evenly opaque.
constexpr const char* FragmentShader = R"(#version 300 es
precision mediump float;
in vec2 vInSpot;
in vec4 vColor;
out vec4 color;
void main() {
    color = vec4(vColor.rgb, vColor.a * (1.0 - smoothstep(0.35, 1.0, length(vInSpot))));
}
)";

void freeBuffer(uint32_t name) {
    glDeleteBuffers(1, &name);
}
void freeArray(uint32_t name) {
    glDeleteVertexArrays(1, &name);
}

// OpenGL objects and memory that are reused in every picture.
struct SpriteBatch {
    Shader shader;
    GpuObject array, buffer;
    SpriteFaces faces;

    void prepare() {
        // Runs at the first drawing with any faces, when an OpenGL context is sure to be current,
        // and does nothing afterwards.
        if (shader) return;
        shader = Shader(VertexShader, FragmentShader);
        uint32_t name = 0;
        glGenVertexArrays(1, &name);
        array = GpuObject(name, freeArray);
        glGenBuffers(1, &name);
        buffer = GpuObject(name, freeBuffer);
        glBindVertexArray(array.name());
        // The buffer must be bound before the attributes are set, because the vertex array
        // remembers the buffer bound at that moment. Later uploads keep the same buffer name, so
        // this setup stays valid.
        glBindBuffer(GL_ARRAY_BUFFER, buffer.name());
        using Corner = SpriteFaces::Corner;
        const auto attribute = [](uint32_t place, int parts, uint32_t type, bool isShare, size_t offset) {
            glVertexAttribPointer(place, parts, type, isShare, sizeof(Corner), reinterpret_cast<void*>(offset));
            glEnableVertexAttribArray(place);
        };
        attribute(0, 3, GL_FLOAT, false, offsetof(Corner, position));
        attribute(1, 2, GL_FLOAT, false, offsetof(Corner, inSpot));
        // `true` maps the bytes 0 to 255 to 0 to 1 in the shader.
        attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(Corner, color));
    }
};

void drawSprites(const SceneView& view) {
    static SpriteBatch batch;
    // clear() keeps the memory, so later pictures seldom need to allocate.
    batch.faces.corners.clear();
    for (const Shown& shown : s_shown)
        if (view.camera.cullingMask & shown.layer) shown.sprite->addFaces(batch.faces, view);
    const auto& corners = batch.faces.corners;
    if (corners.empty()) return;

    batch.prepare();
    batch.shader.use();
    glUniformMatrix4fv(batch.shader.uniform("uToScreen"), 1, false, glm::value_ptr(view.toScreen));
    glBindVertexArray(batch.array.name());
    glBindBuffer(GL_ARRAY_BUFFER, batch.buffer.name());
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners.size() * sizeof(corners[0])), corners.data(),
                 GL_STREAM_DRAW);
    glEnable(GL_BLEND);
    // Faces are blended in the order in which they were collected; nothing sorts them by distance.
    glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    glDrawArrays(GL_TRIANGLES, 0, static_cast<GLsizei>(corners.size()));
    glDisable(GL_BLEND);
}

// Exists only for its initialisation, which registers the pass; its value is never read.
[[maybe_unused]] const bool s_isRegistered = SceneRenderer::addPass(drawSprites);

}  // namespace

void SceneSprite::setShown(bool isShown, int layer) {
    // Removing the old entry first means that repeated calls never list a sprite twice and that a
    // new layer replaces the old one. Hiding a sprite that isn't listed does nothing.
    std::erase_if(s_shown, [this](const Shown& shown) { return shown.sprite == this; });
    if (isShown) s_shown.push_back({this, 1u << layer});
}

void SpriteFaces::add(Vec3 position, Vec2 inSpot, Color color) {
    Corner corner{position, inSpot, {}};
    const float parts[] = {color.r, color.g, color.b, color.a};
    // Clamping comes before the conversion, as a value outside 0 to 255 would not fit a byte.
    // Adding 0.5 rounds: 0.5 becomes 128.
    for (int i = 0; i < 4; ++i) corner.color[i] = static_cast<uint8_t>(std::clamp(parts[i], 0.0f, 1.0f) * 255 + 0.5f);
    corners.push_back(corner);
}

void SpriteFaces::triangle(Vec3 a, Vec3 b, Vec3 c, Color color) {
    for (const Vec3 corner : {a, b, c}) add(corner, Vec2(0), color);
}

void SpriteFaces::band(Vec3 a, Vec3 b, Color ab, Vec3 c, Vec3 d, Color cd) {
    // The two triangles share the diagonal from a to c. If c and d were swapped, the band would
    // cross itself.
    add(a, Vec2(0), ab), add(b, Vec2(0), ab), add(c, Vec2(0), cd);
    add(a, Vec2(0), ab), add(c, Vec2(0), cd), add(d, Vec2(0), cd);
}

void SpriteFaces::spot(Vec3 center, Vec3 arm, Vec3 otherArm, Color color) {
    const auto corner = [&](float x, float y) { add(center + arm * x + otherArm * y, {x, y}, color); };
    corner(-1, -1), corner(1, -1), corner(1, 1);
    corner(-1, -1), corner(1, 1), corner(-1, 1);
}

}  // namespace engine
