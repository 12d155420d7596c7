/*
 * Registers the button helpers and turns touch events into messages. The four handlers of
 * UICustomButtonMessage end in send(), which collects the receivers first and then calls the named
 * operation on each.
 */
#include "ui/controls/ButtonComponents.h"

#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(UICustomButtonMessage);
REGISTER_COMPONENT(ButtonActivate)
    .operation("Activate", &ButtonActivate::Activate)
    .operation("Deactivate", &ButtonActivate::Deactivate);
REGISTER_COMPONENT(UIButtonReclickDefence);

// Asks for the hover state again, because the touch may have ended while the object was disabled;
// receivers that were told 1 then get their 0. Before start() nothing is sent.
void UICustomButtonMessage::onEnable() {
    if (mStarted && mHighlighted) onHover(UIEvents::Instance().isHovered(object()));
}

void UICustomButtonMessage::onHover(bool isOver) {
    send(functionHoverName, isOver);
    mHighlighted = isOver;
}

void UICustomButtonMessage::send(const std::string& operation, bool flag) {
    if (operation.empty()) return;
    if (!target) target = &object();
    std::vector<Ref<SceneObject>> receivers;  // a copy: receivers may change the tree
    target->eachInTree([&](SceneObject& object) {
        // The target itself gets the message even while inactive; objects below it must be active
        // and need includeChildren.
        if (&object == target.get() || (includeChildren && object.activeInHierarchy())) receivers.push_back(&object);
    });
    for (const auto& receiver : receivers)
        if (receiver) receiver->sendMessage(operation, flag);
}

}  // namespace archery
