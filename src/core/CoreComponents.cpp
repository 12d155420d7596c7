/*
 * Enters a list of component types into the registry it is given, each under a string name. Where
 * a type has methods to be reached by name, operation() is chained onto its entry and pairs a
 * second string with a member function pointer, which is only handed over here and not called. No
 * statement uses the result of another, and the function keeps no state of its own.
 */
#include "core/CoreComponents.h"

#include "core/AnimationComponents.h"
#include "core/EffectManager.h"
#include "core/ParticleComponents.h"
#include "core/PoseComponents.h"
#include "core/SoundComponents.h"
#include "core/TextureComponents.h"
#include "engine/object/ComponentRegistry.h"

namespace archery {

// The strings are separate from the C++ identifiers. Renaming a class or method in code leaves its
// registered name as it was, while editing a string compiles without complaint but changes the
// name that content has to use.
void registerCoreComponents(ComponentRegistry& registry) {
    registry.add<AnimationEventFunction>("AnimationEventFunction")
        .operation("DoEvent", &AnimationEventFunction::DoEvent);
    registry.add<AnimationEventListener>("AnimationEventListener")
        .operation("DoEvent", &AnimationEventListener::DoEvent);
    // Each numbered method needs its own entry, since an operation binds one name to one member
    // function.
    registry.add<AnimationEventParticle>("AnimationEventParticle")
        .operation("Play1", &AnimationEventParticle::Play1)
        .operation("Play2", &AnimationEventParticle::Play2)
        .operation("Play3", &AnimationEventParticle::Play3)
        .operation("Play4", &AnimationEventParticle::Play4)
        .operation("Play5", &AnimationEventParticle::Play5);
    registry.add<AnimationObject>("AnimationObject").operation("PlayAnimation", &AnimationObject::PlayAnimation);
    registry.add<AnimationQueue>("AnimationQueue").operation("Play", &AnimationQueue::Play);
    registry.add<GuaranteedAnimation>("GuaranteedAnimation");

    registry.add<AudioManager>("AudioManager");
    // The name "PlayAudio" recurs for several types below. Each time it is bound to that type's
    // own method, so the operation name alone does not tell which method is meant.
    registry.add<AnimationAudioObject>("AnimationAudioObject").operation("PlayAudio", &AnimationAudioObject::PlayAudio);
    registry.add<AnimationEventAudio>("AnimationEventAudio").operation("PlayAudio", &AnimationEventAudio::PlayAudio);
    registry.add<AudioObject3D>("AudioObject3D")
        .operation("PlayAudio", &AudioObject3D::PlayAudio)
        .operation("StopAudio", &AudioObject3D::StopAudio);
    registry.add<BGAPlayer>("BGAPlayer");
    registry.add<CollisionAudio>("CollisionAudio");
    registry.add<PanelActiveAudio>("PanelActiveAudio").operation("PlayAudio", &PanelActiveAudio::PlayAudio);

    registry.add<FixedLocalRotation>("FixedLocalRotation");
    registry.add<FixedWorldRotation>("FixedWorldRotation");
    registry.add<FixedWorldRotation2>("FixedWorldRotation2");
    registry.add<FixedWorldDirection>("FixedWorldDirection");
    registry.add<FixedTargetPosition>("FixedTargetPosition");
    registry.add<LookAt>("LookAt");
    registry.add<RotateObject>("RotateObject");
    registry.add<FollowObject>("FollowObject");
    registry.add<ActiveObjectFromDistance>("ActiveObjectFromDistance");
    registry.add<RotationObjectFromDistance>("RotationObjectFromDistance");
    registry.add<ScaleObjectFromDistance>("ScaleObjectFromDistance");

    registry.add<AnimatedUV>("AnimatedUV");
    registry.add<FlowWidgetTexture>("FlowWidgetTexture");
    registry.add<RenderTextureAspectCtrl>("RenderTextureAspectCtrl");

    registry.add<ButtonParticle>("ButtonParticle");
    // The class and the string share this spelling. Changing the string alone would still compile,
    // but would register the type under a different name.
    registry.add<MultiParticlSystem>("MultiParticlSystem")
        .operation("Play", &MultiParticlSystem::Play)
        .operation("Stop", &MultiParticlSystem::Stop)
        .operation("TurnPlay", &MultiParticlSystem::TurnPlay);

    registry.add<EffectLifeTime>("EffectLifeTime");
    registry.add<EffectManager>("EffectManager");
}

}  // namespace archery
