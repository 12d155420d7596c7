#pragma once

// The sun's shadows on the ground before the archer: a large map of what stands still, drawn when that
// changes, and a small one of what moves.

#include "engine/base/Math.h"
#include "engine/render/Graphics.h"

namespace engine {

class SceneShadows {
public:
    int size = 0;  // of the large map; to be set before the first one is drawn

    // Around everything that the player can look at from the ground's middle. True when it has changed.
    bool setLight(Vec3 towardsSun);
    const Mat4& box() const { return m_box; }  // to -1..1, for drawing the maps
    Mat4 toMap() const;                        // to 0..1, for reading them

    // The map of what moves shows only the part of the other where something does, so that legs cast shadows too.
    void setMovingPart(Vec2 low, Vec2 high);
    Mat4 movingBox() const;
    Vec4 movingPart() const { return {m_movingScale, m_movingOffset, 0}; }  // from one map's place to the other's

    void begin(bool ofStillThings);  // draws into the map from now on
    void end();
    void bind();  // still things to unit 0, moving ones to unit 1

private:
    struct Map {
        GpuObject texture, frame;
    };
    static void make(Map& map, int size);

    Vec3 m_sun{0};
    Mat4 m_box{1};
    float m_movingScale = 1;
    Vec2 m_movingOffset{0};
    Map m_still, m_moving;
};

}  // namespace engine
