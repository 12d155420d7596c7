#pragma once

// Small things without a model that lie in the scene: particles, trails, splashes. Each picture collects the
// faces of all of them and draws them at once, over what is solid.

#include <vector>

#include "engine/scene/SceneRenderer.h"

namespace engine {

class SpriteFaces {
public:
    void triangle(Vec3 a, Vec3 b, Vec3 c, Color color);
    // With colours of their own along an edge: a and b, then c and d, which lies beside a.
    void band(Vec3 a, Vec3 b, Color ab, Vec3 c, Vec3 d, Color cd);
    // A soft round spot; the arms reach from its middle to its edges.
    void spot(Vec3 center, Vec3 arm, Vec3 otherArm, Color color);

    struct Corner {
        Vec3 position;
        Vec2 inSpot;  // 1 from the middle at a spot's edge; 0 all over other faces
        uint8_t color[4];
    };
    std::vector<Corner> corners;

private:
    void add(Vec3 position, Vec2 inSpot, Color color);
};

// What a component is beside being one; it says when it can be seen.
class SceneSprite {
public:
    virtual ~SceneSprite() { setShown(false, 0); }
    virtual void addFaces(SpriteFaces& faces, const SceneView& view) const = 0;

protected:
    void setShown(bool isShown, int layer);
};

}  // namespace engine
