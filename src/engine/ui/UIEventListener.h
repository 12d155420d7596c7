#pragma once

// Lets other code listen to the touches of an object:
//
//     UIEventListener::get(*m_btnClose).clicked.add(this, "close", [this](SceneObject*) { Out(); });
//     UIEventListener::get(*m_btnOk).setClick([this](SceneObject*) { ... });   // replaces all others

#include "engine/ui/UIEvents.h"

namespace engine {

class UIEventListener : public Component, public UIEventHandler {
public:
    Signal<SceneObject*> clicked;
    Signal<SceneObject*> doubleClicked;
    Signal<SceneObject*, bool> pressed;
    Signal<SceneObject*, bool> hovered;
    Signal<SceneObject*, Vec2> dragged;  // movement in units
    Signal<SceneObject*> draggedOver;    // a finger that was pressed elsewhere has moved onto the object
    Signal<SceneObject*, float> wheelTurned;

    // The object's listener; made when there is none.
    static UIEventListener& get(SceneObject& object) {
        auto* listener = object.getComponent<UIEventListener>();
        return listener ? *listener : *object.addComponent<UIEventListener>();
    }
    void setClick(std::function<void(SceneObject*)> handler) {
        clicked.clear();
        if (handler) clicked.add(nullptr, std::move(handler));
    }

    void onClick() override { clicked(&object()); }
    void onDoubleClick() override { doubleClicked(&object()); }
    void onPress(bool isPressed) override { pressed(&object(), isPressed); }
    void onHover(bool isOver) override { hovered(&object(), isOver); }
    void onDrag(Vec2 movement) override { dragged(&object(), movement); }
    void onDragOver() override { draggedOver(&object()); }
    bool takesDrags() const override { return !dragged.empty(); }
    void onWheel(float steps) override { wheelTurned(&object(), steps); }
};

}  // namespace engine
