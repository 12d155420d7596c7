/*
 * Fades a model by swapping its material list for one copied material and writing the alpha into
 * that copy, so the shared original keeps its values. ChangeState sets the goal, Advance moves
 * towards it by the caller's clock, and Reset restores the saved list. The swap happens at the
 * first SetAlpha, not when a fade is requested.
 */
#include "hunt/scenery/TransparentData.h"

#include <algorithm>
#include <limits>

namespace archery {

static constexpr std::string_view Tint = "_BaseColor";

TransparentData::TransparentData(ModelView* target) : targetRenderer(target) {
    readAlpha();
}

static const Material* materialOf(const ModelView& model) {
    return model.materials.empty() ? nullptr : model.materials.front().get();
}

void TransparentData::readAlpha() {
    const Material* shared = targetRenderer ? materialOf(*targetRenderer) : nullptr;
    currValue = startValue = shared ? shared->value(Tint).a : 1;
}

void TransparentData::ChangeState(TransparentState newState, float newTarget, float seconds) {
    state = newState;
    targetValue = newTarget;
    // For 0.5 seconds this is 2, so 0.25 s after the first Advance the progress is 0.5, and a fade
    // from 1 to 0.2 stands at 0.6.
    processTime = seconds > 0 ? 1 / seconds : std::numeric_limits<float>::max();
    startValue = currValue;
    startTime.reset();
}

void TransparentData::Advance(double now) {
    if (!IsFading()) return;
    if (!startTime) startTime = now;
    const float progress = processTime * static_cast<float>(now - *startTime);
    SetAlpha(glm::mix(startValue, targetValue, std::min(progress, 1.0f)));
    if (progress >= 1) processTime = 0;
}

void TransparentData::SetAlpha(float alpha) {
    if (!targetRenderer) return;
    currValue = alpha;
    if (!matPrevOpaque) {
        const Material* shared = materialOf(*targetRenderer);
        matTransparent = shared ? std::make_shared<Material>(*shared) : std::make_shared<Material>();
        matPrevOpaque = std::exchange(targetRenderer->materials, {matTransparent});
    }
    // A material without the tint gets white first.
    matTransparent->values.try_emplace(std::string(Tint), Vec4(1)).first->second.a = alpha;
}

void TransparentData::Reset() {
    if (!targetRenderer) return;
    if (matPrevOpaque) targetRenderer->materials = *std::exchange(matPrevOpaque, std::nullopt);
    matTransparent = nullptr;
    state = TransparentState::None;
    startTime.reset();
    // Comes last, so that the alpha is read from the restored material and not from the copy.
    readAlpha();
}

bool TransparentData::IsVisible(const Camera::Planes& planes) const {
    if (!targetRenderer || !targetRenderer->object().activeInHierarchy()) return false;
    const ModelView::Sphere bounds = targetRenderer->bounds();
    return Camera::isInside(planes, bounds.center, bounds.radius);
}

}  // namespace archery
