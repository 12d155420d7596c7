#pragma once

// Small helpers for buttons, put into templates without code in the panel.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UIEvents.h"

namespace archery {

// Sends the touches of its object to `target`, as messages with the names given here. Their argument is 1 when a touch
// begins, and 0 when it ends.
class UICustomButtonMessage : public Component, public UIEventHandler {
public:
    Ref<SceneObject> target;  // null: its own object
    std::string functionPressName, functionHoverName, functionClickName, functionDoubleClickName;
    bool includeChildren = false;  // sends to all active objects below the target, too
    FIELDS(UICustomButtonMessage, target, functionPressName, functionHoverName, functionClickName,
           functionDoubleClickName, includeChildren)

    void start() override { mStarted = true; }
    void onEnable() override;
    void onHover(bool isOver) override;
    void onPress(bool isPressed) override { send(functionPressName, isPressed); }
    void onClick() override { send(functionClickName, true); }
    void onDoubleClick() override { send(functionDoubleClickName, true); }

private:
    void send(const std::string& operation, bool flag);

    bool mStarted = false;
    bool mHighlighted = false;
};

// A cover that is shown while its button is inactive.
class ButtonActivate : public MonoBehaviourObject {
public:
    void Activate() { SetActive(false); }
    void Deactivate() { SetActive(true); }
    bool IsActivate() const { return activeSelf(); }
};

// Marks buttons that must not be tapped twice. The input blocker prevents that for all buttons.
class UIButtonReclickDefence : public Component {};

}  // namespace archery
