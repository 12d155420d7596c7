/*
 * Collects input in a queue and hands it out frame by frame. The inject functions only append;
 * beginFrame() clears what belonged to the last frame, then applies events from the front until
 * one has to wait. Touches last until the frame after their end, and held keys, the composition
 * and the pointer keep their values until an event changes them or releaseAll() clears the keys.
 */
#include "engine/app/Input.h"

#include <algorithm>

namespace engine {

void Input::injectTouch(int id, TouchPhase phase, Vec2 position) {
    m_queue.push_back({.kind = Event::Kind::Touch, .id = id, .phase = phase, .position = position});
}
void Input::injectKey(Key key) {
    m_queue.push_back({.kind = Event::Kind::Key, .key = key});
}
void Input::injectKeyUp(Key key) {
    m_queue.push_back({.kind = Event::Kind::KeyUp, .key = key});
}
void Input::injectText(std::string text) {
    m_queue.push_back({.kind = Event::Kind::Text, .text = std::move(text)});
}
void Input::injectComposition(std::string text) {
    m_queue.push_back({.kind = Event::Kind::Composition, .text = std::move(text)});
}
void Input::injectWheel(float steps, Vec2 position) {
    m_queue.push_back({.kind = Event::Kind::Wheel, .position = position, .wheel = steps});
}
void Input::injectHover(Vec2 position) {
    m_queue.push_back({.kind = Event::Kind::Hover, .position = position});
}

void Input::releaseAll() {
    m_heldKeys = 0;
    // Cancels go through the queue, so touches() shows them only after a beginFrame(), whereas
    // held keys are cleared at once.
    for (const Touch& touch : m_touches) injectTouch(touch.id, TouchPhase::Canceled, touch.position);
    // Also touches in the queue, which no frame has seen yet.
    for (size_t i = 0, count = m_queue.size(); i < count; ++i)
        if (const Event event = m_queue[i]; event.kind == Event::Kind::Touch && event.phase == TouchPhase::Began)
            injectTouch(event.id, TouchPhase::Canceled, event.position);
}

bool Input::isPressed(Key key) const {
    return std::find(m_keys.begin(), m_keys.end(), key) != m_keys.end();
}

void Input::beginFrame() {
    // Relies on Ended and Canceled being the last phases, and must precede the loop below, which
    // would make lifted fingers Stationary again.
    std::erase_if(m_touches, [](const Touch& touch) { return touch.phase >= TouchPhase::Ended; });
    for (Touch& touch : m_touches) {
        touch.phase = TouchPhase::Stationary;
        touch.movement = {0, 0};
    }
    m_keys.clear();
    m_text.clear();
    m_wheel = 0;
    // Events keep their order: if one has to wait for the next frame, all later ones wait, too.
    while (!m_queue.empty() && apply(m_queue.front())) m_queue.pop_front();
}

bool Input::apply(const Event& event) {
    switch (event.kind) {
        case Event::Kind::Touch:
            return applyTouch(event);
        case Event::Kind::Key:
            // For "a", Enter, "b" the first frame gets the text "a", the second one Enter and "b".
            if (!m_text.empty()) return false;  // text fields handle the keys of a frame before its text
            m_keys.push_back(event.key);
            // One bit for each key, so Key may have at most 32 values. A key that goes down and up
            // within a frame is pressed but not held.
            m_heldKeys |= 1u << static_cast<int>(event.key);
            break;
        case Event::Kind::KeyUp:
            m_heldKeys &= ~(1u << static_cast<int>(event.key));
            break;
        case Event::Kind::Text:
            m_text += event.text;
            break;
        case Event::Kind::Composition:
            m_composition = event.text;
            break;
        case Event::Kind::Wheel:
            m_wheel += event.wheel;
            m_pointer = event.position;
            break;
        case Event::Kind::Hover:
            m_pointer = event.position;
            break;
    }
    return true;
}

bool Input::applyTouch(const Event& event) {
    const auto touch =
        std::find_if(m_touches.begin(), m_touches.end(), [&](const Touch& t) { return t.id == event.id; });
    if (event.id == MouseTouch) m_pointer = event.position;
    if (touch == m_touches.end()) {
        if (event.phase == TouchPhase::Began) m_touches.push_back({event.id, event.phase, event.position, {0, 0}});
        return true;  // a move or release of a finger that never went down means nothing
    }
    // The end must be seen for a frame before the same id can go down again; beginFrame() then
    // removes the old touch.
    if (touch->phase == TouchPhase::Ended || touch->phase == TouchPhase::Canceled) return false;
    // A new finger stays Began for its whole first frame: moves and releases wait, a repeated
    // Began is dropped.
    if (touch->phase == TouchPhase::Began) return event.phase == TouchPhase::Began;
    // Several moves in a frame add up: from 10 to 14 to 20 makes 10.
    touch->movement += event.position - touch->position;
    touch->position = event.position;
    if (event.phase != TouchPhase::Began) touch->phase = event.phase;
    return true;
}

}  // namespace engine
