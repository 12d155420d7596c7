#pragma once

// Shows the frame rate in the label beside it, with its averages; a drag moves it. Keypad plus and minus
// add and take work that each frame has to do, 0 ends it: so looks the game on a slow machine.

#include <deque>

#include "engine/object/Component.h"
#include "engine/ui/UILabel.h"

namespace archery {

using namespace engine;

class FPSViewer : public Component {
public:
    bool updateColor = true;  // by speed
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
    std::string average(size_t count) const;  // of the latest measurements

    std::deque<float> m_rates;  // the latest one first
    float accum = 0;            // of the rates of single frames
    int32_t frames = 0;
    int64_t delay = 0;    // steps of an empty loop
    float TimeDelta = 0;  // of the last frame without it
};

}  // namespace archery
