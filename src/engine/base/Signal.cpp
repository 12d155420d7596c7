/*
 * Holds a signal's listeners and calls them in order, even while they add, replace or remove
 * listeners. Removal only sets the function to null; sweep() erases such entries and those of
 * destroyed owners once no call is running. m_callDepth counts nested calls, so during a call the
 * vector may grow but not shrink, which keeps the indexes in callAll() valid.
 */
#include "engine/base/Signal.h"

#include <boost/core/demangle.hpp>

#include "engine/base/Log.h"

namespace engine {

void ListenerList::put(Tracked* owner, std::string key, AnyFunction function, const std::type_info& type) {
    for (Listener& listener : m_listeners) {
        if (listener.isFor(owner, key)) {
            // Replaced in place, so the listener keeps its turn in the order.
            listener.function = std::move(function);
            listener.type = &type;
            return;
        }
    }
    sweep();  // otherwise a listener that comes and goes would leave an empty entry each time
    m_listeners.push_back({owner, owner != nullptr, std::move(key), std::move(function), &type});
}

void ListenerList::remove(const Tracked* owner, const std::string& key) {
    for (Listener& listener : m_listeners)
        if (listener.isFor(owner, key)) listener.function = nullptr;
    sweep();
}

// A null owner matches the listeners that were added without one.
void ListenerList::removeAll(const Tracked* owner) {
    for (Listener& listener : m_listeners)
        if (listener.owner.get() == owner) listener.function = nullptr;
    sweep();
}

void ListenerList::clear() {
    for (Listener& listener : m_listeners) listener.function = nullptr;
    sweep();
}

bool ListenerList::empty() const {
    for (const Listener& listener : m_listeners)
        if (listener.function && !listener.isOrphan()) return false;
    return true;
}

void ListenerList::sweep() {
    if (m_callDepth > 0) return;
    std::erase_if(m_listeners, [](const Listener& listener) { return !listener.function || listener.isOrphan(); });
}

static void logFailure(const std::type_info& function, const std::string& key) {
    const std::string who = "listener " + boost::core::demangle(function.name()) + (key.empty() ? "" : " " + key);
    try {
        // Throws the current exception again to learn its type, so this function may only be
        // called from within a catch block.
        throw;
    } catch (const std::exception& error) {
        log::exception(who, error.what());
    } catch (...) {
        log::exception(who, "unknown exception");
    }
}

std::exception_ptr ListenerList::callAll(Call call, const void* arguments) {
    std::exception_ptr failure;
    ++m_callDepth;
    // The count is taken once, so listeners added meanwhile wait for the next call. Indexes are
    // used because push_back may move the entries.
    for (size_t i = 0, count = m_listeners.size(); i < count; ++i) {
        if (m_listeners[i].isOrphan() || !m_listeners[i].function) continue;
        const AnyFunction function = m_listeners[i].function;  // a copy, as the listener may remove itself
        try {
            call(arguments, function.get());
        } catch (...) {
            if (!failure) failure = std::current_exception();
            logFailure(*m_listeners[i].type, m_listeners[i].key);
        }
    }
    --m_callDepth;
    // Has no effect in a nested call; the outermost one erases.
    sweep();
    return failure;
}

}  // namespace engine
