/*
 * Touches become rotation in two steps: a press whose ray hits the archer starts a drag, and in
 * later frames turn passes on the horizontal movement. m_isStartDrag carries the drag from frame
 * to frame, until the release, a popup or another lobby state ends it.
 */
#include "backdrop/LobbyCamera.h"

#include "backdrop/LobbyManager.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/Layers.h"
#include "engine/physics/Physics.h"
#include "engine/ui/UIRoot.h"
#include "hunt/InputManager.h"
#include "hunt/camera/CameraManager.h"
#include "hunt/shots/PlayerManager.h"
#include "ui/panels/InputHelper.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

REGISTER_COMPONENT(LobbyCamera);

void LobbyCamera::lateUpdate() {
    const bool isHome = LobbyManager::Instance()->GameState() == CommonDefine::GameStateTypes::MainLobby &&
                        !UIPopupPanelManager::Instance()->IsOpenPanelPopup();
    const Vec2 position = InputHelper::TouchPos();
    // This comes before the other cases, so the frame of the release no longer turns the archer.
    if (!isHome || InputHelper::IsPressUp()) {
        m_isStartDrag = false;
    } else if (m_isStartDrag) {
        turn(position);
    } else if (InputHelper::IsPressed() && ValudTouchCharacter(position)) {
        m_PrevPos = m_StartDragPos = position;
        m_isStartDrag = true;
    }
}

bool LobbyCamera::ValudTouchCharacter(Vec2 position) {
    const Camera* camera = CameraManager::Instance()->MainCamera();
    if (!camera || InputManager::Instance()->ValidTouch(Vec3(position, 0))) return false;
    const Vec3 eye = camera->object().position();
    // The touch as a share of the screen, at depth 1, gives a point in front of the eye. Only its
    // direction matters, as the ray has no length limit.
    const Vec3 ahead = camera->viewportToWorldPoint(Vec3(position / UIRoot::screenSize(), 1)) - eye;
    return static_cast<bool>(Physics::Instance().raycast(eye, glm::normalize(ahead), Physics::Unlimited,
                                                         layerMask(CommonDefine::Layer_Player)));
}

void LobbyCamera::turn(Vec2 position) {
    // The distance counts from the start of the drag. Until it is reached m_PrevPos stays put, so
    // the first turn includes the movement made so far.
    if (glm::distance(position, m_StartDragPos) < m_DragPosGap) return;
    // From x = 100 to 103 the movement is -3. From 100 to 120 it is -20, which is limited to -5 at
    // the default speed.
    const float movement = std::exchange(m_PrevPos, position).x - position.x;
    PlayerManager::Instance()->SetLobbyRotation(std::clamp(movement, -m_DragMaxSpeed, m_DragMaxSpeed));
}

}  // namespace archery
