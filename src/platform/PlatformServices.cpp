/*
 * Answers for services that are absent, holds the installed set and limits waiting times. The
 * default methods here post their answers to the main thread, so a caller has returned from its
 * request before its callback runs. current() owns one set, which setCurrent() replaces as a
 * whole. withTimeout() wraps a callback before it is handed to a service.
 */
#include "platform/PlatformServices.h"

#include "core/MonoSingleton.h"
#include "engine/base/MainThread.h"
#include "engine/base/Signal.h"

namespace archery {

// --- missing services ---

static void refuse(DoneCallback callback) {
    mainThread::post([callback = std::move(callback)] { callback(false); });
}

void GamesPlatform::signIn(DoneCallback whenDone) {
    refuse(std::move(whenDone));
}

void SocialNetwork::start(std::function<void()> whenStarted) {
    // This reports the end of the start and not its success; callers ask isReady(), which is false
    // here.
    mainThread::post(std::move(whenStarted));
}

void SocialNetwork::login(const std::vector<std::string>&, DoneCallback whenDone) {
    refuse(std::move(whenDone));
}

void SocialNetwork::refresh(DoneCallback whenDone) {
    refuse(std::move(whenDone));
}

void SocialNetwork::get(const std::string&, std::function<void(const Answer&)> whenDone) {
    mainThread::post([whenDone = std::move(whenDone)] { whenDone({.error = "there is no social network"}); });
}

void AppleSignIn::login(std::function<void(const Identity&)> whenDone) {
    mainThread::post([whenDone = std::move(whenDone)] { whenDone({}); });
}

void AppleSignIn::authenticate(const Identity&, std::function<void(std::optional<PlatformUser>)> whenDone) {
    mainThread::post([whenDone = std::move(whenDone)] { whenDone(std::nullopt); });
}

void PushMessaging::check(DoneCallback whenDone) {
    refuse(std::move(whenDone));
}

void Permissions::request(const std::string&, const std::string&, int32_t, DoneCallback whenDone) {
    refuse(std::move(whenDone));
}

// --- services in use ---

PlatformServices& PlatformServices::current() {
    static PlatformServices services;
    return services;
}

void PlatformServices::setCurrent(PlatformServices services) {
    // The former services are destroyed here, so references to them must not be kept across this
    // call.
    current() = std::move(services);
}

// --- time limits ---

namespace {

class ServicePatience : public MonoSingleton<ServicePatience> {
public:
    // Both parameters are values because the coroutine must own them while it waits.
    static Routine giveUp(float time, std::shared_ptr<PendingCall<bool>> call) {
        co_await realSeconds(time);
        call->invoke(false);
    }
};

}  // namespace

DoneCallback withTimeout(float seconds, DoneCallback callback) {
    // The timer and the returned callback share this object, and whichever invokes it first
    // delivers the answer. With a limit of 5 seconds, an answer after 3 goes through and the false
    // after 5 does nothing.
    const auto call = std::make_shared<PendingCall<bool>>(std::move(callback));
    if (ServicePatience* patience = ServicePatience::Instance())
        patience->startRoutine(ServicePatience::giveUp(seconds, call));
    return [call](bool isDone) { call->invoke(isDone); };
}

}  // namespace archery
