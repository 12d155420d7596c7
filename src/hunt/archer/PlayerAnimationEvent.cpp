/*
 * Turns two named operations of the animation clips into game actions: the shot event raises the
 * ArrowFly step through EventManager for its listeners, while the walk event only plays a sound.
 */
#include "hunt/archer/PlayerAnimationEvent.h"

#include "core/AudioManager.h"
#include "engine/object/ComponentRegistry.h"
#include "hunt/EventManager.h"

namespace archery {

REGISTER_COMPONENT(PlayerAnimationEvent)
    .operation("OnEventShot", &PlayerAnimationEvent::OnEventShot)
    .operation("OnEventWalkStart", &PlayerAnimationEvent::OnEventWalkStart);

void PlayerAnimationEvent::OnEventShot() {
    EventManager::ExcuteEvent_ShotStep(CommonDefine::ShotSteps::ArrowFly, true);
}

void PlayerAnimationEvent::OnEventWalkStart() {
    AudioManager::Instance()->PlayPlayerWalkSound();
}

}  // namespace archery
