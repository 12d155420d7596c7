#pragma once

// Sign-in with services that this platform does not have. They always answer, in a later frame, and
// never claim success. IsInterlock: the game server has linked the player with an account there.

#include <functional>
#include <string>

#include "engine/base/MainThread.h"
#include "engine/base/Singleton.h"

namespace archery {

class FacebookManager : public engine::Singleton<FacebookManager> {
public:
    using Callback = std::function<void(bool isDone)>;

    bool IsInterlock = false;

    void Init(Callback callback) { refuse(std::move(callback)); }
    void Login(Callback callback) { refuse(std::move(callback)); }
    void LogOut() {}
    void GetUserDefaultData(Callback callback) { refuse(std::move(callback)); }
    std::string PlatformID() const { return {}; }
    std::string FirstName() const { return {}; }

private:
    static void refuse(Callback callback) {
        engine::mainThread::post([callback = std::move(callback)] { callback(false); });
    }
};

class GooglePlayGameManager : public engine::Singleton<GooglePlayGameManager> {
public:
    bool IsInterlock = false;

    void Init() {}
    void SignIn(std::function<void(bool isSignedIn)> callback) {
        engine::mainThread::post([callback = std::move(callback)] { callback(false); });
    }
    void SignOut() {}
    std::string PlatformID() const { return {}; }
    std::string UserName() const { return {}; }
};

class SignInWithAppleManager : public engine::Singleton<SignInWithAppleManager> {
public:
    bool IsInterlock = false;

    std::string UserID() const { return {}; }
    std::string NickName() const { return {}; }
};

}  // namespace archery
