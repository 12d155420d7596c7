/*
 * Keeps the value and direction that derived bars build on. A subclass overrides shownPart() to
 * draw another stretch than 0 to value(), and calls refresh() when something else that the stretch
 * depends on changes.
 */
#pragma once

// Shows a value from 0 to 1 by how much of its foreground is drawn.

#include <optional>

#include "engine/base/Signal.h"
#include "engine/ui/UIBasicSprite.h"

namespace engine {

class UIProgressBar : public Component {
public:
    NESTED_ENUM(Direction, uint8_t, LeftToRight, RightToLeft, BottomToTop, TopToBottom)

    Ref<UIBasicSprite> foreground;
    Ref<SceneObject> thumb;  // moved to the value's position
    Direction direction = Direction::LeftToRight;
    float initialValue = 1;
    FIELDS(UIProgressBar, foreground, thumb, direction, initialValue)

    Signal<float> onChange;

    void awake() override { refresh(); }

    float value() const { return m_value.value_or(initialValue); }
    void setValue(float value, bool notify = true);

protected:
    struct Part {
        float start, end;
    };
    // In the direction of growth; refresh() does the mirroring.
    virtual Part shownPart() const { return {0, value()}; }
    void refresh();

    bool isUpright() const { return direction == Direction::BottomToTop || direction == Direction::TopToBottom; }
    bool isReversed() const { return direction == Direction::RightToLeft || direction == Direction::TopToBottom; }

private:
    // Empty until the first setValue(); until then value() follows initialValue, and setting that
    // same number does not notify.
    std::optional<float> m_value;
};

}  // namespace engine
