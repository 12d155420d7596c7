#include "hunt/archer/PlayerAnimationEvent.h"

#include "core/AudioManager.h"
#include "engine/object/ComponentRegistry.h"
#include "hunt/EventManager.h"

namespace archery {

[[maybe_unused]] static engine::ComponentType& s_type =
    engine::componentRegistry()
        .add<PlayerAnimationEvent>("PlayerAnimationEvent")
        .operation("OnEventShot", &PlayerAnimationEvent::OnEventShot)
        .operation("OnEventWalkStart", &PlayerAnimationEvent::OnEventWalkStart);

void PlayerAnimationEvent::OnEventShot() {
    EventManager::ExcuteEvent_ShotStep(CommonDefine::ShotSteps::ArrowFly, true);
}

void PlayerAnimationEvent::OnEventWalkStart() {
    AudioManager::Instance()->PlayPlayerWalkSound();
}

}  // namespace archery
