#pragma once

// A view of the scene: flat (orthographic) for the interface, with perspective for the hunting ground. It is plain
// geometry and needs no graphics context. Its aspect ratio is that of the screen.

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/base/Math.h"
#include "engine/object/Component.h"

namespace engine {

class RenderTexture;

class Camera : public Component {
public:
    bool orthographic = false;
    float fieldOfView = 60;  // vertical, in degrees
    float nearClip = 0.1f;
    float farClip = 1200;
    float orthographicSize = 5;  // half the height that it shows
    uint32_t cullingMask = ~0u;  // the layers that it sees
    int depth = 0;               // cameras draw in this order, each over the ones before
    // If set, the camera draws into this texture, on a transparent background, and not onto the screen.
    std::shared_ptr<RenderTexture> target;

    // The enabled perspective camera of the lowest depth that draws to the screen, or null.
    static Camera* main();
    // All enabled perspective cameras by depth, also those with a target.
    static const std::vector<Camera*>& allByDepth();

    Mat4 view() const;  // from the world to the camera's space: x right, y up, z ahead
    // From the camera's space to the screen: x, y and depth from -1 to 1.
    Mat4 projection(float aspect = s_screenAspect) const;
    static inline float s_screenAspect = 9.0f / 16;  // width by height, kept up to date by the main loop

    // In viewport points, (0, 0) is the lower left corner of the screen, (1, 1) the upper right one and z the distance
    // ahead of the camera. Points behind the camera are mirrored and have a z below 0.
    Vec3 worldToViewportPoint(Vec3 world) const;
    Vec3 viewportToWorldPoint(Vec3 viewport) const;

    // Normals point inwards: a point is inside when dot(plane, (point, 1)) >= 0 for all.
    using Planes = std::array<Vec4, 6>;
    Planes frustumPlanes() const;
    static Planes planesOf(const Mat4& toScreen);
    static bool isInside(const Planes& planes, Vec3 center, float radius);

    void onEnable() override;
    void onDisable() override;
    FIELDS(Camera, orthographic, fieldOfView, nearClip, farClip, orthographicSize, cullingMask, depth)
};

}  // namespace engine
