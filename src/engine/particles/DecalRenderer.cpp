/*
 * Builds the blot anew on each call as a fan of fourteen triangles around the object's position,
 * with corners taken to world space by its matrix.
 */
#include "engine/particles/DecalRenderer.h"

#include <array>

#include "engine/object/ComponentRegistry.h"

namespace engine {

void DecalRenderer::addFaces(SpriteFaces& faces, const SceneView& view) const {
    static constexpr std::array<float, 14> Tips = {1,    0.5f, 0.8f, 0.45f, 0.95f, 0.55f, 0.7f,
                                                   0.4f, 0.9f, 0.5f, 0.65f, 0.45f, 0.85f, 0.5f};
    // Without a material the blot is white.
    const Vec4 tint = material ? material->value("_BaseColor") : Vec4(1);
    const Color color{tint.r, tint.g, tint.b, tint.a * alpha};
    const Mat4& place = object().worldMatrix();
    // Moved a little towards the camera, so that the surface does not hide it.
    const Vec3 center(place[3]), lift = glm::normalize(view.eye - center) * 0.01f;
    const auto tip = [&](size_t i) {
        // The fan closes because i = 14 is a full turn and wraps to Tips[0]. At size 0.12, tip 1
        // reaches 0.5 * 0.12 = 0.06.
        const float turn = 6.2832f * static_cast<float>(i) / Tips.size(), reach = Tips[i % Tips.size()] * size;
        return Vec3(place * Vec4(std::cos(turn) * reach, std::sin(turn) * reach, 0, 1)) + lift;
    };
    for (size_t i = 0; i < Tips.size(); ++i) faces.triangle(center + lift, tip(i), tip(i + 1), color);
}

REGISTER_COMPONENT(DecalRenderer).forBundles();

}  // namespace engine
