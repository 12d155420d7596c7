#pragma once

// Adapts a fixed camera to the screen's shape. Its view was made for a 2:3 screen. On a taller, narrower one it shows
// more above and below, so that nothing is lost at the sides, and can move so that one edge of the picture stays in
// place.

#include "core/MonoBehaviourObject.h"
#include "engine/base/Enum.h"
#include "engine/render/Camera.h"

namespace archery {

class CameraResolution : public MonoBehaviourObject {
public:
    // The edge of the picture that stays in place. The WIDTH_BASE options also adapt to wider screens.
    NESTED_ENUM(CameraOption, int32_t, UP = 0, DOWN, LEFT, RIGHT, CENTER, WIDTH_BASE_CENTER, WIDTH_BASE_UP)

    CameraOption cameraOption = CameraOption::CENTER;
    FIELDS(CameraResolution, cameraOption)

    void awake() override;
    void cameraUpdate() override;  // adapts when the screen's shape has changed
    void UpdateCamera();
    static void UpdateAllCamera();

private:
    Vec3 positionOffset(float tallness, float down) const;

    Ref<Camera> m_Camera;
    float m_screenAspect = 0;  // for which the camera is set up
    float m_defaultFov = 0, m_defaultOrthographicSize = 0;
    Vec3 m_defaultPosition{0};
};

}  // namespace archery
