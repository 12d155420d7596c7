#pragma once

// Draws the hunting ground: everything that is shown by a ModelView, particles, trails and decals, through
// one camera after the other. Light, haze and the sky come from the SceneAir that is on.
//
// Light is computed at the corners, in shade and in sun; the fragment only mixes the two by the shadow maps:
// one of what stands still, drawn once, and a small one of what moves.

#include <memory>
#include <optional>

#include "engine/render/Camera.h"
#include "engine/scene/ScenePicture.h"

namespace engine {

// What a pass needs to know of the picture that is being drawn.
struct SceneView {
    const Camera& camera;
    Mat4 toScreen;  // from the world
    Vec3 eye;
};

class SceneRenderer {
public:
    SceneRenderer();
    ~SceneRenderer();

    // What all cameras with perspective see, each into its target or onto that part of the frame. False when
    // none shows the screen: it is as it was. Until a new land (SceneAir) is ready the former picture stays.
    bool draw(const Rect& screen);

    // Particles, trails and the like draw themselves, once all solid things are there: against their depth,
    // which the pass neither writes nor clears. Whoever draws so registers in its own source
    // file.
    using Pass = void (*)(const SceneView& view);
    static bool addPass(Pass pass);

    // As the graphics card likes it, if nobody chooses.
    std::optional<EdgeSmoothing> smoothing;

    // For small machines: shadows with softer edges, in a quarter of the memory. To be set before the first picture.
    static inline bool s_isSimple = false;

    struct Counts {
        int triangles = 0, draws = 0, shadowTriangles = 0;
    };
    const Counts& counts() const;  // of the last picture

private:
    struct Impl;
    std::unique_ptr<Impl> m_impl;
};

}  // namespace engine
