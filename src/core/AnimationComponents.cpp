/*
 * The components here work independently of each other. Two of them turn a clip's event into named
 * messages to another object, one starts particles, and the other three control when clips play.
 * The registration gives their methods the names by which content can call them.
 */
#include "core/AnimationComponents.h"

#include <algorithm>

#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(AnimationEventFunction).forBundles().operation("DoEvent", &AnimationEventFunction::DoEvent);
REGISTER_COMPONENT(AnimationEventListener).forBundles().operation("DoEvent", &AnimationEventListener::DoEvent);
REGISTER_COMPONENT(AnimationEventParticle)
    .forBundles()
    .operation("Play1", &AnimationEventParticle::Play1)
    .operation("Play2", &AnimationEventParticle::Play2)
    .operation("Play3", &AnimationEventParticle::Play3)
    .operation("Play4", &AnimationEventParticle::Play4)
    .operation("Play5", &AnimationEventParticle::Play5);
REGISTER_COMPONENT(AnimationObject).forBundles().operation("PlayAnimation", &AnimationObject::PlayAnimation);
REGISTER_COMPONENT(AnimationQueue).forBundles().operation("Play", &AnimationQueue::Play);
REGISTER_COMPONENT(GuaranteedAnimation).forBundles();

static void send(const Ref<SceneObject>& target, const std::string& operation) {
    if (target && !operation.empty()) target->sendMessage(operation);
}

void AnimationEventFunction::DoEvent(int index) {
    // The index comes from content, so a wrong one is ignored: with three functions, 0 to 2 are
    // valid. The negative case is excluded before the conversion to size_t.
    if (index >= 0 && index < static_cast<int>(m_Functions.size()))
        send(m_Target, m_Functions[static_cast<size_t>(index)]);
}

void AnimationEventListener::DoEvent() {
    // Without a target the index does not move, so no entry is skipped.
    if (!m_Target) return;
    if (!m_isUseIndex) {
        for (const std::string& operation : m_Functions) send(m_Target, operation);
    } else if (index < m_Functions.size() && !m_Functions[index].empty()) {
        // The index moves on before the message is sent, so an operation that triggers DoEvent
        // again gets the next entry. With the list A, B, empty, C, the third event and later ones
        // do nothing and C is not reached.
        send(m_Target, m_Functions[index++]);
    }
}

void AnimationEventParticle::play(const Systems& systems) {
    for (const auto& system : systems)
        if (system) system->play();
}

void AnimationObject::PlayAnimation() {
    // The search runs only while the list is empty. Animations added below the object later are
    // not picked up once something was found.
    if (animationObjects.empty())
        for (Animation* animation : object().getComponentsInChildren<Animation>(true))
            animationObjects.push_back(animation);
    if (animationObjects.empty()) return;
    // The object may be off because update switched it off at the end of the previous run.
    if (!activeSelf()) SetActive(true);
    for (const auto& animation : animationObjects) {
        if (!animation) continue;
        animation->stop();
        animation->play();
    }
}

bool AnimationObject::IsPlaying() const {
    return std::ranges::any_of(animationObjects,
                               [](const auto& animation) { return animation && animation->isPlaying(); });
}

void AnimationObject::update() {
    // An empty list does not count as finished; otherwise an object whose list is filled by
    // PlayAnimation would switch itself off before its first run.
    if (deactiveWhenAnimationEnd && !animationObjects.empty() && !IsPlaying()) SetActive(false);
}

void AnimationQueue::awake() {
    if (!animationObject) animationObject = object().getComponent<Animation>();
}

void AnimationQueue::onEnable() {
    if (PlayAutomatically) Play();
}

void AnimationQueue::Play() {
    if (!animationObject || animations.empty()) return;
    // After the stop, the first clip in the queue need not wait for one that is still running.
    animationObject->stop();
    for (const std::string& clip : animations) animationObject->queue(clip);
}

void GuaranteedAnimation::onEnable() {
    if (!m_ani) m_ani = object().getComponent<Animation>();
    if (m_ani && m_ani->clip && m_ani->playsAutomatically)
        m_enumerator.play(this, play(std::string(m_ani->clip->clipName()), 1));
}

// The name is taken by value because the routine outlives the call that started it.
Routine GuaranteedAnimation::play(std::string clipName, float speed) {
    m_ani->stop();
    if (!m_ani->play(clipName)) co_return;
    // The speed is set after play has succeeded, which shows that the clip exists.
    m_ani->state(clipName)->speed = speed;
    while (m_ani->isPlaying()) co_await nextFrame();
    // When the clip has ended, it is put at its last frame and its speed goes back to normal. If
    // the object is disabled earlier, onDisable drops the routine and this step does not happen.
    AnimationState* state = m_ani->state(clipName);
    state->setNormalizedTime(1);
    state->speed = 1;
}

}  // namespace archery
