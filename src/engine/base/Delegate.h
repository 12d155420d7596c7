#pragma once

// Delegate<Args...>: a function that can be compared with others, so that it can be removed from a list again. Two
// delegates are equal if they call
//   the same member function of the same object       {this, &PanelHunt::onMapReady}
//   functions with the same key for the same object   {this, "map", [this](...) { ... }}
//   the same free function                            {&onReady}
// Any other function equals only its own copies. The object is held weakly: once it is gone, nothing is called.
//
// DelegateList<Args...>: delegates that are called in the order of adding. The same one may be added several times.

#include <algorithm>
#include <boost/core/demangle.hpp>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Ref.h"

namespace engine {

template <class... Args>
class Delegate {
public:
    using Function = std::function<void(Args...)>;

    Delegate() = default;
    Delegate(std::nullptr_t) {}
    template <class Target, class Class>
    Delegate(Target* target, void (Class::*method)(Args...))
        : Delegate(target, bytesOf(static_cast<void (Tracked::*)(Args...)>(method)),
                   [target, method](Args... args) { (target->*method)(args...); }) {}
    Delegate(Tracked* target, std::string key, Function function)
        : m_target(target),
          m_hasTarget(true),
          m_key(std::move(key)),
          m_function(std::make_shared<const Function>(std::move(function))) {}
    Delegate(void (*function)(Args...))
        : m_key(bytesOf(function)), m_function(std::make_shared<const Function>(function)) {}
    template <class F>
    requires(std::is_class_v<F>&& std::is_invocable_v<F&, Args...>) Delegate(F function)
        : m_function(std::make_shared<const Function>(std::move(function))) {}

    explicit operator bool() const { return m_function && (!m_hasTarget || m_target); }
    void operator()(Args... args) const {
        if (const auto function = *this ? m_function : nullptr) (*function)(args...);  // a call may replace m_function
    }

    std::string functionName() const { return boost::core::demangle(m_function->target_type().name()); }
    // True only for copies of the same delegate, not for another one that is equal.
    bool isCopyOf(const Delegate& other) const { return m_function == other.m_function; }
    friend bool operator==(const Delegate& a, const Delegate& b) {
        return a.m_function == b.m_function ||
               (!a.m_key.empty() && a.m_key == b.m_key && a.m_hasTarget == b.m_hasTarget && a.m_target == b.m_target);
    }

private:
    template <class Pointer>
    static std::string bytesOf(Pointer pointer) {
        return std::string(reinterpret_cast<const char*>(&pointer), sizeof pointer);
    }

    Ref<Tracked> m_target;
    bool m_hasTarget = false;
    std::string m_key;
    std::shared_ptr<const Function> m_function;
};

template <class... Args>
class DelegateList {
public:
    using Item = Delegate<Args...>;

    void add(Item item) {
        if (!item) return;
        auto items = copy();
        items->push_back(std::move(item));
        m_items = std::move(items);
    }
    // Removes the last delegate that is equal to `item`.
    void remove(const Item& item) {
        auto items = copy();
        const auto found = std::find(items->rbegin(), items->rend(), item);
        if (found == items->rend()) return;
        items->erase(std::next(found).base());
        m_items = std::move(items);
    }
    void clear() { m_items = nullptr; }
    bool empty() const { return !m_items || m_items->empty(); }
    bool has(const Item& item) const {
        return m_items && std::find(m_items->begin(), m_items->end(), item) != m_items->end();
    }
    bool hasCopyOf(const Item& item) const {
        return m_items &&
               std::any_of(m_items->begin(), m_items->end(), [&](const Item& own) { return own.isCopyOf(item); });
    }

    // Calls the delegates that are in the list at the start. Exceptions are logged and do not stop the others.
    void operator()(Args... args) const {
        const auto items = m_items;
        if (!items) return;
        for (const Item& item : *items) {
            try {
                item(args...);
            } catch (const std::exception& error) {
                log::exception("listener " + item.functionName(), error.what());
            }
        }
    }

private:
    using Items = std::vector<Item>;
    std::shared_ptr<Items> copy() const {
        return m_items ? std::make_shared<Items>(*m_items) : std::make_shared<Items>();
    }

    std::shared_ptr<const Items> m_items;  // never changed in place, so that calling them needs no copy
};

}  // namespace engine
