#pragma once

#include "engine/model/ModelView.h"
#include "engine/render/Camera.h"

namespace archery {

using namespace engine;

ENUM(TransparentState, int32_t, None = 0, ToTransparent, ToOpaque)

// Fades one model: it shows a transparent copy of its material, whose alpha moves to a target value. Reset() gives it
// its own materials back.
class TransparentData {
public:
    explicit TransparentData(ModelView* target);

    // Starts a fade that lasts `seconds` from the next Advance on; 0 seconds: it ends with the Advance after that.
    void ChangeState(TransparentState newState, float newTarget, float seconds);
    void Advance(double now);
    bool IsFading() const { return processTime > 0; }
    TransparentState State() const { return state; }
    float Alpha() const { return currValue; }

    void SetAlpha(float alpha);
    void Reset();
    bool IsVisible(const Camera::Planes& planes) const;

private:
    void readAlpha();

    Ref<ModelView> targetRenderer;
    float currValue = 0, startValue = 1, targetValue = 1;
    std::optional<double> startTime;
    float processTime = 0;  // share of the fade per second; 0: not fading
    TransparentState state = TransparentState::None;
    MaterialPointer matTransparent;
    std::optional<std::vector<MaterialPointer>> matPrevOpaque;  // the model's own, while the transparent one is shown
};

}  // namespace archery
