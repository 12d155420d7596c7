/*
 * Leaves a fading band behind a moving object. overlayUpdate() ages the joints, drops old ones and
 * adds new ones at the front; addFaces() joins them into bands, starting at the object itself so
 * that no gap opens before the next joint.
 */
#include "engine/particles/TrailRenderer.h"

#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"

namespace engine {

void TrailRenderer::onEnable() {
    setShown(true, object().layer());
}

void TrailRenderer::onDisable() {
    setShown(false, 0);
    clear();
}

void TrailRenderer::overlayUpdate() {
    // All joints age alike, so the oldest stay at the back and removal can stop at the first young
    // one.
    for (Joint& joint : m_joints) joint.age += gameClock().deltaTime;
    while (!m_joints.empty() && m_joints.back().age >= time) m_joints.pop_back();
    const Vec3 here = object().position();
    if (isEmitting && (m_joints.empty() || glm::length(m_joints.front().position - here) >= step))
        m_joints.push_front({here, 0});
}

void TrailRenderer::addFaces(SpriteFaces& faces, const SceneView& view) const {
    Vec3 from = object().position(), fromSide(0);
    Color fromColor = color;
    for (const Joint& joint : m_joints) {
        const Vec3 across = glm::cross(from - joint.position, view.eye - joint.position);
        // With a time of 0.3, a joint aged 0.1 keeps two thirds of its width and alpha.
        const float length = glm::length(across), left = 1 - joint.age / time;
        if (length < 1e-6f) continue;
        const Vec3 side = across / length * width * 0.5f * left;
        const Color faded = color.withAlpha(color.a * left);
        // The object's end has no side yet and borrows the one of the first usable joint.
        if (fromSide == Vec3(0)) fromSide = side;
        faces.band(from - fromSide, from + fromSide, fromColor, joint.position + side, joint.position - side, faded);
        from = joint.position, fromSide = side, fromColor = faded;
    }
}

REGISTER_COMPONENT(TrailRenderer).forBundles();

}  // namespace engine
