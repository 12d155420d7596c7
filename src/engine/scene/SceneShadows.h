#pragma once

// The shadow maps for the ground in front of the archer: a large one of everything that stands still, drawn only when
// that changes, and a small one of what moves.

#include "engine/base/Math.h"
#include "engine/render/Graphics.h"

namespace engine {

class SceneShadows {
public:
    int size = 0;  // of the large map, in pixels; to be set before the first one is drawn

    // Fits the maps to everything that the player can see from the ground's middle. Returns true if they have changed.
    bool setLight(Vec3 towardsSun);
    const Mat4& projection() const { return m_projection; }  // from the world to -1..1, for drawing the maps
    Mat4 toMap() const;                                      // from the world to 0..1, for reading them

    // The small map only covers the part of the large one in which something moves, so that even thin legs cast
    // shadows.
    void setMovingPart(Vec2 low, Vec2 high);
    Mat4 movingProjection() const;
    Vec4 movingPart() const { return {m_movingScale, m_movingOffset, 0}; }  // scale, offset from large to small map

    void begin(bool ofStillThings);  // draws into the map from now on
    void end();
    void bind();  // still things to unit 0, moving ones to unit 1

private:
    struct Map {
        GpuObject texture, frame;
    };
    static void make(Map& map, int size);

    Vec3 m_sun{0};
    Mat4 m_projection{1};
    float m_movingScale = 1;
    Vec2 m_movingOffset{0};
    Map m_still, m_moving;
};

}  // namespace engine
