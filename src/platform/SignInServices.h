#pragma once

// Sign-in with services that this platform does not have. They always answer, in a later frame, and
// never claim success.

#include <functional>
#include <string>

#include "engine/base/MainThread.h"
#include "engine/base/Singleton.h"

namespace archery {

class FacebookManager : public engine::Singleton<FacebookManager> {
public:
    void Init(std::function<void(bool isReady)> callback) {
        engine::mainThread::post([callback = std::move(callback)] { callback(false); });
    }
};

class GooglePlayGameManager : public engine::Singleton<GooglePlayGameManager> {
public:
    void Init() {}
    void SignIn(std::function<void(bool isSignedIn)> callback) {
        engine::mainThread::post([callback = std::move(callback)] { callback(false); });
    }
    std::string UserID() const { return {}; }
    std::string UserName() const { return {}; }
};

}  // namespace archery
