#pragma once

// Draws quad batches into the current frame. One is enough for a window; it needs a context while
// it draws and sets every state that it depends on in begin().

#include "engine/render/QuadBatch.h"
#include "engine/render/Shader.h"

namespace engine {

// The part of the screen that may be drawn to, in pixels from its bottom left corner. Towards its
// edges everything fades over `fade` pixels.
struct ClipArea {
    Vec2 min{-1e6f};
    Vec2 max{1e6f};
    Vec2 fade{0};

    bool isEmpty() const { return min.x >= max.x || min.y >= max.y; }
    bool operator==(const ClipArea&) const = default;
};

class QuadRenderer {
public:
    void begin(const Rect& screen);  // the part of the frame to draw to, in pixels
    // `toFrame` leads from the batch's own space to clip space (-1..1).
    void draw(QuadBatch& batch, const Mat4& toFrame, const ClipArea& clip = {}, const Color& tint = {});
    void end();

    int drawCalls() const { return m_drawCalls; }  // since begin()

private:
    void makeProgram();
    void provideIndices(size_t quads);
    void upload(QuadBatch& batch);
    void setClip(const ClipArea& clip);

    Rect m_screen;
    int m_drawCalls = 0;
    size_t m_indexedQuads = 0;
    Shader m_program;
    GpuObject m_indices;
    int m_toFrame = 0, m_clipCentre = 0, m_clipHalf = 0, m_clipSlope = 0, m_tint = 0, m_hasMask = 0;
};

}  // namespace engine
