#pragma once

// Turns touches into events of interface objects. A finger belongs to the object that it pressed until it is lifted.
// Every tap is first reported to onTap, even if it hit nothing, and then to the object under it.

#include <functional>
#include <optional>
#include <vector>

#include "engine/app/Input.h"
#include "engine/base/Signal.h"
#include "engine/base/Singleton.h"
#include "engine/object/SceneObject.h"

namespace engine {

class UIScrollView;

// Touch events of a component's own object. To receive them, derive from this class in addition to Component. Besides,
// the operations "OnPress", "OnClick", "OnDoubleClick", "OnHover" and "OnSelect" are called on all components of the
// object that registered them (see ComponentRegistry.h).
class UIEventHandler {
public:
    virtual ~UIEventHandler() = default;
    virtual void onPress(bool /*isPressed*/) {}
    virtual void onClick() {}
    virtual void onDoubleClick() {}
    virtual void onHover(bool /*isOver*/) {}
    virtual void onDrag(Vec2 /*movement, in units*/) {}
    virtual void onDragOver() {}  // a finger that was pressed elsewhere has moved onto this object
    virtual void onWheel(float /*steps*/) {}
    virtual void onSelect(bool /*isSelected*/) {}
    // true: receives all drags itself, from the first pixel on. false: drags and wheel steps scroll the view that the
    // object lies in.
    virtual bool takesDrags() const { return false; }
    virtual UIScrollView* scrollTarget() const { return nullptr; }  // if set, this view is scrolled instead
};

class UIEvents : public Singleton<UIEvents> {
public:
    static constexpr uint32_t AllLayers = ~0u;

    void process(const Input& input);  // once a frame, before the updates

    Signal<SceneObject*> onTap;  // with the tapped object or null
    // Called when a finger presses an object. If it returns false, the tap does not reach the object.
    std::function<bool(const SceneObject&, Vec2 pixel)> isMeant;

    // The topmost touchable object at `pixel` (from the bottom left corner) on one of `layers` (a bit for each layer).
    static SceneObject* objectAt(Vec2 pixel, uint32_t layers = AllLayers);

    Vec2 lastTouchPosition() const { return m_lastPosition; }  // in pixels
    // The finger whose event is being handled. None between events; lastTouchPosition() keeps the last one.
    std::optional<int> currentTouch() const { return m_currentTouch; }
    // The touch was cancelled, not lifted: the player has left the game, or the system has taken the touch over.
    bool isCurrentTouchCanceled() const { return m_isCanceled; }
    bool isHovered(const SceneObject& object) const { return m_hovered == &object; }

    // The object that typed text goes to, if any.
    SceneObject* selected() const { return m_selected.get(); }
    void select(SceneObject* object);
    bool isTyping() const;  // the selected object takes text: the window should offer a keyboard
    const Input* input() const { return m_input; }  // of this frame; none before the first

private:
    struct Finger {
        int id;
        Ref<SceneObject> pressed;
        Ref<UIScrollView> scrolled;  // the view to scroll, unless `pressed` takes drags itself
        Ref<SceneObject> over;
        Vec2 start;
        Vec3 grip{0};  // the touched point in the pressed object's space
        bool isDragging = false;
        bool isMeant = true;
    };

    struct Hit {
        SceneObject* object = nullptr;
        UIScrollView* scroll = nullptr;  // the view around the object, or one in front that was touched in a gap
    };
    static Hit hitAt(Vec2 pixel, uint32_t layers);

    void begin(const Touch& touch);
    void move(Finger& finger, const Touch& touch);
    void end(Finger finger, const Touch& touch);
    void tap(SceneObject* object);
    void hover(const Input& input);
    void handleWheel(const Input& input);  // scrolls by mouse wheel or arrow keys

    std::vector<Finger> m_fingers;
    Ref<SceneObject> m_hovered;
    Ref<SceneObject> m_selected;
    Ref<SceneObject> m_lastTapped;
    double m_lastTapTime = -1;
    Vec2 m_lastPosition{0};
    Vec2 m_lastPointer{0};
    std::optional<int> m_currentTouch;
    bool m_isCanceled = false;
    const Input* m_input = nullptr;
};

}  // namespace engine
