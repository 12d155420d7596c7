#pragma once

// Small components for objects with clip animations: they forward the events of a clip, or decide which clips play
// when. They are meant for content; no code refers to them.

#include "core/MonoBehaviourObject.h"
#include "engine/animation/Animation.h"
#include "engine/particles/ParticleSystem.h"

namespace archery {

// For an event with number N, calls operation N of the list on another object.
class AnimationEventFunction : public Component {
public:
    void DoEvent(int index);
    FIELDS(AnimationEventFunction, m_Target, m_Functions)

private:
    Ref<SceneObject> m_Target;
    std::vector<std::string> m_Functions;
};

// For an event, calls all operations of the list on another object, or just the next one each time. In that case, an
// empty entry ends the calls until the component is enabled again.
class AnimationEventListener : public Component {
public:
    void DoEvent();
    void onEnable() override { index = 0; }
    FIELDS(AnimationEventListener, m_isUseIndex, m_Target, m_Functions)

private:
    bool m_isUseIndex = false;
    Ref<SceneObject> m_Target;
    std::vector<std::string> m_Functions;
    size_t index = 0;
};

// Five groups of particles, which the events of a clip can start.
class AnimationEventParticle : public Component {
public:
    void Play1() { play(particle1); }
    void Play2() { play(particle2); }
    void Play3() { play(particle3); }
    void Play4() { play(particle4); }
    void Play5() { play(particle5); }
    FIELDS(AnimationEventParticle, particle1, particle2, particle3, particle4, particle5)

private:
    using Systems = std::vector<Ref<ParticleSystem>>;
    static void play(const Systems& systems);

    Systems particle1, particle2, particle3, particle4, particle5;
};

// Plays several animations together, and may switch its object off when the last one ends.
class AnimationObject : public MonoBehaviourObject {
public:
    void PlayAnimation();
    bool IsPlaying() const;
    void update() override;
    FIELDS(AnimationObject, deactiveWhenAnimationEnd, animationObjects)

private:
    bool deactiveWhenAnimationEnd = false;
    std::vector<Ref<Animation>> animationObjects;  // empty: all on and below the object
};

// Plays clips one after the other.
class AnimationQueue : public Component {
public:
    void Play();
    void awake() override;
    void onEnable() override;
    FIELDS(AnimationQueue, animationObject, animations, PlayAutomatically)

private:
    Ref<Animation> animationObject;  // default: the animation of its own object
    std::vector<std::string> animations;
    bool PlayAutomatically = true;
};

// Plays an automatic animation from its start whenever the object is switched on, at normal speed.
class GuaranteedAnimation : public Component {
public:
    void onEnable() override;
    void onDisable() override { m_enumerator.clear(); }
    FIELDS(GuaranteedAnimation, m_ani)

private:
    Routine play(std::string clipName, float speed);

    Ref<Animation> m_ani;  // default: the animation of its own object
    RoutineSlot m_enumerator;
};

}  // namespace archery
