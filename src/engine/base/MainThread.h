#pragma once

// Work that other threads hand to the main thread. The frame loop runs it once per frame, before
// anything else; programs without a frame loop call runPosted() themselves.

#include <functional>

namespace engine::mainThread {

void post(std::function<void()> work);  // from any thread
int runPosted();                        // main thread; answers how many ran

}  // namespace engine::mainThread
