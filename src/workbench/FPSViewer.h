#pragma once

// Shows the frame rate and its averages in the UILabel on the same object, which can be dragged. To see how the game
// runs on a slow machine, press keypad plus and minus: they add and remove extra work in each frame. Keypad 0 ends it.

#include <deque>

#include "engine/object/Component.h"
#include "engine/ui/UILabel.h"

namespace archery {

using namespace engine;

class FPSViewer : public Component {
public:
    bool updateColor = true;  // the label's colour shows the frame rate
    bool allowDrag = true;
    float frequency = 0.5f;  // scaled seconds between two measurements
    int32_t nbDecimal = 1;
    FIELDS(FPSViewer, updateColor, allowDrag, frequency, nbDecimal)

    void start() override;
    void update() override;

private:
    Routine measure();
    void readKeys();
    void slowDown();
    std::string average(size_t count) const;  // of the latest `count` measurements

    std::deque<float> m_rates;  // the latest one first
    float accum = 0;            // sum of the frame rates of single frames
    int32_t frames = 0;
    int64_t delay = 0;    // extra work per frame: steps of an empty loop
    float TimeDelta = 0;  // length of the last frame without delay
};

}  // namespace archery
