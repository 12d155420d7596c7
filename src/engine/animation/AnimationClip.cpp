/*
 * Loads clips from JSON and computes their values at a given time. parse() sets up what the rest
 * relies on: every track has a key, keys and events are sorted by time, and all times are finite
 * and not negative. Between then finds the keys around a time by binary search, and the at()
 * methods blend them.
 */
#include "engine/animation/AnimationClip.h"

#include <algorithm>
#include <cmath>

#include "engine/object/FieldIO.h"

namespace engine {

static const AssetKind<AnimationClip> s_clips({".clip.json"}, [](const std::string& bytes, const std::string&) {
    return AnimationClip::parse(bytes);
});

float ease(Ease ease, float t) {
    const float rest = 1 - t;
    switch (ease) {
        case Ease::Linear:
            return t;
        case Ease::In:
            return t * t * t;
        case Ease::Out:
            return 1 - rest * rest * rest;
        case Ease::InOut:
            return t * t * (3 - 2 * t);
        case Ease::OutBack:
            // Starts at 0 and ends at 1 but passes it on the way: t = 0.5 gives 1 - 0.25 * (1.35 -
            // 1.7) = 1.0875.
            return 1 - rest * rest * (2.7f * rest - 1.7f);
        case Ease::Step:
            return t < 1 ? 0.0f : 1.0f;
    }
    return t;
}

// The keys before and after a time. Before the first and after the last key both are the same.
template <class Key>
struct Between {
    // References into the track's keys, so they are valid only while that vector is unchanged.
    // They are initialized in this order, as `to` and `share` read the ones before.
    const Key& from;
    const Key& to;
    float share;  // 0 to 1

    Between(const std::vector<Key>& keys, float time)
        : Between(keys, time, std::ranges::upper_bound(keys, time, {}, &Key::time)) {}

private:
    using Place = typename std::vector<Key>::const_iterator;
    // `next` is the first key later than the time. For keys at 1 and 3 and time 2 the share is
    // 0.5. Two keys with equal times never divide by zero, since `from` is not later than the time
    // and `to` is.
    Between(const std::vector<Key>& keys, float time, Place next)
        : from(next == keys.begin() ? *next : *(next - 1)),
          to(next == keys.end() ? from : *next),
          share(&from == &to ? 0 : (time - from.time) / (to.time - from.time)) {}
};

float AnimationCurve::at(float time) const {
    const Between between(keys, time);
    const float start = between.from.value;
    return start + (between.to.value - start) * ease(between.from.ease, between.share);
}

Quat AnimationTurn::at(float time) const {
    const Between between(keys, time);
    return glm::slerp(between.from.rotation, between.to.rotation, between.share);
}

std::shared_ptr<AnimationClip> AnimationClip::parse(std::string_view text) {
    auto clip = std::make_shared<AnimationClip>();
    // A negative value marks a length that the file does not give.
    clip->length = -1;
    readField(parseJson(text), *clip, {});

    float last = 0;
    const auto checkTime = [&last](float time, const std::string& place) {
        // Written as a negation so that NaN fails too.
        if (!(time >= 0) || std::isinf(time)) throw JsonError(place + ": a time must be 0 or later");
        last = std::max(last, time);
    };
    const auto checkKeys = [&]<class Track>(std::vector<Track>& tracks) {
        for (Track& track : tracks) {
            if (track.keys.empty()) throw JsonError(track.target + ": there are no keys");
            for (const auto& key : track.keys) checkTime(key.time, track.target);
            // Stable, so of two keys at the same time the later one in the file holds from then
            // on, which makes a jump.
            std::ranges::stable_sort(track.keys, {}, [](const auto& key) { return key.time; });
        }
    };
    checkKeys(clip->curves);
    checkKeys(clip->turns);
    for (const AnimationEvent& event : clip->events) checkTime(event.time, event.call);
    // AnimationBinding::pose() needs the curves of a component side by side to notify it once.
    std::ranges::sort(clip->curves, {}, &AnimationCurve::target);
    std::ranges::stable_sort(clip->events, {}, &AnimationEvent::time);

    // With a last key at 0.25 and an event at 0.4, the length becomes 0.4.
    if (clip->length < 0) clip->length = last;
    checkTime(clip->length, "length");
    return clip;
}

}  // namespace engine
