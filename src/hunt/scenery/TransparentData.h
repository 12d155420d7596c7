#pragma once

#include "engine/model/ModelView.h"
#include "engine/render/Camera.h"

namespace archery {

using namespace engine;

ENUM(TransparentState, int32_t, None = 0, ToTransparent, ToOpaque)

// One model that is seen through for a while: it shows a transparent copy of its material, whose alpha runs
// to a target, and gets its own back in the end.
class TransparentData {
public:
    explicit TransparentData(ModelView* target);

    // Within so many seconds from the next Advance on; without a time at once after it.
    void ChangeState(TransparentState newState, float newTarget, float seconds);
    void Advance(double now);
    bool IsFading() const { return processTime > 0; }
    TransparentState State() const { return state; }
    float Alpha() const { return currValue; }

    void SetAlpha(float alpha);
    void Reset();  // back to its own material
    bool IsVisible(const Camera::Planes& planes) const;

private:
    void readAlpha();

    Ref<ModelView> targetRenderer;
    float currValue = 0, startValue = 1, targetValue = 1;
    std::optional<double> startTime;
    float processTime = 0;  // of the way in a second
    TransparentState state = TransparentState::None;
    MaterialPointer matTransparent;
    std::optional<std::vector<MaterialPointer>> matPrevOpaque;  // while it shows the transparent one
};

}  // namespace archery
