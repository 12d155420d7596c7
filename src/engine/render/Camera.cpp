/*
 * Keeps the list of enabled cameras and does the geometry between world, camera and screen. main
 * and allByDepth pick from the list at each call. view and projection are likewise computed anew
 * from the object's place and the fields, and the point conversions and frustum planes derive from
 * them.
 */
#include "engine/render/Camera.h"

#include <algorithm>
#include <glm/gtc/matrix_access.hpp>
#include <glm/gtc/matrix_transform.hpp>
#include <vector>

#include "engine/object/ComponentRegistry.h"

namespace engine {

static std::vector<Camera*> s_cameras;  // all enabled ones

void Camera::onEnable() {
    s_cameras.push_back(this);
}

void Camera::onDisable() {
    std::erase(s_cameras, this);
}

const std::vector<Camera*>& Camera::allByDepth() {
    // Shared by all calls: the next call refills the list behind a reference that a caller still
    // holds.
    static std::vector<Camera*> cameras;
    cameras.clear();
    // Inserting after equal depths keeps the order of enabling: depths 0, 1, 0 come out as first,
    // third, second.
    for (Camera* camera : s_cameras)
        if (!camera->orthographic)
            cameras.insert(std::ranges::upper_bound(cameras, camera->depth, {}, &Camera::depth), camera);
    return cameras;
}

Camera* Camera::main() {
    Camera* first = nullptr;
    for (Camera* camera : s_cameras)
        if (!camera->orthographic && !camera->target && (!first || camera->depth < first->depth)) first = camera;
    return first;
}

Mat4 Camera::view() const {
    Mat4 place = glm::mat4_cast(object().rotation());  // a scaled parent does not stretch the picture
    place[3] = Vec4(object().position(), 1);
    return glm::inverse(place);
}

Mat4 Camera::projection(float aspect) const {
    if (orthographic)
        return glm::orthoLH_NO(-orthographicSize * aspect, orthographicSize * aspect, -orthographicSize,
                               orthographicSize, nearClip, farClip);
    // At 0 or 180 degrees the tangent in the matrix would give no usable picture.
    return glm::perspectiveLH_NO(glm::radians(std::clamp(fieldOfView, 0.01f, 179.0f)), aspect, nearClip, farClip);
}

Vec3 Camera::worldToViewportPoint(Vec3 world) const {
    const Vec4 seen = view() * Vec4(world, 1);
    const Vec4 clip = projection() * seen;
    return {clip.x / clip.w * 0.5f + 0.5f, clip.y / clip.w * 0.5f + 0.5f, seen.z};
}

Vec3 Camera::viewportToWorldPoint(Vec3 viewport) const {
    const Mat4 lens = projection();
    // Undoes the perspective division. With 60 degrees, the upper edge of the view at z 10 lies 10
    // / 1.732 = 5.77 above the middle.
    const float ahead = orthographic ? 1 : viewport.z;
    const Vec3 seen((viewport.x * 2 - 1) * ahead / lens[0][0], (viewport.y * 2 - 1) * ahead / lens[1][1], viewport.z);
    return Vec3(glm::inverse(view()) * Vec4(seen, 1));
}

Camera::Planes Camera::frustumPlanes() const {
    return planesOf(projection() * view());
}

Camera::Planes Camera::planesOf(const Mat4& toScreen) {
    const Vec4 x = glm::row(toScreen, 0), y = glm::row(toScreen, 1), z = glm::row(toScreen, 2),
               w = glm::row(toScreen, 3);
    // A point is in view when -w <= x <= w, and likewise for y and z, so each sum or difference of
    // rows is one plane.
    Planes planes{w + x, w - x, w + y, w - y, w + z, w - z};
    // With normals of length 1 the dot product is a distance, which isInside compares with the
    // radius.
    for (Vec4& plane : planes) plane /= glm::length(Vec3(plane));
    return planes;
}

bool Camera::isInside(const Planes& planes, Vec3 center, float radius) {
    return std::ranges::all_of(planes, [&](const Vec4& plane) { return glm::dot(plane, Vec4(center, 1)) >= -radius; });
}

REGISTER_COMPONENT(Camera);

}  // namespace engine
