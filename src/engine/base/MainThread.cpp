/*
 * Queues work from any thread and runs it, in the order of posting, on the thread that calls
 * runPosted().
 */
#include "engine/base/MainThread.h"

#include <boost/core/demangle.hpp>
#include <exception>
#include <mutex>
#include <vector>

#include "engine/base/Log.h"

namespace engine::mainThread {

static std::mutex s_lock;
static std::vector<std::function<void()>> s_posted;

void post(std::function<void()> work) {
    std::lock_guard guard(s_lock);
    s_posted.push_back(std::move(work));
}

int runPosted() {
    std::vector<std::function<void()>> batch;
    {
        std::lock_guard guard(s_lock);
        if (s_posted.empty()) return 0;
        // Taking the whole queue lets the work run without the lock, so it may post again; what it
        // posts waits for the next call.
        batch.swap(s_posted);
    }
    for (const auto& work : batch) {
        try {
            work();
        } catch (const std::exception& error) {
            log::exception("posted by " + boost::core::demangle(work.target_type().name()), error.what());
        }
    }
    return static_cast<int>(batch.size());
}

}  // namespace engine::mainThread
