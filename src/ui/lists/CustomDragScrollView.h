#pragma once

// Lets drags and wheel steps on its object move another scroll view than the one around it, and may bring that view's
// nearest child to the middle when the finger lifts.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UICenterOnChild.h"
#include "engine/ui/UIEvents.h"
#include "engine/ui/UIScrollView.h"

namespace archery {

class CustomDragScrollView : public Component, public UIEventHandler {
public:
    Ref<UIScrollView> scrollView;  // null: the one around it
    bool isOnlyCheckDrag = false;  // centres the child on release
    Ref<UICenterOnChild> centerChild;
    FIELDS(CustomDragScrollView, scrollView, isOnlyCheckDrag, centerChild)

    UIScrollView* scrollTarget() const override { return scrollView.get(); }
    void onPress(bool isPressed) override {
        if (!isPressed && isOnlyCheckDrag && centerChild) centerChild->Recenter();
    }
};

}  // namespace archery
