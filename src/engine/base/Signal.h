#pragma once

// Signal<Args...>: an ordered list of listeners. Listeners may be added and removed while the signal calls them: added
// ones are called from the next time on, removed ones no longer. A listener belongs to an owner and is removed with it.
// Adding a listener with the same owner and key again only replaces its function, so that a screen which registers
// twice is called once. If a listener throws, the exception is logged with the name of its function, which tells where
// it was added, and the other listeners are still called.
//
// PendingCall: a callback that is called at most once. invoke() removes it before calling it, so that the callback may
// store the next one.

#include <exception>
#include <functional>
#include <memory>
#include <string>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/base/Ref.h"

namespace engine {

// The part of Signal that does not depend on the argument types, so that it is compiled once and not for each of the
// game's hundreds of signals.
class ListenerList {
public:
    void remove(const Tracked* owner, const std::string& key);
    void removeAll(const Tracked* owner);
    void clear();
    bool empty() const;

protected:
    using AnyFunction = std::shared_ptr<const void>;

    void put(Tracked* owner, std::string key, AnyFunction function, const std::type_info& type);

    // Passes every function that is in the list at the start to `call`. Returns the first exception, or null.
    using Call = void (*)(const void* arguments, const void* function);
    std::exception_ptr callAll(Call call, const void* arguments);

private:
    struct Listener {
        Ref<Tracked> owner;
        bool owned;
        std::string key;
        AnyFunction function;  // null once removed
        const std::type_info* type;

        bool isOrphan() const { return owned && !owner; }
        bool isFor(const Tracked* other, const std::string& otherKey) const {
            return function && !isOrphan() && owner.get() == other && key == otherKey;
        }
    };

    void sweep();  // erases removed listeners, unless listeners are being called

    std::vector<Listener> m_listeners;
    int m_callDepth = 0;
};

template <class... Args>
class Signal : public ListenerList {
public:
    using Function = std::function<void(Args...)>;

    void add(Tracked* owner, std::string key, Function function) {
        const std::type_info& type = function.target_type();
        put(owner, std::move(key), function ? std::make_shared<const Function>(std::move(function)) : nullptr, type);
    }
    void add(Tracked* owner, Function function) { add(owner, {}, std::move(function)); }

    // Calls all listeners. Returns the first exception that one of them threw, or null; it is also in the log.
    std::exception_ptr operator()(Args... args) {
        const auto call = [&](const void* function) { (*static_cast<const Function*>(function))(args...); };
        return callAll([](const void* with, const void* function) { (*static_cast<decltype(&call)>(with))(function); },
                       &call);
    }
};

template <class... Args>
class PendingCall {
public:
    PendingCall() = default;
    template <class F>
    requires std::is_constructible_v<std::function<void(Args...)>, F> PendingCall(F&& function)
        : m_function(std::forward<F>(function)) {}

    explicit operator bool() const { return static_cast<bool>(m_function); }
    void clear() { m_function = nullptr; }
    void invoke(Args... args) {
        if (auto function = std::exchange(m_function, nullptr)) function(args...);
    }

private:
    std::function<void(Args...)> m_function;
};

}  // namespace engine
