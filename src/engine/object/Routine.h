#pragma once

// Frame-stepped routines: coroutines that a component owns.
//
//     Routine PhaseTitle::intro() {
//         co_await nextFrame();
//         co_await seconds(1.0f);          // of scaled game time
//         co_await until([&] { return m_isReady; });
//         co_await fadeOut();              // another Routine, to its end
//     }
//     m_intro.play(this, intro());         // m_intro is a RoutineSlot
//
// The stretch up to the first wait runs inside the start call. Routines stop when their component's
// object is switched off or destroyed. A routine may stop itself or switch off its own object: its
// frame is freed later, once nothing of it is running.
// What a lambda or braces inside a co_await hold must need no destructor, as g++ 12 runs it twice. References as above
// are fine; anything else gets a name before.

#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/Ref.h"

namespace engine {

class Component;
class RoutineRun;
struct Clock;

struct Wait {
    enum class Kind : uint8_t { Frame, Seconds, RealSeconds, Predicate, FixedStep, EndOfFrame };
    Kind kind = Kind::Frame;
    float seconds = 0;
    std::function<bool()> predicate;
};
inline Wait nextFrame() {
    return {};
}
inline Wait seconds(float scaledSeconds) {
    return {Wait::Kind::Seconds, scaledSeconds, nullptr};
}
inline Wait realSeconds(float seconds) {
    return {Wait::Kind::RealSeconds, seconds, nullptr};
}
inline Wait until(std::function<bool()> predicate) {
    return {Wait::Kind::Predicate, 0, std::move(predicate)};
}
inline Wait fixedStep() {
    return {Wait::Kind::FixedStep, 0, nullptr};
}
inline Wait endOfFrame() {
    return {Wait::Kind::EndOfFrame, 0, nullptr};
}

class Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Routine() = default;
    Routine(Routine&& other) noexcept : m_handle(std::exchange(other.m_handle, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(m_handle, other.m_handle);
        return *this;
    }
    ~Routine() {
        if (m_handle) m_handle.destroy();
    }
    explicit operator bool() const { return m_handle != nullptr; }

    // Waiting for another routine runs it inside this one.
    bool await_ready() const;
    std::coroutine_handle<> await_suspend(Handle outer);
    void await_resume();

private:
    friend class RoutineRun;
    explicit Routine(Handle handle) : m_handle(handle) {}
    Handle m_handle;
};

struct Routine::promise_type {
    RoutineRun* run = nullptr;
    Handle outer;
    std::exception_ptr failure;

    struct Suspend {
        bool await_ready() const noexcept { return false; }
        void await_suspend(Handle) const noexcept {}
        void await_resume() const noexcept {}
    };
    struct Finish {
        bool await_ready() const noexcept { return false; }
        std::coroutine_handle<> await_suspend(Handle self) const noexcept;
        void await_resume() const noexcept {}
    };

    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() const noexcept { return {}; }
    Finish final_suspend() const noexcept { return {}; }
    void return_void() const {}
    void unhandled_exception() { failure = std::current_exception(); }
    Suspend await_transform(Wait wait);
    Routine&& await_transform(Routine&& inner) { return std::move(inner); }
};

// One started routine. Held weakly by slots; it reads absent as soon as the routine ended.
class RoutineRun : public Tracked {
public:
    RoutineRun(Component* owner, Routine routine);

    Component* owner() const { return m_owner; }
    void stop() { endLife(); }
    void step();  // on to its next wait; the scheduler does so for those that it has started

private:
    friend class Routine;
    friend struct Routine::promise_type;
    friend class RoutineScheduler;

    Component* m_owner;
    Routine m_routine;
    Routine::Handle m_innermost;
    Wait m_wait;
    double m_due = 0;
    uint64_t m_waitFrame = 0;
    uint64_t m_waitPass = 0;
    bool m_isStepping = false;
};

// A caller-owned place for at most one running routine.
class RoutineSlot {
public:
    // Stops what ran here, then starts the routine unless the owner's object is off.
    void play(Component* owner, Routine routine);
    void clear();
    bool isRunning() const { return static_cast<bool>(m_run); }

private:
    Ref<RoutineRun> m_run;
};

class RoutineScheduler {
public:
    enum class Stage { Frame, FixedStep, EndOfFrame };

    explicit RoutineScheduler(const Clock& clock) : m_clock(clock) {}

    // The slot, when given, is filled before the first stretch runs, so that a routine which ends
    // at once leaves it free.
    void start(Component* owner, Routine routine, Ref<RoutineRun>* slot = nullptr);
    void stopAll(const Component* owner);
    void run(Stage stage);
    void sweep();  // frees what ended; called between frames
    size_t count() const { return m_runs.size(); }

private:
    bool isDue(const RoutineRun& run, Stage stage) const;
    void step(RoutineRun& run);

    const Clock& m_clock;
    std::vector<std::unique_ptr<RoutineRun>> m_runs;
    uint64_t m_pass = 1;
};

}  // namespace engine
