/*
 * Helpers for panels, clips, angles and quitting, which keep no state of their own except the quit
 * flag. The one that spans several frames is AnimationPlay(), a coroutine that sets the clip's
 * time by hand in each frame and sends the clip's events itself. The angle functions work on plain
 * degrees and allow for the jump between 360 and 0.
 */
#include "core/Utility.h"

#include <cmath>

#include "core/ApplicationUtil.h"
#include "core/TimeHelper.h"
#include "engine/base/Random.h"
#include "engine/object/ObjectDocument.h"
#include "engine/object/World.h"

namespace archery::Utility {

// Only the low 16 bits of the key count, because the cast drops the others.
std::u16string XOR_EncryptDecrypt(std::u16string text, uint32_t key) {
    for (char16_t& unit : text) unit = static_cast<char16_t>(unit ^ key);
    return text;
}

// --- objects ---

SceneObject* InstantiatePanel(const std::string& path, SceneObject* parent, Vec3 pos) {
    const auto document = resources().load<ObjectDocument>(path);
    if (!document) return nullptr;
    SceneObject* panel = document->build(parent);
    panel->setLocalPosition(pos);
    panel->setLocalScale(Vec3(1));
    return panel;
}

bool HasClip(const Animation* animation, std::string_view clip) {
    return animation && animation->hasClip(clip);
}

Routine AnimationPlay(Ref<Animation> animation, std::string clipName, std::function<void()> onComplete, float endTime,
                      float speed) {
    // Without speed or an end time the loop would never finish. Speed 0 with endTime 2 is allowed
    // and holds the clip's start for two seconds.
    const bool hasEnd = speed > 0 || endTime > 0;
    if (!HasClip(animation.get(), clipName) || !hasEnd) {
        SafeInvoke(onComplete);
        co_return;
    }
    animation->stop();
    animation->play(clipName);
    animation->sample();  // from here on, this routine moves the clip
    const float start = TimeHelper::realtimeSinceStartup();
    float last = start, progress = 0;
    size_t calledEvents = 0;
    for (bool isPlaying = true; isPlaying;) {
        co_await endOfFrame();
        const float now = TimeHelper::realtimeSinceStartup();
        // Looked up again after each wait, since the animation may be gone by then. The loop then
        // ends, but the callback still runs.
        AnimationState* state = animation ? animation->state(clipName) : nullptr;
        if (!state || (endTime > 0 && now - start >= endTime)) break;
        const float length = state->length();
        progress += (now - last) * speed;
        last = now;
        const float time = std::clamp(progress, 0.0f, length);
        // If another clip has taken over, the time still counts on, but no pose is set and no
        // event is sent.
        if (animation->isPlaying(clipName)) {
            state->setTime(time);
            animation->sample();
            const auto& events = state->clip().events;
            // Stops at the first event that is not due yet, so the events must be sorted by time.
            // calledEvents is not reset when the clip loops.
            while (animation && calledEvents < events.size() && events[calledEvents].time <= time) {
                const AnimationEvent& event = events[calledEvents++];
                animation->object().sendMessage(event.call, event.argument);
            }
        }
        if (progress >= length) {
            progress = 0;
            // A looping clip of length 0 would otherwise restart in every frame.
            isPlaying = state->loop && length > 0;
        }
    }
    // Leaves a different clip alone that was started in the meantime.
    if (animation && animation->isPlaying(clipName)) animation->stop();
    co_await nextFrame();
    SafeInvoke(onComplete);
}

// --- geometry ---

bool V3Equal(Vec3 a, Vec3 b) {
    // Compares the squared distance, so points less than 0.01 apart count as equal.
    return glm::dot(a - b, a - b) < 0.0001f;
}

float CalculateAngle(Vec3 fwd, Vec3 targetDir) {
    const float lengths = glm::length(fwd) * glm::length(targetDir);
    if (lengths <= 0) return 0;
    // Rounding can push the cosine just past 1, where acos gives NaN; hence the clamp.
    const float angle = glm::degrees(std::acos(std::clamp(glm::dot(fwd, targetDir) / lengths, -1.0f, 1.0f)));
    // acos only reaches 180, so the cross product tells the side: from +z, +x gives 90 and -x
    // gives 360 - 90 = 270.
    if (glm::cross(fwd, targetDir).y >= 0 || angle < 0.0001f) return angle;
    return 360 - angle;
}

float ClosestRot(float from, float to) {
    // From 350 to 10 the distances are 340, 20 and 380, so the result is 370.
    const float same = std::abs(to - from), more = std::abs(to + 360 - from), less = std::abs(to - 360 - from);
    if (same < more && same < less) return to;
    return less < more ? to - 360 : to + 360;
}

Vec3 ClosestRot(Vec3 from, Vec3 to) {
    return {ClosestRot(from.x, to.x), ClosestRot(from.y, to.y), ClosestRot(from.z, to.z)};
}

// With min -30 and max 60, 300 becomes 330, 100 becomes 60, and 400 first becomes 40.
float ClampRot(float degrees, float min, float max) {
    if (std::abs(degrees) > 360) degrees -= std::copysign(360.0f, degrees);
    if (degrees > 180) return std::max(degrees, min + 360);
    return degrees < 0 ? std::max(degrees, min) : std::min(degrees, max);
}

float GetRandomDonut(float min, float max, bool isMinusInclude) {
    const float value = randomRange(min, max);
    return isMinusInclude && randomRange(0, 2) == 1 ? -value : value;
}

// --- the app ---

void OnAppQuit() {
    IsApplicationQuit = true;
    world().quit();
}

void Share(std::string_view subject, std::string_view text) {
    using ApplicationUtil::EscapeURL;
    // Escaping keeps an "&" in the texts from starting a new mail field.
    ApplicationUtil::OpenURL("mailto:?subject=" + EscapeURL(subject) + "&body=" + EscapeURL(text));
}

}  // namespace archery::Utility
