#pragma once

// Plays clips on its object, one at a time. Other code may pose a clip by hand:
//
//     animation->play("Opened");
//     animation->state("Opened")->setNormalizedTime(0.5f);
//     animation->sample();
//
// While sample() is called in every frame, the clip does not advance by itself. Disabling the object stops the clip; a
// clip that is played on a disabled object starts when the object is enabled.

#include <vector>

#include "engine/animation/AnimationBinding.h"
#include "engine/object/Component.h"

namespace engine {

// The state of one clip in one Animation: time, speed and events.
class AnimationState {
public:
    explicit AnimationState(std::shared_ptr<const AnimationClip> clip) : loop(clip->loop), m_clip(std::move(clip)) {}

    float speed = 1;
    bool loop;

    const AnimationClip& clip() const { return *m_clip; }
    float length() const { return m_clip->length; }
    float time() const { return m_time; }
    float normalizedTime() const { return length() > 0 ? m_time / length() : 0; }
    // Events before the new time are skipped.
    void setTime(float time);
    void setNormalizedTime(float time) { setTime(time * length()); }

private:
    friend class Animation;

    std::shared_ptr<const AnimationClip> m_clip;
    AnimationBinding m_binding;
    float m_time = 0;
    size_t m_nextEvent = 0;
};

class Animation : public Component {
public:
    // The default clip and all others, set by content files. Code adds clips with addClip().
    std::shared_ptr<AnimationClip> clip;
    std::vector<std::shared_ptr<AnimationClip>> clips;
    bool playsAutomatically = true;
    bool useRealTime = false;  // goes on at full speed in slow motion

    void addClip(std::shared_ptr<AnimationClip> added);
    bool hasClip(std::string_view name) const { return state(name) != nullptr; }
    AnimationState* state(std::string_view name) const;  // null for an unknown clip

    // Plays a clip from its start instead of the current one; a clip that is already playing goes on. Without a name it
    // plays the default clip. Returns false if there is no such clip.
    bool play();
    bool play(std::string_view name);
    // Plays a clip after those that are playing or queued now.
    bool queue(std::string_view name);
    void stop();  // the pose stays
    bool isPlaying() const { return m_playing && isActiveAndEnabled(); }
    bool isPlaying(std::string_view name) const { return isPlaying() && m_playing->clip().clipName() == name; }

    // Poses the object as the playing clip has it at its current time.
    void sample();
    // The same for any clip and time, without playing it.
    static void sample(SceneObject& object, const AnimationClip& clip, float time);

    void onFieldsChanged() override;
    void onEnable() override;
    void animate() override;
    void onDisable() override { stop(); }
    FIELDS(Animation, clip, clips, playsAutomatically, useRealTime)

private:
    using State = std::shared_ptr<AnimationState>;

    State find(std::string_view name) const;
    void begin(State state);
    void pose();
    // Moves the clip to `time` and calls the events up to there. Returns false if one of them stopped the clip or
    // started another.
    bool moveTo(float time);

    std::vector<State> m_states;
    State m_playing;
    std::vector<State> m_queue;
    uint32_t m_run = 0;        // counts starts and stops
    uint64_t m_heldFrame = 0;  // up to this frame the clip does not move by itself
};

}  // namespace engine
