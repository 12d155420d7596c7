#pragma once

// Turns touches into events of interface objects. A finger belongs to the object that it pressed until
// it is lifted. Every tap is first told to onTap, wherever it was, and then to the object under it.

#include <functional>
#include <optional>
#include <vector>

#include "engine/app/Input.h"
#include "engine/base/Signal.h"
#include "engine/base/Singleton.h"
#include "engine/object/SceneObject.h"

namespace engine {

class UIScrollView;

// What a component may hear about its own object; derive from it beside Component. Beyond this, the
// operations "OnPress", "OnClick", "OnDoubleClick", "OnHover" and "OnSelect" of all components of the
// object are called, if they registered such.
class UIEventHandler {
public:
    virtual ~UIEventHandler() = default;
    virtual void onPress(bool /*isPressed*/) {}
    virtual void onClick() {}
    virtual void onDoubleClick() {}
    virtual void onHover(bool /*isOver*/) {}
    virtual void onDrag(Vec2 /*movement, in units*/) {}
    virtual void onDragOver() {}  // a finger that was pressed elsewhere came here
    virtual void onWheel(float /*steps*/) {}
    virtual void onSelect(bool /*isSelected*/) {}
    // From the first pixel on. Otherwise drags and wheel steps go to the scroll view that the object lies in.
    virtual bool takesDrags() const { return false; }
    virtual UIScrollView* scrolls() const { return nullptr; }  // another one that they go to
};

class UIEvents : public Singleton<UIEvents> {
public:
    static constexpr uint32_t AllLayers = ~0u;

    void process(const Input& input);  // once a frame, before the updates

    Signal<SceneObject*> onTap;  // with the object under it, or none
    // Asked when a finger comes down on an object: whether its tap is to reach that.
    std::function<bool(const SceneObject&, Vec2 pixel)> isMeant;

    // The topmost touchable object there, in pixels from the bottom left corner; a bit for each layer.
    static SceneObject* objectAt(Vec2 pixel, uint32_t layers = AllLayers);

    Vec2 lastTouchPosition() const { return m_lastPosition; }  // in pixels
    // The finger whose event is being told now; with none, the position is the last one.
    std::optional<int> currentTouch() const { return m_currentTouch; }
    // It is not lifted but taken away: the player has left the game, or the system wants the touch.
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
        Ref<UIScrollView> scrolled;  // hears the drags that the object does not take
        Ref<SceneObject> over;
        Vec2 start;
        Vec3 grip{0};  // where on the pressed object
        bool isDragging = false;
        bool isMeant = true;
    };

    struct Hit {
        SceneObject* object = nullptr;
        UIScrollView* scroll = nullptr;  // around the object, or over it where its content has gaps
    };
    static Hit hitAt(Vec2 pixel, uint32_t layers);

    void begin(const Touch& touch);
    void move(Finger& finger, const Touch& touch);
    void end(Finger finger, const Touch& touch);
    void tap(SceneObject* object);
    void hover(const Input& input);
    void turnWheel(const Input& input);  // or press the arrow keys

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
