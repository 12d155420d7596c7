#pragma once

// Signal<Args...>: an ordered list of listeners. It may be changed while it is raised: a listener
// added meanwhile waits for the next time, a removed one is not called any more. A listener belongs
// to an owner and is gone with it. Adding the same owner and key again changes nothing but the
// function, so that a screen which registers twice is told once. One that fails is logged by the name of
// its function, which says where it was added, and the others are called all the same.
//
// PendingCall: a callback that is wanted once. invoke() takes it out first and then calls it, so
// the callee may store the next one.

#include <exception>
#include <functional>
#include <memory>
#include <string>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/base/Ref.h"

namespace engine {

// The list itself. It does not know what its functions take, so that it is compiled once and not for
// each of the game's hundreds of signals.
class ListenerList {
public:
    void remove(const Tracked* owner, const std::string& key);
    void removeAll(const Tracked* owner);
    void clear();
    bool empty() const;

protected:
    using AnyFunction = std::shared_ptr<const void>;

    void put(Tracked* owner, std::string key, AnyFunction function, const std::type_info& type);

    // Hands every function that was there when it began to `call`. Answers the first exception, or null.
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

    void sweep();  // takes out the removed ones, unless a round is under way

    std::vector<Listener> m_listeners;
    int m_depth = 0;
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

    // The first listener's failure, for whoever wants to know more than the log; otherwise null.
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
