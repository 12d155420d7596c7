#pragma once

// Small things in the scene that have no model: particles, trails, splashes. For each picture, the triangles of all of
// them are collected and drawn together, after the solid objects.

#include <vector>

#include "engine/scene/SceneRenderer.h"

namespace engine {

class SpriteFaces {
public:
    void triangle(Vec3 a, Vec3 b, Vec3 c, Color color);
    // A quad with one colour at the edge from a to b and another one at the edge from c to d; d lies beside a.
    void band(Vec3 a, Vec3 b, Color ab, Vec3 c, Vec3 d, Color cd);
    // A soft round spot; the arms reach from its middle to its edges.
    void spot(Vec3 center, Vec3 arm, Vec3 otherArm, Color color);

    struct Corner {
        Vec3 position;
        Vec2 inSpot;  // position in a spot: 0 in the middle, length 1 at the edge; 0 for other faces
        uint8_t color[4];
    };
    std::vector<Corner> corners;

private:
    void add(Vec3 position, Vec2 inSpot, Color color);
};

// Second base class for components that draw such things. They call setShown() when they appear or disappear.
class SceneSprite {
public:
    virtual ~SceneSprite() { setShown(false, 0); }
    virtual void addFaces(SpriteFaces& faces, const SceneView& view) const = 0;

protected:
    void setShown(bool isShown, int layer);
};

}  // namespace engine
