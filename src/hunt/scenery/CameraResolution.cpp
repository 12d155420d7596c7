/*
 * Scales the camera's view by the ratio of the screen's height to its width, compared with 3:2,
 * and then shifts the camera according to cameraOption. awake() stores the original values that
 * UpdateCamera() starts from, and cameraUpdate() repeats the work only when the aspect differs
 * from the one last used.
 */
#include "hunt/scenery/CameraResolution.h"

#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"

namespace archery {

REGISTER_COMPONENT(CameraResolution);

static constexpr float DEFAULT_SCREEN_WIDTH = 640, DEFAULT_SCREEN_HEIGHT = 960;
static constexpr float DefaultTallness = DEFAULT_SCREEN_HEIGHT / DEFAULT_SCREEN_WIDTH;

void CameraResolution::awake() {
    m_Camera = object().getComponent<Camera>();
    if (!m_Camera) return;
    m_defaultFov = m_Camera->fieldOfView;
    m_defaultOrthographicSize = m_Camera->orthographicSize;
    m_defaultPosition = object().localPosition();
    UpdateCamera();
}

void CameraResolution::cameraUpdate() {
    if (m_screenAspect != Camera::s_screenAspect) UpdateCamera();
}

// Always starts from the camera's original values, so that repeated changes do not add up.
void CameraResolution::UpdateCamera() {
    // Without a positive aspect the division below would fail. m_screenAspect is not changed then,
    // so a later frame tries again.
    if (!m_Camera || !(Camera::s_screenAspect > 0)) return;
    m_screenAspect = Camera::s_screenAspect;
    const float tallness = 1 / m_screenAspect;
    const bool isScaled = cameraOption == CameraOption::WIDTH_BASE_UP ||
                          cameraOption == CameraOption::WIDTH_BASE_CENTER || tallness > DefaultTallness;
    // An aspect of 0.5 gives a tallness of 2 and a scale of 2 / 1.5 = 1.33, so a field of view of
    // 60 becomes 80.
    const float scale = isScaled ? tallness / DefaultTallness : 1;
    m_Camera->fieldOfView = m_defaultFov * scale;
    m_Camera->orthographicSize = m_defaultOrthographicSize * scale;
    // The perspective case divides by the field of view just scaled: 960 * (2 - 1.5) / 80 = 6.
    const float down = m_Camera->orthographic
                           ? m_Camera->orthographicSize - m_defaultOrthographicSize
                           : DEFAULT_SCREEN_HEIGHT * (tallness - DefaultTallness) / m_Camera->fieldOfView;
    object().setLocalPosition(m_defaultPosition + positionOffset(tallness, down));
}

void CameraResolution::UpdateAllCamera() {
    for (CameraResolution* camera : world().findComponents<CameraResolution>()) camera->UpdateCamera();
}

Vec3 CameraResolution::positionOffset(float tallness, float down) const {
    // Zero on a 2:3 screen; at tallness 2 and a field of view of 80 it is (1280 - 960) / 80 = 4.
    const float aside = (DEFAULT_SCREEN_WIDTH * tallness - DEFAULT_SCREEN_HEIGHT) /
                        (m_Camera->orthographic ? 1 : m_Camera->fieldOfView);
    switch (cameraOption) {
        case CameraOption::UP:
        case CameraOption::WIDTH_BASE_UP:
            return {0, -down, 0};
        case CameraOption::DOWN:
            return {0, down, 0};
        case CameraOption::LEFT:
            return {-aside, 0, 0};
        case CameraOption::RIGHT:
            return {aside, 0, 0};
        case CameraOption::CENTER:
        case CameraOption::WIDTH_BASE_CENTER:
            return Vec3(0);
    }
    return Vec3(0);
}

}  // namespace archery
