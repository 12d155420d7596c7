#pragma once

// Ref<T> is a weak reference to an object that may be destroyed at any time: it becomes null when its target is
// destroyed. Every stored reference to an object or component is a Ref. Main thread only.

#include <compare>
#include <cstdint>
#include <stdexcept>
#include <type_traits>
#include <utility>

namespace engine {

// Thrown when a null Ref is dereferenced.
struct MissingReference : std::runtime_error {
    MissingReference() : std::runtime_error("missing reference") {}
};

// Base of everything that a Ref may point at.
class Tracked {
public:
    Tracked() : m_life(new Life) {}
    Tracked(const Tracked&) = delete;
    Tracked& operator=(const Tracked&) = delete;
    virtual ~Tracked() {
        m_life->alive = false;
        release(m_life);
    }

    bool isAlive() const { return m_life->alive; }

protected:
    // Makes every Ref to this object null, although its memory stays valid a little longer.
    void invalidateRefs() { m_life->alive = false; }

private:
    template <class T>
    friend class Ref;

    struct Life {
        uint32_t holders = 1;
        bool alive = true;
    };
    static void release(Life* life) {
        if (--life->holders == 0) delete life;
    }

    Life* m_life;
};

template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : m_target(target), m_life(target ? lifeOf(target) : nullptr) { hold(); }
    Ref(const Ref& other) : m_target(other.m_target), m_life(other.m_life) { hold(); }
    Ref(Ref&& other) noexcept
        : m_target(std::exchange(other.m_target, nullptr)), m_life(std::exchange(other.m_life, nullptr)) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.get())) {}
    ~Ref() { drop(); }

    Ref& operator=(Ref other) noexcept {
        std::swap(m_target, other.m_target);
        std::swap(m_life, other.m_life);
        return *this;
    }

    T* get() const { return m_life && m_life->alive ? m_target : nullptr; }
    explicit operator bool() const { return get() != nullptr; }
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (T* target = get()) return *target;
        throw MissingReference();
    }

    friend bool operator==(const Ref& a, const Ref& b) { return a.get() == b.get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.get() == b; }
    friend bool operator==(const Ref& a, std::nullptr_t) { return a.get() == nullptr; }

private:
    static Tracked::Life* lifeOf(const Tracked* target) { return target->m_life; }
    void hold() {
        if (m_life) ++m_life->holders;
    }
    void drop() {
        if (m_life) Tracked::release(m_life);
    }

    T* m_target = nullptr;
    Tracked::Life* m_life = nullptr;
};

}  // namespace engine
