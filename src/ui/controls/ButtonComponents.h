#pragma once

// Small helpers for buttons, put into templates without code in the panel.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UIEvents.h"

namespace archery {

// Passes an object's touches on as messages of the names given here, with 1 or 0 for begun or ended.
class UICustomButtonMessage : public Component, public UIEventHandler {
public:
    Ref<SceneObject> target;  // its own object when there is none
    std::string functionPressName, functionHoverName, functionClickName, functionDoubleClickName;
    bool includeChildren = false;  // everything switched on below the target hears it, too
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

// For a cover that is there while its button is not active.
class ButtonActivate : public MonoBehaviourObject {
public:
    void Activate() { SetActive(false); }
    void Deactivate() { SetActive(true); }
    bool IsActivate() const { return activeSelf(); }
};

// Marks buttons that must not be tapped twice. The input blocker sees to that for all of them.
class UIButtonReclickDefence : public Component {};

}  // namespace archery
