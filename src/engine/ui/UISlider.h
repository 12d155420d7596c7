#pragma once

// A progress bar that the player sets by touch.

#include "engine/ui/UIEvents.h"
#include "engine/ui/UIProgressBar.h"

namespace engine {

class UISlider : public UIProgressBar, public UIEventHandler {
public:
    FIELDS_DERIVED(UISlider, UIProgressBar)

    void onPress(bool isPressed) override {
        if (isPressed) followFinger();
    }
    void onDrag(Vec2) override { followFinger(); }
    bool takesDrags() const override { return true; }

protected:
    // The value that belongs to this share of the track.
    virtual float valueAt(float share) const { return share; }

private:
    void followFinger();
};

}  // namespace engine
