#include "engine/animation/AnimationClip.h"

#include <algorithm>
#include <cmath>

#include "engine/object/FieldIO.h"

namespace engine {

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
            return 1 - rest * rest * (2.7f * rest - 1.7f);
        case Ease::Step:
            return t < 1 ? 0.0f : 1.0f;
    }
    return t;
}

float AnimationCurve::at(float time) const {
    const auto next = std::ranges::upper_bound(keys, time, {}, &AnimationKey::time);
    if (next == keys.begin()) return keys.front().value;
    const AnimationKey& from = *(next - 1);
    if (next == keys.end()) return from.value;
    return from.value + (next->value - from.value) * ease(from.ease, (time - from.time) / (next->time - from.time));
}

std::shared_ptr<AnimationClip> AnimationClip::parse(std::string_view text) {
    auto clip = std::make_shared<AnimationClip>();
    clip->length = -1;
    readField(parseJson(text), *clip, {});

    float last = 0;
    const auto checkTime = [&last](float time, const std::string& place) {
        if (!(time >= 0) || std::isinf(time)) throw JsonError(place + ": a time must be 0 or later");
        last = std::max(last, time);
    };
    for (AnimationCurve& curve : clip->curves) {
        if (curve.keys.empty()) throw JsonError(curve.target + ": a curve needs keys");
        for (const AnimationKey& key : curve.keys) checkTime(key.time, curve.target);
        std::ranges::stable_sort(curve.keys, {}, &AnimationKey::time);
    }
    for (const AnimationEvent& event : clip->events) checkTime(event.time, event.call);
    std::ranges::sort(clip->curves, {}, &AnimationCurve::target);
    std::ranges::stable_sort(clip->events, {}, &AnimationEvent::time);

    if (clip->length < 0) clip->length = last;
    checkTime(clip->length, "length");
    return clip;
}

}  // namespace engine
