/*
 * Runs coroutines step by step for the components that own them. The scheduler decides when a run
 * is due and resumes its innermost coroutine. Awaiting a Wait stores the condition in the run;
 * awaiting another routine makes that one the innermost until it ends. A run ends when its
 * references are invalidated, but its frame is kept until sweep(), as it may still be executing.
 */
#include "engine/object/Routine.h"

#include "engine/object/Component.h"
#include "engine/object/World.h"

namespace engine {

bool Routine::await_ready() const {
    return !m_handle || m_handle.done();
}

std::coroutine_handle<> Routine::await_suspend(Handle outer) {
    promise_type& inner = m_handle.promise();
    inner.outer = outer;
    // The inner routine shares the run, so its waits are stored where the scheduler looks, and the
    // next step resumes it instead of the outer one.
    inner.run = outer.promise().run;
    inner.run->m_innermost = m_handle;
    return m_handle;
}

void Routine::await_resume() {
    if (m_handle && m_handle.promise().failure) std::rethrow_exception(m_handle.promise().failure);
}

std::coroutine_handle<> Routine::promise_type::Finish::await_suspend(Handle self) const noexcept {
    const promise_type& promise = self.promise();
    // Without an outer routine this was the outermost one, and control returns to
    // RoutineRun::step().
    if (!promise.outer) return std::noop_coroutine();
    promise.run->m_innermost = promise.outer;
    // If the routine was stopped while the inner one ran, the outer one must not continue.
    if (!promise.run->isAlive()) return std::noop_coroutine();
    return promise.outer;
}

Routine::promise_type::Suspend Routine::promise_type::await_transform(Wait wait) {
    run->m_wait = std::move(wait);
    return {};
}

RoutineRun::RoutineRun(Component* owner, Routine routine)
    : m_owner(owner), m_routine(std::move(routine)), m_innermost(m_routine.m_handle) {
    m_innermost.promise().run = this;
}

void RoutineRun::step() {
    m_isStepping = true;
    // Does not throw, as the promise keeps the exception of its coroutine, so the flag is always
    // reset. While it is set, sweep() leaves the run alone.
    m_innermost.resume();
    m_isStepping = false;
    if (!m_routine.m_handle.done()) return;
    invalidateRefs();
    if (m_routine.m_handle.promise().failure) std::rethrow_exception(m_routine.m_handle.promise().failure);
}

void RoutineSlot::play(Component* owner, Routine routine) {
    clear();
    if (owner && owner->object().activeSelf()) world().routines().start(owner, std::move(routine), &m_run);
}

void RoutineSlot::clear() {
    if (RoutineRun* run = m_run.get()) run->stop();
    m_run = nullptr;
}

void RoutineScheduler::start(Component* owner, Routine routine, Ref<RoutineRun>* slot) {
    if (!routine || !owner->isActiveAndEnabled()) return;
    auto run = std::make_unique<RoutineRun>(owner, std::move(routine));
    RoutineRun& started = *run;
    if (slot) *slot = &started;
    m_runs.push_back(std::move(run));
    owner->m_hasRoutines = true;
    step(started);
}

void RoutineScheduler::stopAll(const Component* owner) {
    for (const auto& run : m_runs)
        if (run->m_owner == owner) run->stop();
}

void RoutineScheduler::step(RoutineRun& run) {
    tryCall(run.m_owner, "routine", [&] { run.step(); });
    run.m_waitFrame = m_clock.frame;
    run.m_waitPass = m_pass;
    if (run.m_wait.kind == Wait::Kind::Seconds) run.m_due = m_clock.time + run.m_wait.seconds;
    if (run.m_wait.kind == Wait::Kind::RealSeconds) run.m_due = m_clock.realTime + run.m_wait.seconds;
}

bool RoutineScheduler::isDue(const RoutineRun& run, Stage stage) const {
    switch (run.m_wait.kind) {
        case Wait::Kind::FixedStep:
            // Compares passes and not frames, so several fixed steps in one frame each count: a
            // run stepped in pass 7 is due in a fixed step from pass 8 on.
            return stage == Stage::FixedStep && run.m_waitPass < m_pass;
        case Wait::Kind::EndOfFrame:
            return stage == Stage::EndOfFrame && run.m_waitPass < m_pass;
        default:
            break;
    }
    if (stage != Stage::Frame || run.m_waitFrame >= m_clock.frame) return false;
    switch (run.m_wait.kind) {
        case Wait::Kind::Seconds:
            return m_clock.time >= run.m_due;
        case Wait::Kind::RealSeconds:
            return m_clock.realTime >= run.m_due;
        default:
            return true;
    }
}

void RoutineScheduler::run(Stage stage) {
    ++m_pass;
    const size_t count = m_runs.size();  // routines started meanwhile have already run to their first wait
    // Goes by index, as a routine may start others and make the list reallocate.
    for (size_t i = 0; i < count; ++i) {
        RoutineRun& run = *m_runs[i];
        if (!run.isAlive() || !isDue(run, stage)) continue;
        if (run.m_wait.kind == Wait::Kind::Predicate) {
            bool isReady = false;
            if (!tryCall(run.m_owner, "routine", [&] { isReady = run.m_wait.predicate(); })) run.stop();
            if (!isReady) continue;
        }
        step(run);
    }
}

void RoutineScheduler::sweep() {
    std::vector<std::unique_ptr<RoutineRun>> ended;  // destructors of their locals may start other routines
    for (auto& run : m_runs)
        if (!run->isAlive() && !run->m_isStepping) ended.push_back(std::move(run));
    // Removes the emptied places before the ended runs are freed at the end of the function, so
    // the list is in order if their destructors start routines.
    if (!ended.empty()) std::erase(m_runs, nullptr);
}

}  // namespace engine
