/*
 * Handles the touches of a frame one by one, then the hovering pointer, then the wheel. begin()
 * records what a finger pressed and which view it scrolls; move() and end() work on that record,
 * and a touch that counts as a tap goes on to tap(). hitAt() makes the shared decision about what
 * lies under a pixel. Handlers may change the scene at any step, so objects are held in Ref while
 * events are sent.
 */
#include "engine/ui/UIEvents.h"

#include <algorithm>

#include "engine/object/World.h"
#include "engine/ui/UIButton.h"
#include "engine/ui/UICollider.h"
#include "engine/ui/UIInput.h"
#include "engine/ui/UIPanel.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UIScrollView.h"

namespace engine {

namespace {

constexpr float DragDistance = 12;  // in units; below it a touch is a tap
constexpr double DoubleTapSeconds = 0.35;

// Calls every UIEventHandler on the object. An exception in one of them is logged and does not stop the others.
template <class Call>
void callHandlers(SceneObject* object, const char* event, Call&& call) {
    if (!object) return;
    // Collected before the first call, because a handler may add or remove components and so upset
    // a loop over components().
    std::vector<Ref<Component>> listeners;
    for (const auto& component : object->components())
        if (component->isAlive() && dynamic_cast<UIEventHandler*>(component.get()))
            listeners.push_back(component.get());
    for (const Ref<Component>& listener : listeners) {
        Component* component = listener.get();
        // Checked again just before the call: an earlier handler may have disabled or removed this
        // one.
        if (component && component->isActiveAndEnabled())
            tryCall(component, event, [&] { call(dynamic_cast<UIEventHandler&>(*component)); });
    }
}

void sendMessage(const Ref<SceneObject>& object, const char* operation, double argument = 0) {
    if (object) object->sendMessage(operation, argument);
}

bool takesDrags(const SceneObject& object) {
    return std::any_of(object.components().begin(), object.components().end(), [](const auto& component) {
        const auto* handler = dynamic_cast<const UIEventHandler*>(component.get());
        return handler && component->isAlive() && component->isEnabled() && handler->takesDrags();
    });
}

UIScrollView* scrollOverride(const SceneObject& object) {
    for (const auto& component : object.components()) {
        const auto* handler = dynamic_cast<const UIEventHandler*>(component.get());
        if (handler && component->isAlive() && component->isEnabled() && handler->scrollTarget())
            return handler->scrollTarget();
    }
    return nullptr;
}

bool isUnusableButton(const SceneObject& object) {
    const auto* button = object.getComponent<UIButton>();
    return button && !button->isUsable;
}

}  // namespace

UIEvents::Hit UIEvents::hitAt(Vec2 pixel, uint32_t layers) {
    Hit hit;
    const UIRoot* root = UIRoot::current();
    if (!root) return hit;
    const Vec3 point = root->worldPoint(pixel);
    const std::vector<UIPanel*>& panels = UIPanel::all();
    // Goes from the last panel to the first and stops after the first one with a collider at the
    // point. A clipped panel passed on the way leaves its scroll view in the hit, even if the
    // touch fell into a gap between its objects.
    for (auto panel = panels.rbegin(); panel != panels.rend() && !hit.object; ++panel) {
        if (const UICollider* collider = (*panel)->colliderAt(point, layers)) hit.object = &collider->object();
        if (!hit.scroll && (*panel)->isClipped && (*panel)->isPointVisible(point))
            hit.scroll = (*panel)->object().getComponent<UIScrollView>();
    }
    // Without an object the scroll view found so far is kept, so a gap can still be dragged.
    if (!hit.object) return hit;
    // The order sets the priority: an object that takes drags gets no view at all, a view named by
    // a handler replaces the one found, and the object's parents are searched only if there is
    // still none.
    if (takesDrags(*hit.object))
        hit.scroll = nullptr;
    else if (UIScrollView* other = scrollOverride(*hit.object))
        hit.scroll = other;
    else if (!hit.scroll)
        hit.scroll = hit.object->getComponentInParent<UIScrollView>();
    return hit;
}

SceneObject* UIEvents::objectAt(Vec2 pixel, uint32_t layers) {
    return hitAt(pixel, layers).object;
}

void UIEvents::process(const Input& input) {
    m_input = &input;
    for (const Touch& touch : input.touches()) {
        // Set before any event is sent, so that handlers can ask for the current touch, its
        // position and whether it was cancelled.
        m_lastPosition = touch.position;
        m_currentTouch = touch.id;
        m_isCanceled = touch.phase == TouchPhase::Canceled;
        if (touch.phase == TouchPhase::Began) {
            begin(touch);
            continue;
        }
        const auto finger =
            std::find_if(m_fingers.begin(), m_fingers.end(), [&](const Finger& f) { return f.id == touch.id; });
        // A touch whose beginning was not recorded has no finger and is ignored.
        if (finger == m_fingers.end()) continue;
        // Movement is handled before the end, so a touch that moves and lifts in the same frame
        // can still become a drag instead of a tap.
        if (touch.movement != Vec2(0)) move(*finger, touch);
        if (touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Canceled) continue;
        // Copied and removed first, so the finger is no longer listed while the handlers of its
        // release run.
        const Finger lifted = *finger;
        m_fingers.erase(finger);
        end(lifted, touch);
    }
    m_currentTouch.reset();
    m_isCanceled = false;
    hover(input);
    handleWheel(input);
}

void UIEvents::begin(const Touch& touch) {
    const Hit hit = hitAt(touch.position, AllLayers);
    Finger finger{
        .id = touch.id, .pressed = hit.object, .scrolled = hit.scroll, .over = hit.object, .start = touch.position};
    // Kept in the object's own space, so that end() can find the same spot again after the object
    // has moved.
    if (hit.object) finger.grip = hit.object->inverseTransformPoint(UIRoot::current()->worldPoint(touch.position));
    // Asked once at the press; end() uses the answer when the finger lifts.
    if (hit.object && isMeant) finger.isMeant = isMeant(*hit.object, touch.position);
    if (UIScrollView* thrown = hit.scroll ? hit.scroll->thrownView() : nullptr) {  // the touch only stops the list
        finger.scrolled = thrown;
        finger.isMeant = false;
    }
    // With nothing pressed the button gets no events, and a touch without a drag ends as a tap on
    // nothing.
    if (hit.object && isUnusableButton(*hit.object)) finger.pressed = nullptr;  // the list around it still scrolls
    m_fingers.push_back(finger);

    if (finger.scrolled) tryCall(finger.scrolled.get(), "Press", [&] { finger.scrolled->Press(true); });
    callHandlers(finger.pressed.get(), "onPress", [](UIEventHandler& handler) { handler.onPress(true); });
    sendMessage(finger.pressed, "OnPress", 1);
}

void UIEvents::move(Finger& finger, const Touch& touch) {
    const bool dragsAtOnce = finger.pressed && takesDrags(*finger.pressed);
    // The threshold is scaled to pixels: at 2 pixels per unit a finger has to move 24. Once a drag
    // has begun, or if the object takes drags itself, it no longer applies.
    if (!finger.isDragging && !dragsAtOnce &&
        glm::distance(touch.position, finger.start) < DragDistance * UIRoot::pixelsPerUnit())
        return;
    // True only on the first step of a drag, so the view is chosen once and kept until the finger
    // lifts.
    if (!std::exchange(finger.isDragging, true) && finger.scrolled) {
        // A row that only scrolls sideways passes vertical drags on to the list around it.
        const Ref<UIScrollView> pressed = finger.scrolled;
        finger.scrolled = pressed->viewFor(touch.position - finger.start);
        // The old view is released and the new one pressed, so that each Press(true) keeps its
        // matching Press(false).
        if (finger.scrolled != pressed) {
            tryCall(pressed.get(), "Press", [&] { pressed->Press(false); });
            tryCall(finger.scrolled.get(), "Press", [&] { finger.scrolled->Press(true); });
        }
    }
    const Ref<SceneObject> before = std::exchange(finger.over, objectAt(touch.position));
    if (finger.scrolled) tryCall(finger.scrolled.get(), "Drag", [&] { finger.scrolled->Drag(); });
    const Vec2 movement = touch.movement / UIRoot::pixelsPerUnit();
    callHandlers(finger.pressed.get(), "onDrag", [&](UIEventHandler& handler) { handler.onDrag(movement); });
    // Sent only when the finger reaches another object, and not for the one that it pressed.
    if (finger.over != before && finger.over != finger.pressed)
        callHandlers(finger.over.get(), "onDragOver", [](UIEventHandler& handler) { handler.onDragOver(); });
}

void UIEvents::end(Finger finger, const Touch& touch) {
    // Views and objects get their release even if the touch was cancelled; only the tap is left
    // out.
    if (finger.scrolled) tryCall(finger.scrolled.get(), "Press", [&] { finger.scrolled->Press(false); });
    callHandlers(finger.pressed.get(), "onPress", [](UIEventHandler& handler) { handler.onPress(false); });
    sendMessage(finger.pressed, "OnPress", 0);
    if (touch.phase == TouchPhase::Canceled) return;

    // A drag rules out a tap only if its view can move. Otherwise the finger may wander and still
    // tap, provided it lifts over the object that it pressed.
    const bool isScrolling = finger.isDragging && finger.scrolled && finger.scrolled->shouldMove();
    if (isScrolling) return;
    // A finger that did not move taps the object that it pressed, even if the object has moved away meanwhile.
    const UIRoot* root = UIRoot::current();
    const bool isStill = root && finger.pressed && !finger.isDragging;
    SceneObject* under =
        objectAt(isStill ? root->screenPoint(finger.pressed->transformPoint(finger.grip)) : touch.position);
    if (!finger.pressed) {
        if (!finger.isDragging) tap(nullptr);
    } else if (under == finger.pressed.get()) {
        // A press that was not meant is reported as a tap on nothing. If the finger lifts over
        // another object, there is no tap at all.
        tap(finger.isMeant ? under : nullptr);
    }
}

void UIEvents::tap(SceneObject* object) {
    // Held in a Ref because a listener of onTap may destroy the object before its own handlers are
    // called.
    const Ref<SceneObject> tapped = object;
    onTap(object);
    // A tap anywhere else ends the selection; a tap on the selected object keeps it.
    if (tapped != m_selected.get()) select(nullptr);
    const double now = world().clock().realTime;
    const bool isDouble = tapped && tapped == m_lastTapped && now - m_lastTapTime < DoubleTapSeconds;
    // Forgotten after a double tap, so a third quick tap starts anew: taps at 0, 0.2 and 0.4
    // seconds give a single, a double and a single one. The second tap sends onClick as well as
    // onDoubleClick.
    m_lastTapped = isDouble ? Ref<SceneObject>() : tapped;
    m_lastTapTime = now;
    callHandlers(tapped.get(), "onClick", [](UIEventHandler& handler) { handler.onClick(); });
    sendMessage(tapped, "OnClick");
    if (!isDouble) return;
    callHandlers(tapped.get(), "onDoubleClick", [](UIEventHandler& handler) { handler.onDoubleClick(); });
    sendMessage(tapped, "OnDoubleClick");
}

void UIEvents::hover(const Input& input) {
    // The search is skipped while the pointer rests, unless the hovered object has become inactive
    // and has to be replaced.
    if (input.pointer() == m_lastPointer && (!m_hovered || m_hovered->activeInHierarchy())) return;
    m_lastPointer = input.pointer();
    const Ref<SceneObject> now = objectAt(m_lastPointer);
    if (now == m_hovered) return;
    // Exchanged before the events, so isHovered() already gives the new answer in both handlers.
    const Ref<SceneObject> before = std::exchange(m_hovered, now);
    callHandlers(before.get(), "onHover", [](UIEventHandler& handler) { handler.onHover(false); });
    sendMessage(before, "OnHover", 0);
    callHandlers(now.get(), "onHover", [](UIEventHandler& handler) { handler.onHover(true); });
    sendMessage(now, "OnHover", 1);
}

void UIEvents::handleWheel(const Input& input) {
    // Up counts 1 and Down -1, so both together cancel out. While text is typed the arrow keys do
    // not scroll.
    const int keys = isTyping() ? 0 : input.isPressed(Key::Up) - input.isPressed(Key::Down);
    const float steps = input.wheel() + static_cast<float>(keys);
    if (steps == 0) return;
    const Hit hit = hitAt(input.pointer(), AllLayers);
    if (UIScrollView* scroll = hit.scroll ? hit.scroll->viewFor({0, steps}) : nullptr)
        tryCall(scroll, "Scroll", [&] { scroll->Scroll(steps); });
    // Arrow keys scroll the view but are not passed to onWheel, which gets the wheel's own steps.
    if (input.wheel() != 0)
        callHandlers(hit.object, "onWheel", [&](UIEventHandler& handler) { handler.onWheel(input.wheel()); });
}

bool UIEvents::isTyping() const {
    return m_selected && m_selected->getComponent<UIInput>();
}

void UIEvents::select(SceneObject* object) {
    if (m_selected == object) return;
    // The new selection is in place before either side is told, so a handler that calls selected()
    // sees the new object.
    const Ref<SceneObject> now = object, before = std::exchange(m_selected, now);
    callHandlers(before.get(), "onSelect", [](UIEventHandler& handler) { handler.onSelect(false); });
    sendMessage(before, "OnSelect", 0);
    callHandlers(now.get(), "onSelect", [](UIEventHandler& handler) { handler.onSelect(true); });
    sendMessage(now, "OnSelect", 1);
}

}  // namespace engine
