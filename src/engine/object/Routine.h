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
// The code up to the first wait runs inside the start call. Routines stop when their component's object is deactivated
// or destroyed. A routine may stop itself or deactivate its own object: its coroutine frame is freed later, when it is
// no longer running.
// Temporaries inside a co_await expression, such as lambda captures or braced lists, must not need a destructor, as g++
// 12 runs it twice. Captures by reference as above are fine; put anything else into a named variable first.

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

// A started routine. Slots hold it weakly: their reference becomes null as soon as the routine ends.
class RoutineRun : public Tracked {
public:
    RoutineRun(Component* owner, Routine routine);

    Component* owner() const { return m_owner; }
    void stop() { invalidateRefs(); }
    void step();  // runs to the next wait; the scheduler calls it for the routines that it started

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
    // Stops the slot's previous routine, then starts the new one unless the owner is disabled or its object inactive.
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

    // `slot` is set before the routine runs to its first wait, so that it is empty again if the routine ends at once.
    void start(Component* owner, Routine routine, Ref<RoutineRun>* slot = nullptr);
    void stopAll(const Component* owner);
    void run(Stage stage);
    void sweep();  // frees ended routines; called between frames
    size_t count() const { return m_runs.size(); }

private:
    bool isDue(const RoutineRun& run, Stage stage) const;
    void step(RoutineRun& run);

    const Clock& m_clock;
    std::vector<std::unique_ptr<RoutineRun>> m_runs;
    uint64_t m_pass = 1;
};

}  // namespace engine
