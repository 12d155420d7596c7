#pragma once

// The tail of a speech bubble; the bubble is its parent. Point() moves the bubble over its target, as far as the screen
// has room, and makes the tail point at the target.
//
//     m_ToolTip->Show(text, title);
//     BubbleTail::Point(m_ToolTip->object(), button->object());

#include "engine/base/Fields.h"
#include "engine/object/Component.h"

namespace archery {

using namespace engine;

class BubbleTail : public Component {
public:
    float bubbleWidth = 356;
    FIELDS(BubbleTail, bubbleWidth)

    static void Point(const SceneObject& bubble, const SceneObject& target);

private:
    void pointAt(const SceneObject& target);
};

}  // namespace archery
