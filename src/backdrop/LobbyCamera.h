#pragma once

// Lets the player turn the archer on the home page, by a drag that begins on the archer.

#include "core/MonoBehaviourObject.h"

namespace archery {

class LobbyCamera : public MonoBehaviourObject {
public:
    float m_DragPosGap = 5;    // pixels that a touch must move to count as a drag
    float m_DragMaxSpeed = 5;  // degrees per frame
    FIELDS(LobbyCamera, m_DragPosGap, m_DragMaxSpeed)

    void lateUpdate() override;

private:
    static bool ValudTouchCharacter(Vec2 position);
    void turn(Vec2 position);

    Vec2 m_PrevPos{0}, m_StartDragPos{0};
    bool m_isStartDrag = false;
};

}  // namespace archery
