#include "engine/base/Signal.h"

namespace engine {

void ListenerList::put(Tracked* owner, std::string key, AnyFunction function) {
    for (Listener& listener : m_listeners) {
        if (listener.isFor(owner, key)) {
            listener.function = std::move(function);
            return;
        }
    }
    m_listeners.push_back({owner, owner != nullptr, std::move(key), std::move(function)});
}

void ListenerList::remove(const Tracked* owner, const std::string& key) {
    for (Listener& listener : m_listeners)
        if (listener.isFor(owner, key)) listener.function = nullptr;
    sweep();
}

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
    if (m_depth > 0) return;
    std::erase_if(m_listeners, [](const Listener& listener) { return !listener.function || listener.isOrphan(); });
}

ListenerList::Round::~Round() {
    --m_list.m_depth;
    m_list.sweep();
}

ListenerList::AnyFunction ListenerList::Round::next() {
    while (m_next < m_count) {
        const Listener& listener = m_list.m_listeners[m_next++];
        if (listener.function && !listener.isOrphan()) return listener.function;
    }
    return nullptr;
}

}  // namespace engine
