#pragma once

// Draws the 3D scene through one camera after the other: the models of all ModelViews, particles, trails and decals.
// Light, haze and sky come from the current SceneAir.
//
// Light is computed at the corners of faces, once for shade and once for sun. The fragment shader only mixes the two,
// using two shadow maps: one of everything that stands still, drawn once, and a small one of what moves.

#include <memory>
#include <optional>

#include "engine/render/Camera.h"
#include "engine/scene/ScenePicture.h"

namespace engine {

// The view that is being drawn, for a Pass.
struct SceneView {
    const Camera& camera;
    Mat4 toScreen;  // from the world
    Vec3 eye;
};

class SceneRenderer {
public:
    SceneRenderer();
    ~SceneRenderer();

    // Draws what all perspective cameras see, each into its target or onto `screen`, a part of the frame. Returns false
    // if no camera draws to the screen, which then stays unchanged. When a new land (SceneAir) appears, the former
    // picture stays until the new one is ready.
    bool draw(const Rect& screen);

    // A pass draws particles, trails and the like after all solid things. It is tested against their depth, but must
    // neither write nor clear the depth buffer. Each pass is added in the source file that draws it.
    using Pass = void (*)(const SceneView& view);
    static bool addPass(Pass pass);

    // Empty: what suits the graphics card.
    std::optional<EdgeSmoothing> smoothing;

    // For small machines: shadows with softer edges, in a quarter of the memory. To be set before the first picture.
    static inline bool s_useSmallShadowMap = false;

    struct Counts {
        int triangles = 0, draws = 0, shadowTriangles = 0;
    };
    const Counts& counts() const;  // of the last picture

private:
    struct Impl;
    std::unique_ptr<Impl> m_impl;
};

}  // namespace engine
