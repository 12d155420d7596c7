#pragma once

// On the home page a drag that begins on the archer turns them.

#include "core/MonoBehaviourObject.h"

namespace archery {

class LobbyCamera : public MonoBehaviourObject {
public:
    float m_DragPosGap = 5;    // pixels until a touch counts as a drag
    float m_DragMaxSpeed = 5;  // degrees a frame
    FIELDS(LobbyCamera, m_DragPosGap, m_DragMaxSpeed)

    void lateUpdate() override;

private:
    static bool ValudTouchCharacter(Vec2 position);
    void turn(Vec2 position);

    Vec2 m_PrevPos{0}, m_StartDragPos{0};
    bool m_isStartDrag = false;
};

}  // namespace archery
