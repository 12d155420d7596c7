/*
 * Resolves the target texts of a clip to objects, components and fields once, so that posing only
 * has to write values. bind() must run before pose() with the same clip, because targets and
 * tracks are matched by index. A target without a field moves the object itself through
 * setObjectNumber(), others write a component's field. Targets keep views into the clip's strings,
 * so those must not change while bound.
 */
#include "engine/animation/AnimationBinding.h"

#include <utility>

#include "engine/base/Log.h"
#include "engine/object/ComponentRegistry.h"

namespace engine {

// False when an object has no such property.
static bool setObjectNumber(SceneObject& object, std::string_view property, float value) {
    if (property == "active") {
        // A curve is a float, so the switch happens at one half: 0.49 is off, 0.5 is on.
        object.setActive(value >= 0.5f);
        return true;
    }
    if (property == "scale") {
        object.setLocalScale(Vec3(value));
        return true;
    }
    const auto dot = property.find('.');
    if (dot == std::string_view::npos) return false;
    const std::string_view name = property.substr(0, dot), axis = property.substr(dot + 1);
    // Replaces one axis in a copy of the current vector and writes the whole vector back, so the
    // other axes keep what earlier curves gave them.
    const auto change = [&](Vec3 vector, void (SceneObject::*set)(Vec3)) {
        if (!setNumber(vector, axis, value)) return false;
        (object.*set)(vector);
        return true;
    };
    if (name == "pos") return change(object.localPosition(), &SceneObject::setLocalPosition);
    if (name == "rot") return change(object.localEulerAngles(), &SceneObject::setLocalEulerAngles);
    if (name == "scale") return change(object.localScale(), &SceneObject::setLocalScale);
    return false;
}

AnimationBinding::Target AnimationBinding::find(SceneObject& root, const AnimationCurve& curve) {
    const std::string_view text = curve.target;
    const auto slash = text.rfind('/');
    const std::string_view path = slash == std::string_view::npos ? std::string_view{} : text.substr(0, slash);
    // Without a slash, npos + 1 wraps to 0 and the member is the whole text. "Door/Light.color.r"
    // gives the path "Door", the owner "Light", the field "color" and the part "r".
    const std::string_view member = text.substr(slash + 1);
    const auto dot = member.find('.');
    SceneObject* object = root.find(path);
    if (!object || dot == std::string_view::npos) return {};

    const std::string_view owner = member.substr(0, dot);
    std::string_view rest = member.substr(dot + 1);
    // The property name is not checked here. An unknown one is noticed when set() returns false.
    if (owner == "Object") return {object, nullptr, nullptr, rest};
    for (const auto& component : object->components()) {
        if (!component->isAlive() || !component->type() || component->type()->name() != owner) continue;
        const auto end = std::min(rest.find('.'), rest.size());
        const ComponentField* field = component->type()->field(rest.substr(0, end));
        if (!field) break;
        // Removes the field name and its dot. For a plain "color" there is no dot, so the limit to
        // the size leaves an empty part.
        rest.remove_prefix(std::min(end + 1, rest.size()));
        return {object, component.get(), field, rest};
    }
    return {};
}

void AnimationBinding::bind(SceneObject& root, const AnimationClip& clip) {
    m_targets.resize(clip.curves.size());
    for (size_t i = 0; i < m_targets.size(); ++i)
        if (!m_targets[i].isBound()) m_targets[i] = find(root, clip.curves[i]);
    m_turned.resize(clip.turns.size());
    for (size_t i = 0; i < m_turned.size(); ++i)
        if (!m_turned[i]) m_turned[i] = root.find(clip.turns[i].target);
}

bool AnimationBinding::Target::set(float value) const {
    if (!isBound()) return false;
    return field ? field->setNumber(*component, part, value) : setObjectNumber(*object, part, value);
}

void AnimationBinding::pose(const AnimationClip& clip, float time) {
    // Missing targets are reported in the first pose only, or the log would fill up in every
    // frame.
    const bool isFirst = !std::exchange(m_hasPosed, true);
    const auto reportMissing = [&](const std::string& target) {
        if (isFirst) log::error(clip.name, ": there is no \"", target, "\" to animate");
    };
    // Turns are applied before curves, so an "Object.rot.x" curve on the same object changes the
    // rotation that the turn has set.
    for (size_t i = 0; i < m_turned.size(); ++i) {
        if (m_turned[i])
            m_turned[i]->setLocalRotation(clip.turns[i].at(time));
        else
            reportMissing(clip.turns[i].target);
    }
    for (size_t i = 0; i < m_targets.size(); ++i) {
        const Target target = m_targets[i];  // a copy: code that is called on changes may even bind again
        if (!target.set(clip.curves[i].at(time))) reportMissing(clip.curves[i].target);
        Component* component = target.component.get();
        // Curves are sorted by target, so those of one component are neighbours. It is told once,
        // after its last value: "Light.color.g" and "Light.color.r" lead to one call.
        const bool isLastOfComponent = i + 1 == m_targets.size() || m_targets[i + 1].component != component;
        if (component && isLastOfComponent)
            tryCall(component, "onFieldsChanged", [component] { component->onFieldsChanged(); });
    }
}

}  // namespace engine
