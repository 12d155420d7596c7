/*
 * Resets a stroke: the shot is released, its flags drop and its flight's coroutine slot is cleared
 * before the next one.
 */
#include "hunt/PlayerShots.h"

namespace archery {

void PlayerShots::SetShotInfo() {}
void PlayerShots::SetArrowMove() {}
void PlayerShots::ClearArrowInfo() {
    m_shot = nullptr;
    m_isShot = m_isArrowFly = m_isLastShot = false;
    m_ArrowMoveCoroutine.clear();
}
void PlayerShots::ClearArrow() {
    ClearArrowInfo();
}
std::optional<ArrowHit> PlayerShots::GetHitInfo(Vec3, Vec3, float) {
    return {};
}

}  // namespace archery
