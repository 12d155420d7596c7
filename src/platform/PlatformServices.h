#pragma once

// Services that phones offer to games, such as sign-ins. Each base class below stands for a missing service: it reports
// that it is not available, and answers every call in a later frame. To offer a service, derive from its class and
// install it with setCurrent(). A service may take any time to answer, so callers limit their wait with withTimeout().

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/DateTime.h"

namespace archery {

using namespace engine;

using DoneCallback = std::function<void(bool isDone)>;

// Who is signed in with a service.
struct PlatformUser {
    std::string id, name;
};

class GamesPlatform {
public:
    virtual ~GamesPlatform() = default;
    virtual void init() {}
    virtual std::optional<PlatformUser> user() const { return std::nullopt; }
    virtual void signIn(DoneCallback whenDone);
    virtual void signOut() {}
};

class SocialNetwork {
public:
    struct Token {
        std::string userID;
        DateTime expiry;
    };
    struct Answer {
        std::string error;
        bool isCancelled = false;
        std::string text;
    };

    virtual ~SocialNetwork() = default;
    virtual void start(std::function<void()> whenStarted);
    virtual bool isReady() const { return false; }
    virtual void activate() {}
    virtual std::optional<Token> token() const { return std::nullopt; }  // of the user who is signed in
    virtual void login(const std::vector<std::string>& permissions, DoneCallback whenDone);
    virtual void refresh(DoneCallback whenDone);
    virtual void logOut() {}
    virtual void get(const std::string& query, std::function<void(const Answer&)> whenDone);
    virtual void share(const std::string& /*address*/, const std::string& /*title*/, const std::string& /*description*/,
                       const std::string& /*picture*/) {}
};

class AppleSignIn {
public:
    struct Identity {
        std::string token, nonce;
        PlatformUser user;
    };

    virtual ~AppleSignIn() = default;
    virtual bool isSupported() const { return false; }
    virtual void login(std::function<void(const Identity&)> whenDone);
    // Asks the authentication service for the user; nullopt if it refuses the identity.
    virtual void authenticate(const Identity& identity, std::function<void(std::optional<PlatformUser>)> whenDone);
    virtual void checkCredential(const std::string& /*userID*/) {}
};

// Messages from the publisher's own server.
class PushMessaging {
public:
    using Receiver = std::function<void(const std::string& text)>;

    virtual ~PushMessaging() = default;
    virtual void check(DoneCallback whenDone);                            // tells whether messages can be received
    virtual void listen(Receiver /*onToken*/, Receiver /*onMessage*/) {}  // null: stop listening
};

// Tells the publisher which advertisement a new player came from.
class Attribution {
public:
    virtual ~Attribution() = default;
    virtual bool isEnabled() const { return false; }
    virtual void start() {}
    virtual void track(const std::string& /*event*/, const std::map<std::string, std::string>& /*details*/) {}
    virtual void pause(bool /*isPaused*/) {}
};

// Permissions that the user of a phone gives to a program.
class Permissions {
public:
    virtual ~Permissions() = default;
    virtual void request(const std::string& permission, const std::string& explanation, int32_t milliseconds,
                         DoneCallback whenDone);
};

struct PlatformServices {
    std::unique_ptr<GamesPlatform> games = std::make_unique<GamesPlatform>();
    std::unique_ptr<SocialNetwork> network = std::make_unique<SocialNetwork>();
    std::unique_ptr<AppleSignIn> apple = std::make_unique<AppleSignIn>();
    std::unique_ptr<PushMessaging> messages = std::make_unique<PushMessaging>();
    std::unique_ptr<Attribution> attribution = std::make_unique<Attribution>();
    std::unique_ptr<Permissions> permissions = std::make_unique<Permissions>();

    static PlatformServices& current();
    static void setCurrent(PlatformServices services);
};

// Returns a callback that calls the given one only once: with the answer, or with false if none has come after so many
// real seconds.
DoneCallback withTimeout(float seconds, DoneCallback callback);

}  // namespace archery
