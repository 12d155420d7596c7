#pragma once

// Lets a camera that stands still show as much on a long, narrow screen as on the 2:3 one that its view was
// made for: it sees more above and below, or moves so that one edge of the picture stays where it was.

#include "core/MonoBehaviourObject.h"
#include "engine/base/Enum.h"
#include "engine/render/Camera.h"

namespace archery {

class CameraResolution : public MonoBehaviourObject {
public:
    // The edge that stays. Those of WIDTH_BASE follow wider screens, too.
    NESTED_ENUM(CameraOption, int32_t, UP = 0, DOWN, LEFT, RIGHT, CENTER, WIDTH_BASE_CENTER, WIDTH_BASE_UP)

    CameraOption cameraOption = CameraOption::CENTER;
    FIELDS(CameraResolution, cameraOption)

    void awake() override;
    void cameraUpdate() override;  // when the screen has another shape
    void UpdateCamera();
    static void UpdateAllCamera();

private:
    Vec3 move(float tallness, float down) const;

    Ref<Camera> m_Camera;
    float m_screenAspect = 0;  // applied last
    float m_defaultFov = 0, m_defaultOrthographicSize = 0;
    Vec3 m_defaultPosition{0};
};

}  // namespace archery
