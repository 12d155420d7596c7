/*
 * Moves a component through its awake, enabled and disabled states and manages its routines and
 * delayed calls, most of which are kept in the World. enable() puts a component into the World's
 * stage lists if it has started, and into its list of new components otherwise; disable() takes it
 * out of the stages. Callbacks run through tryCall(), so one that throws is logged and the change
 * of state still completes.
 */
#include "engine/object/Component.h"

#include <cxxabi.h>

#include "engine/base/Log.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"

namespace engine {

bool Component::isActiveAndEnabled() const {
    return m_isEnabled && m_object->activeInHierarchy();
}

void Component::setEnabled(bool isEnabled) {
    if (m_isEnabled == isEnabled) return;
    m_isEnabled = isEnabled;
    if (!isEnabled)
        disable();
    else if (m_object->activeInHierarchy())
        enable();
}

void Component::enable() {
    // The flag is set first, so awake() cannot run twice if it leads back here or throws. It runs
    // even if the component itself is switched off.
    if (!m_isAwake) {
        m_isAwake = true;
        tryCall(this, "awake", [this] { awake(); });
    }
    // Checked only now because awake() may have destroyed the component, switched it off or
    // already enabled it through a nested call.
    if (m_isActive || !isAlive() || !isActiveAndEnabled()) return;
    m_isActive = true;
    tryCall(this, "onEnable", [this] { onEnable(); });
    // onEnable() may have switched the component off again; adding it now would leave an inactive
    // component in the lists.
    if (!m_isActive) return;
    if (m_isStarted)
        world().addToStages(*this);
    else
        world().m_newComponents.push_back(this);
}

void Component::disable() {
    if (!m_isActive) return;
    m_isActive = false;
    world().removeFromStages(*this);
    tryCall(this, "onDisable", [this] { onDisable(); });
}

void Component::startRoutine(Routine routine) {
    world().routines().start(this, std::move(routine));
}

void Component::stopRoutines() {
    if (m_hasRoutines) world().routines().stopAll(this);
    m_hasRoutines = false;
}

void Component::invokeLater(std::string name, float seconds, std::function<void()> call) {
    world().m_delayedCalls.push_back({this, std::move(name), world().clock().time + seconds, std::move(call)});
}

void Component::cancelInvoke(std::string_view name) {
    // The entry stays in the list with an empty call, which isInvoking() does not count as
    // pending.
    for (World::DelayedCall& delayed : world().m_delayedCalls)
        if (delayed.owner == this && delayed.name == name) delayed.call = nullptr;
}

bool Component::isInvoking(std::string_view name) const {
    for (const World::DelayedCall& delayed : world().m_delayedCalls)
        if (delayed.owner == this && delayed.name == name && delayed.call) return true;
    return false;
}

bool tryCall(const Component* component, const char* callback, const std::function<void()>& call) {
    try {
        call();
        return true;
    } catch (...) {
        reportFailure(component, callback);
        return false;
    }
}

static std::string className(const Component& component) {
    // Classes that are not registered have no type, so their name comes from the compiler's type
    // information.
    if (component.type()) return component.type()->name();
    int status = 0;
    char* text = abi::__cxa_demangle(typeid(component).name(), nullptr, nullptr, &status);
    const std::string name = status == 0 ? text : typeid(component).name();
    std::free(text);
    return name;
}

void reportFailure(const Component* component, const char* callback) {
    const std::string where = component ? className(*component) + " on \"" + component->object().name + "\"" : "engine";
    try {
        // Throws the current exception again to find out its type. Outside a catch block this
        // would end the program.
        throw;
    } catch (const std::exception& error) {
        log::exception(where + ", " + callback, error.what());
    } catch (...) {
        log::exception(where + ", " + callback, "unknown exception");
    }
}

}  // namespace engine
