/*
 * Keeps the stroke's step as the ShotStep event last announced it; the event's second argument
 * plays no part here.
 */
#include "hunt/PlayerManager.h"

#include "engine/object/ComponentRegistry.h"
#include "hunt/EventManager.h"

namespace archery {

REGISTER_COMPONENT(PlayerManager);

void PlayerManager::listen(bool isListening) {
    EventManager::SetEvent_ShotStep({this, &PlayerManager::SetShotStep}, isListening);
}

void PlayerManager::SetShotStep(ShotSteps step, bool) {
    m_ShotStep = step;
}

}  // namespace archery
