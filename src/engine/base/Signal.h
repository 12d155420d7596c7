#pragma once

// Signal<Args...>: an ordered list of listeners. It may be changed while it is raised: a listener
// added meanwhile waits for the next time, a removed one is not called any more. A listener belongs
// to an owner and is gone with it. Adding the same owner and key again changes nothing but the
// function, so that a screen which registers twice is told once.
//
// PendingCall: a callback that is wanted once. invoke() takes it out first and then calls it, so
// the callee may store the next one.

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Ref.h"

namespace engine {

template <class... Args>
class Signal {
public:
    using Function = std::function<void(Args...)>;

    void add(Tracked* owner, std::string key, Function function) {
        for (Listener& listener : m_listeners) {
            if (listener.isFor(owner, key)) {
                listener.function = std::move(function);
                return;
            }
        }
        m_listeners.push_back({owner, owner != nullptr, std::move(key), std::move(function)});
    }
    void add(Tracked* owner, Function function) { add(owner, {}, std::move(function)); }

    void remove(const Tracked* owner, const std::string& key) {
        removeWhere([&](const Listener& listener) { return listener.isFor(owner, key); });
    }
    void removeAll(const Tracked* owner) {
        removeWhere([&](const Listener& listener) { return listener.owner.get() == owner; });
    }
    void clear() {
        removeWhere([](const Listener&) { return true; });
    }
    bool empty() const {
        for (const Listener& listener : m_listeners)
            if (listener.function && !listener.isOrphan()) return false;
        return true;
    }

    void operator()(Args... args) {
        ++m_depth;
        struct Leave {
            Signal& signal;
            ~Leave() {
                if (--signal.m_depth == 0) signal.sweep();
            }
        } leave{*this};
        const size_t count = m_listeners.size();
        for (size_t i = 0; i < count; ++i) {
            if (!m_listeners[i].function || m_listeners[i].isOrphan()) continue;
            const Function function = m_listeners[i].function;  // the list may move while it runs
            function(args...);
        }
    }

private:
    struct Listener {
        Ref<Tracked> owner;
        bool owned;
        std::string key;
        Function function;

        bool isOrphan() const { return owned && !owner; }
        bool isFor(const Tracked* other, const std::string& otherKey) const {
            return function && !isOrphan() && owner.get() == other && key == otherKey;
        }
    };

    template <class Match>
    void removeWhere(Match match) {
        for (Listener& listener : m_listeners)
            if (match(listener)) listener.function = nullptr;
        if (m_depth == 0) sweep();
    }
    void sweep() {
        std::erase_if(m_listeners, [](const Listener& listener) { return !listener.function || listener.isOrphan(); });
    }

    std::vector<Listener> m_listeners;
    int m_depth = 0;
};

template <class... Args>
class PendingCall {
public:
    PendingCall() = default;
    template <class F>
        requires std::is_constructible_v<std::function<void(Args...)>, F>
    PendingCall(F&& function) : m_function(std::forward<F>(function)) {}

    explicit operator bool() const { return static_cast<bool>(m_function); }
    void clear() { m_function = nullptr; }
    void invoke(Args... args) {
        if (auto function = std::exchange(m_function, nullptr)) function(args...);
    }

private:
    std::function<void(Args...)> m_function;
};

}  // namespace engine
