#pragma once

// Work that other threads hand to the main thread. The frame loop runs it at the start of every frame; programs without
// a frame loop call runPosted() themselves.

#include <functional>

namespace engine::mainThread {

void post(std::function<void()> work);  // thread-safe
int runPosted();                        // main thread only; returns the number of calls

}  // namespace engine::mainThread
