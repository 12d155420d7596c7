#pragma once

// The player's touches, keys and typed text, frame by frame. The window and scripts feed the same queue; beginFrame()
// takes from it what belongs to the next frame. A finger that goes down and up between two frames is seen down for one
// frame and up in the following one, so that no tap is lost.
// Positions are in pixels from the bottom left corner of the part of the window that the game draws to.

#include <deque>
#include <string>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Math.h"

namespace engine {

ENUM(TouchPhase, uint8_t, Began, Moved, Stationary, Ended, Canceled)
ENUM(Key, uint8_t, Escape, Enter, Backspace, Delete, Left, Right, Home, End, Up, Down, Space, KeypadPlus, KeypadMinus,
     Keypad0)

struct Touch {
    int id;
    TouchPhase phase;
    Vec2 position;
    Vec2 movement;  // since the last frame
};

class Input {
public:
    static constexpr int MouseTouch = -1;        // the id under which the mouse button counts as a finger
    static constexpr int SecondMouseTouch = -2;  // the other button, while the first one is held

    void injectTouch(int id, TouchPhase phase, Vec2 position);
    void injectKey(Key key);
    void injectKeyUp(Key key);
    void injectText(std::string text);
    void injectComposition(std::string text);
    void injectWheel(float steps, Vec2 position);
    void injectHover(Vec2 position);
    void releaseAll();  // cancels all touches and held keys, when the window has lost the focus

    void beginFrame();

    // Fingers that are down, and those that were lifted in this frame.
    const std::vector<Touch>& touches() const { return m_touches; }
    bool isPressed(Key key) const;  // went down in this frame
    bool isHeld(Key key) const { return m_heldKeys & (1u << static_cast<int>(key)); }
    const std::vector<Key>& keys() const { return m_keys; }
    const std::string& text() const { return m_text; }                // typed in this frame
    const std::string& composition() const { return m_composition; }  // text that an input method is composing
    float wheel() const { return m_wheel; }
    Vec2 pointer() const { return m_pointer; }  // where the mouse is, pressed or not

private:
    struct Event {
        enum class Kind : uint8_t { Touch, Key, KeyUp, Text, Composition, Wheel, Hover } kind;
        int id = 0;
        TouchPhase phase{};
        Key key{};
        Vec2 position{0};
        float wheel = 0;
        std::string text;
    };

    bool apply(const Event& event);  // false when the event has to wait for the next frame
    bool applyTouch(const Event& event);

    std::deque<Event> m_queue;
    std::vector<Touch> m_touches;
    std::vector<Key> m_keys;
    uint32_t m_heldKeys = 0;  // a bit for each
    std::string m_text;
    std::string m_composition;
    float m_wheel = 0;
    Vec2 m_pointer{0};
};

}  // namespace engine
